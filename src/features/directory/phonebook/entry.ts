import type { Id } from '@/app/values'

const place = { provinceid: '' as Id, areaid: '' as Id, distid: '' as Id, address: '', lat: '' as Id, lng: '' as Id }
const needed = {
  ...{ name: '', ...place, one_class: '' as Id, two_class: '' as Id, desc: '' },
  ...{ logo: '', thumbs: [] as string[], meralid: '' as Id },
}
/**
 * The values of a new form. For a stored merchant, the form also keeps all other fields and sends them back unchanged.
 */
export const newEntry = {
  ...needed,
  ...{ pageid: '' as Id, storeid: '' as Id, detail: '', mobile: '', wechat_number: '', wechat_qrcode: '' },
}
export type Entry = typeof newEntry

/** An empty list of pictures counts as missing, because `String([])` is empty. A stored merchant needs no package. */
export const isComplete = (entry: Entry) =>
  (Object.keys(needed) as (keyof typeof needed)[]).every(
    (name) => String(entry[name] ?? '') || (name === 'meralid' && entry.pageid),
  )
