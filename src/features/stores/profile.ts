import { toBase64Json } from '@/app/base64'
import { findRegionPath, regions } from '@/app/regions'
import { storedPath } from '@/app/upload'
import { isOneOf, isYes, type LooseList, toArray, type Value } from '@/app/values'
import type { Choice, Choices } from '@/parts/choices'
import type { SelectedCategory } from '@/parts/forms/CategoryColumns.vue'
import { checkRequired } from '@/parts/forms/requiredFields'
import type { Fields } from '@/platform/http'
import { showAlert } from '@/platform/prompts'

/** A category with its subcategories: `twotype` for stores, `list` for housekeeping. */
interface CategoryChoice extends Choice {
  twotype?: LooseList<Choice & { selectflag?: Value }>
  list?: LooseList<Choice>
}

/** The options of the form and, for an existing store, its record. */
export interface StoreFormSettings {
  typelist?: LooseList<CategoryChoice>
  /** In these five fields, 1 means that the form has the section. */
  is_recruit?: Value
  is_delivery?: Value
  is_housekeep?: Value
  is_house?: Value
  is_hotel?: Value
  nature?: Choices
  scale?: Choices
  industry?: Choices
  all_housekeep_cate?: LooseList<CategoryChoice>
  store_housekeep_cate?: LooseList<Choice>
  /** Services that a hotel can offer. */
  hotellabel?: LooseList<Choice>
  store?: Partial<StoreFields>

  top_img?: string
  top_link?: string
  systemphone?: string
  havestore?: Value
  chargestatus?: Value
}

/** A store's record. The form sends all of it back, unknown fields included. */
interface StoreFields {
  storename: string
  name: string
  mobile: string
  provinceid: Value
  areaid: Value
  distid: Value
  address: string
  lat: Value
  lng: Value
  introduction: string
  logo: string
  adv: string[]
  album: string[]
  thumbimages: string[]
  verkey: string
  recruit_switch: Value
  recruit_nature_id: Value
  recruit_scale_id: Value
  recruit_industry_id: Value
  recruit_adv: string[]
  deliverystatus: Value
  acceptstatus: Value
  deliverytype: string[]
  deliverydistance: Value
  deliverymoney: Value
  lowdeliverymoney: Value
  housekeepstatus: Value
  housestatus: Value
  hotelstatus: Value
  hotellabel: Value[]
  [field: string]: unknown
}

export interface Period {
  startTime: string
  endTime: string
}
export const newPeriod = (): Period => ({ startTime: '00:00', endTime: '00:00' })

/** What the merchant edits in the form. `toProfileRequest` converts it for the server. */
export interface StoreProfile {
  fields: Partial<StoreFields>
  hours: Period[]
  categories: SelectedCategory[]
  housekeeping: SelectedCategory[]
  services: SelectedCategory[]
}

/** `new`: registration of a store. `own`: an existing store of the merchant. */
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

/** The values of an existing store are in `settings.store`, the defaults for a new store in `settings` itself. */
export function initialProfile(kind: FormKind, settings: StoreFormSettings): StoreProfile {
  const given = (kind === 'new' ? settings : settings.store) as Fields | undefined
  const fields: Partial<StoreFields> = { ...empty[kind], ...given }
  for (const name of lists[kind]) fields[name] = toArray(fields[name] as LooseList<string>)
  for (const [field, choices] of Object.entries(recruiting)) {
    const known = toArray(settings[choices])
    const chosen = known.find(({ id }) => isOneOf(id, fields[field])) ?? known[0]
    if (isYes(settings.is_recruit) && chosen) fields[field] = chosen.id
  }
  const periods = kind === 'own' ? toArray(fields.storehours as LooseList<Period>) : []
  const categories = toArray(settings.typelist).flatMap((one) =>
    toArray(one.twotype)
      .filter(({ selectflag }) => kind === 'own' && isYes(selectflag))
      .map((subcategory) => ({ ...subcategory, path: [one.id, subcategory.id] })),
  )
  return {
    fields,
    hours: periods.length ? periods.slice(0, 2) : [newPeriod()],
    categories,
    housekeeping: toArray(settings.store_housekeep_cate),
    services: toArray(settings.hotellabel).filter(({ id }) => fields.hotellabel?.map(String).includes(String(id))),
  }
}

/** Checks the required fields, and shows a message for the first one that is missing. */
export function validateProfile(
  kind: FormKind,
  profile: StoreProfile,
  settings: StoreFormSettings,
  agreed = true,
): boolean {
  const { fields, categories, housekeeping, services } = profile
  const { storename, name, mobile = '', provinceid, areaid, distid, address } = fields
  const isNew = kind === 'new'
  const who = { 店铺名称不能为空: storename, 姓名不能为空: name }
  if (!checkRequired(isNew ? who : { ...who, 联系电话不能为空: mobile })) return false
  if (isNew && mobile.replace(/\D/g, '').length < 7) {
    void showAlert('电话号码格式不正确')
    return false
  }
  const ifOn = (offered: unknown, on: unknown, chosen: unknown[] = []) => !isYes(offered) || !isYes(on) || chosen
  const city = findRegionPath(areaid, regions.value).at(-1)
  const region = provinceid && areaid && (isNew || distid || city?.children?.length === 0)
  /** Clerks type this password on a keypad that has only these characters. An unchanged password is accepted. */
  const typable = fields.verkey === settings.store?.verkey || /^[\w./]*$/.test(fields.verkey ?? '')
  const place = { 请选择所在地区: region || '', 详细地址不能为空: address }
  const housekeepingCheck = {
    请至少选择一个家政类目: ifOn(settings.is_housekeep, fields.housekeepstatus, housekeeping),
  }
  return checkRequired(
    isNew
      ? {
          ...place,
          请选择所属行业: categories,
          店铺介绍不能为空: fields.introduction,
          // Platform rule: this message says 入职, although the terms are called 入驻.
          '请先阅读《商家入职相关条款》': agreed,
          ...housekeepingCheck,
        }
      : {
          ...place,
          核销密码不能为空: fields.verkey,
          '核销密码只能有字母、数字和“_”“.”“/”': typable,
          ...housekeepingCheck,
          请至少选择一个酒店服务: ifOn(settings.is_hotel, fields.hotelstatus, services),
          请至少选择一个配送方式: ifOn(settings.is_delivery, fields.deliverystatus, fields.deliverytype),
          请至少选择一个行业分类: categories,
        },
  )
}

const idsOf = (chosen: Choice[]) => chosen.map(({ id }) => id)

/** Doesn't change `profile`, because the form still needs it if the request fails. */
export function toProfileRequest(kind: FormKind, profile: StoreProfile, settings: StoreFormSettings): Fields {
  const { categories, housekeeping, services } = profile
  // Leave out a second period that was never set: 00:00 to 00:00 would mean open all night.
  const hours = profile.hours.filter(({ startTime, endTime }, at) => !at || startTime !== endTime)
  const fields = { ...profile.fields }
  fields.logo = storedPath(fields.logo ?? '')
  // The editor's placeholder isn't a description.
  if (fields.introduction === '请输入内容') fields.introduction = ''
  const recruits = isYes(fields.recruit_switch)
  const request: Fields = {
    ...fields,
    cateidArray: toBase64Json(categories.map(({ id, path = [id] }) => ({ onelevel: path[0], twolevel: id }))),
    storehours: toBase64Json(hours.map(({ endTime, startTime }) => ({ endTime, startTime }))),
    store_housekeep_cate: toBase64Json(idsOf(housekeeping)),
    recruit_switch: Number(recruits),
    // Platform rule: a store that stops recruiting loses its recruiting pictures.
    recruit_adv: recruits ? fields.recruit_adv : [],
  }
  const isOn = (field: string) => Number(isYes(fields[field]))

  if (kind === 'new') {
    // For a new store, leave out the fields of disabled services.
    if (!recruits) for (const field of ['recruit_switch', ...Object.keys(recruiting)]) request[field] = undefined
    if (!isOn('housekeepstatus')) request.housekeepstatus = undefined
    return request
  }

  if (!recruits) for (const field of Object.keys(recruiting)) request[field] = ''
  // Sections that the form doesn't show keep their values on the server.
  if (isYes(settings.is_housekeep)) {
    request.housekeepstatus = isOn('housekeepstatus')
    if (!request.housekeepstatus) request.store_housekeep_cate = toBase64Json([])
  }
  request.hotellabel = toBase64Json(fields.hotellabel ?? [])
  if (isYes(settings.is_hotel)) {
    const chosen = toArray(settings.hotellabel).filter(({ id }) => services.some((one) => isOneOf(one.id, id)))
    request.hotelstatus = isOn('hotelstatus')
    request.hotellabel = toBase64Json(request.hotelstatus ? idsOf(chosen) : [])
  }
  return { ...request, housestatus: String(isOn('housestatus')), detail: fields.introduction }
}
