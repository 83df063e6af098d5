import { packed } from '@/app/base64'
import { pathTo, regions } from '@/app/regions'
import { storedPath } from '@/app/upload'
import { type Id, isOne, itemsOf, type Loose, same } from '@/app/values'
import type { Choice, Choices } from '@/parts/choices'
import type { ChosenClass } from '@/parts/forms/ClassColumns.vue'
import { allGiven } from '@/parts/forms/given'
import type { Fields } from '@/platform/http'
import { showMessage } from '@/platform/prompts'

/** A class of stores, or of housekeeping, with those it falls into. */
interface ClassChoice extends Choice {
  twotype?: Loose<Choice & { selectflag?: number | string }>
  list?: Loose<Choice>
}

/** What the server offers to choose from, and for a store that exists its record. Any field may be missing. */
export interface Offers {
  typelist?: Loose<ClassChoice>
  /** 1: the form has this section. */
  is_recruit?: number | string
  is_delivery?: number | string
  is_housekeep?: number | string
  is_house?: number | string
  is_hotel?: number | string
  nature?: Choices
  scale?: Choices
  industry?: Choices
  all_housekeep_cate?: Loose<ClassChoice>
  /** The chosen ones. */
  store_housekeep_cate?: Loose<Choice>
  /** Services that hotels can have. */
  hotellabel?: Loose<Choice>
  store?: Partial<StoreFields>

  top_img?: string
  top_link?: string
  systemphone?: string
  havestore?: number | string
  chargestatus?: number | string
}

/** A store's record. It goes back whole, with whatever else the server has put into it. */
interface StoreFields {
  storename: string
  name: string
  mobile: string
  provinceid: Id
  areaid: Id
  distid: Id
  address: string
  lat: Id
  lng: Id
  introduction: string
  logo: string
  adv: string[]
  album: string[]
  thumbimages: string[]
  verkey: string
  recruit_switch: Id
  recruit_nature_id: Id
  recruit_scale_id: Id
  recruit_industry_id: Id
  recruit_adv: string[]
  deliverystatus: Id
  acceptstatus: Id
  deliverytype: string[]
  deliverydistance: Id
  deliverymoney: Id
  lowdeliverymoney: Id
  housekeepstatus: Id
  housestatus: Id
  hotelstatus: Id
  hotellabel: Id[]
  [field: string]: unknown
}

export interface Period {
  startTime: string
  endTime: string
}
export const newPeriod = (): Period => ({ startTime: '00:00', endTime: '00:00' })

/** What the form holds, of a new store or of one's own. */
export interface Profile {
  fields: Partial<StoreFields>
  hours: Period[]
  classes: ChosenClass[]
  housekeeping: ChosenClass[]
  services: ChosenClass[]
}

export type FormKind = 'new' | 'own'

const empty = {
  new: {
    ...{ storename: '', name: '', mobile: '', lat: '', lng: '', address: '', onelevel: '', twolevel: '' },
    ...{ provinceid: '', areaid: '', distid: '', introduction: '', logo: '', startTime: '00:00', endTime: '00:00' },
    ...{ adv: [], album: [], examine: [], thumbimages: [] },
  },
  own: {},
}
const lists = {
  new: ['adv', 'album', 'thumbimages', 'recruit_adv'],
  own: ['adv', 'album', 'recruit_adv', 'deliverytype', 'hotellabel'],
}
const recruiting = { recruit_nature_id: 'nature', recruit_scale_id: 'scale', recruit_industry_id: 'industry' } as const

/** What the form begins with. A new store takes over whatever the server says; one's own has a record of its own. */
export function startProfile(kind: FormKind, offers: Offers): Profile {
  const given = (kind === 'new' ? offers : offers.store) as Fields | undefined
  const fields: Partial<StoreFields> = { ...empty[kind], ...given }
  for (const name of lists[kind]) fields[name] = itemsOf(fields[name] as Loose<string>)
  for (const [field, choices] of Object.entries(recruiting)) {
    const known = itemsOf(offers[choices])
    const chosen = known.find(({ id }) => same(id, fields[field])) ?? known[0]
    if (isOne(offers.is_recruit) && chosen) fields[field] = chosen.id
  }
  const periods = kind === 'own' ? itemsOf(fields.storehours as Loose<Period>) : []
  const classes = itemsOf(offers.typelist).flatMap((one) =>
    itemsOf(one.twotype)
      .filter(({ selectflag }) => kind === 'own' && isOne(selectflag))
      .map((narrower) => ({ ...narrower, path: [one.id, narrower.id] })),
  )
  return {
    fields,
    hours: periods.length ? periods.slice(0, 2) : [newPeriod()],
    classes,
    housekeeping: itemsOf(offers.store_housekeep_cate),
    services: itemsOf(offers.hotellabel).filter(({ id }) => fields.hotellabel?.map(String).includes(String(id))),
  }
}

/** Whether nothing is missing; otherwise the user is told the first thing that is. */
export function isComplete(kind: FormKind, profile: Profile, offers: Offers, agreed = true): boolean {
  const { fields, classes, housekeeping, services } = profile
  const { storename, name, mobile = '', provinceid, areaid, distid, address } = fields
  const isNew = kind === 'new'
  const who = { 店铺名称不能为空: storename, 姓名不能为空: name }
  if (!allGiven(isNew ? who : { ...who, 联系电话不能为空: mobile })) return false
  if (isNew && mobile.replace(/\D/g, '').length < 7) {
    void showMessage('电话号码格式不正确')
    return false
  }
  const ifOn = (offered: unknown, on: unknown, chosen: unknown[] = []) => !isOne(offered) || !isOne(on) || chosen
  const city = pathTo(areaid, regions.value).at(-1)
  const region = provinceid && areaid && (isNew || distid || city?.children?.length === 0)
  /** It is typed on the buttons of a till. */
  const typable = fields.verkey === offers.store?.verkey || /^[\w./]*$/.test(fields.verkey ?? '')
  const place = { 请选择所在地区: region || '', 详细地址不能为空: address }
  const cleaners = { 请至少选择一个家政类目: ifOn(offers.is_housekeep, fields.housekeepstatus, housekeeping) }
  return allGiven(
    isNew
      ? {
          ...place,
          请选择所属行业: classes,
          店铺介绍不能为空: fields.introduction,
          // Platform rule: this message writes 入职, the terms that it means write 入驻.
          '请先阅读《商家入职相关条款》': agreed,
          ...cleaners,
        }
      : {
          ...place,
          核销密码不能为空: fields.verkey,
          '核销密码只能有字母、数字和“_”“.”“/”': typable,
          ...cleaners,
          请至少选择一个酒店服务: ifOn(offers.is_hotel, fields.hotelstatus, services),
          请至少选择一个配送方式: ifOn(offers.is_delivery, fields.deliverystatus, fields.deliverytype),
          请至少选择一个行业分类: classes,
        },
  )
}

const idsOf = (chosen: Choice[]) => chosen.map(({ id }) => id)

/** What the server is sent. The form stays as it is, so that it can be sent again. */
export function requestOf(kind: FormKind, profile: Profile, offers: Offers): Fields {
  const { classes, housekeeping, services } = profile
  // A second part of the day that nobody has set would open the shop all night.
  const hours = profile.hours.filter(({ startTime, endTime }, at) => !at || startTime !== endTime)
  const fields = { ...profile.fields }
  fields.logo = storedPath(fields.logo ?? '')
  // The editor's own words are no description.
  if (fields.introduction === '请输入内容') fields.introduction = ''
  const recruits = isOne(fields.recruit_switch)
  const request: Fields = {
    ...fields,
    cateidArray: packed(classes.map(({ id, path = [id] }) => ({ onelevel: path[0], twolevel: id }))),
    storehours: packed(hours.map(({ endTime, startTime }) => ({ endTime, startTime }))),
    store_housekeep_cate: packed(idsOf(housekeeping)),
    recruit_switch: Number(recruits),
    // Platform rule: a store that stops recruiting loses the pictures of its recruiting.
    recruit_adv: recruits ? fields.recruit_adv : [],
  }
  const isOn = (field: string) => Number(isOne(fields[field]))

  if (kind === 'new') {
    // What a new store doesn't do isn't mentioned.
    if (!recruits) for (const field of ['recruit_switch', ...Object.keys(recruiting)]) request[field] = undefined
    if (!isOn('housekeepstatus')) request.housekeepstatus = undefined
    return request
  }

  if (!recruits) for (const field of Object.keys(recruiting)) request[field] = ''
  // Sections that the form doesn't have leave the store as it is.
  if (isOne(offers.is_housekeep)) {
    request.housekeepstatus = isOn('housekeepstatus')
    if (!request.housekeepstatus) request.store_housekeep_cate = packed([])
  }
  request.hotellabel = packed(fields.hotellabel ?? [])
  if (isOne(offers.is_hotel)) {
    const chosen = itemsOf(offers.hotellabel).filter(({ id }) => services.some((one) => one.id === id))
    request.hotelstatus = isOn('hotelstatus')
    request.hotellabel = packed(request.hotelstatus ? idsOf(chosen) : [])
  }
  return { ...request, housestatus: String(isOn('housestatus')), detail: fields.introduction }
}
