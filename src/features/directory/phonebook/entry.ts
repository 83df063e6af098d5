import type { Id } from '@/app/values'

const place = { provinceid: '' as Id, areaid: '' as Id, distid: '' as Id, address: '', lat: '' as Id, lng: '' as Id }
const needed = {
  ...{ name: '', ...place, one_class: '' as Id, two_class: '' as Id, desc: '' },
  ...{ logo: '', thumbs: [] as string[], meralid: '' as Id },
}
/** What the form of a merchant begins with. Of one that exists it holds the whole record, which goes back as it came. */
export const newEntry = {
  ...needed,
  ...{ pageid: '' as Id, storeid: '' as Id, detail: '', mobile: '', wechat_number: '', wechat_qrcode: '' },
}
export type Entry = typeof newEntry

/** An empty list of pictures is missing as an empty text is. Who stands in the book already has a package. */
export const isComplete = (entry: Entry) =>
  (Object.keys(needed) as (keyof typeof needed)[]).every(
    (name) => String(entry[name] ?? '') || (name === 'meralid' && entry.pageid),
  )
