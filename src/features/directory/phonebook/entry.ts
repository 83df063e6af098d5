import type { Value } from '@/app/values'

const place = {
  provinceid: '' as Value,
  areaid: '' as Value,
  distid: '' as Value,
  address: '',
  lat: '' as Value,
  lng: '' as Value,
}
const needed = {
  ...{ name: '', ...place, one_class: '' as Value, two_class: '' as Value, desc: '' },
  ...{ logo: '', thumbs: [] as string[], meralid: '' as Value },
}
/**
 * The values of a new form. For a stored merchant, the form also keeps all other fields and sends them back unchanged.
 */
export const newEntry = {
  ...needed,
  ...{ pageid: '' as Value, storeid: '' as Value, detail: '', mobile: '', wechat_number: '', wechat_qrcode: '' },
}
export type Entry = typeof newEntry

/** An empty list of pictures counts as missing, because `String([])` is empty. A stored merchant needs no package. */
export const isComplete = (entry: Entry) =>
  (Object.keys(needed) as (keyof typeof needed)[]).every(
    (name) => String(entry[name] ?? '') || (name === 'meralid' && entry.pageid),
  )
