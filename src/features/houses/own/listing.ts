import { toBase64Json } from '@/app/base64'
import { storedPath } from '@/app/upload'
import { hasValue, isOneOf, type LooseList, toArray, type Value } from '@/app/values'
import { type Choice, type Choices, numberedChoices } from '@/parts/choices'
import { unescapeHtml } from '@/parts/display/cleanHtml'
import { orientations, roomUnits } from '../houseTexts'

/** The values of the form, by the server's field names. */
// biome-ignore lint/suspicious/noExplicitAny: the type of each field depends on the form
export type ListingDraft = Record<string, any>

/** Responses to the action `labelList`, by the number of the list. */
export type LabelLists = Record<number, Partial<Record<'label' | 'construction' | 'decoration', LooseList<Choice>>>>

interface Input {
  name: string
  placeholder?: string
  /** Texts before the field (`before`) and after it (`unit`). */
  before?: string
  unit?: string
  typed?: 'decimal' | 'numeric' | 'tel' | 'text'
}

export interface FieldRow {
  title: string
  inputs?: Input[]
  choice?: {
    name: string
    from: Choices | ((lists: LabelLists) => Choices)
    /** The value to send if the user selects nothing. Default: the first option, which the row shows. */
    defaultValue?: Value
  }
  /** The start or the end of a period. Both rows open the same date range picker. */
  day?: { name: string; placeholder: string }
  /** The row is shown only if this returns true. Default: always. */
  when?: (home: ListingDraft) => boolean
}

const text = (title: string, name: string, placeholder: string, more?: Partial<Input>): FieldRow => ({
  title,
  inputs: [{ name, placeholder, ...more }],
})
const number = (title: string, name: string, placeholder: string, unit?: string) =>
  text(title, name, placeholder, { typed: 'decimal', unit })
/**
 * Floors below the ground are negative. Numeric keyboards may lack a minus sign, so the field uses the text keyboard.
 */
const floor = (title: string, name: string, placeholder: string) =>
  text(title, name, placeholder, { typed: 'text', unit: '层' })
const choice = (
  title: string,
  name: string,
  from: NonNullable<FieldRow['choice']>['from'],
  untouched?: Value,
): FieldRow => ({
  title,
  choice: { name, from, defaultValue: untouched },
})

const facing = choice(
  '朝向',
  'orientation',
  orientations.map((title, id) => ({ id, title })),
)
const lift = (title: string) =>
  choice(title, 'elevator', [
    { id: 2, title: '无' },
    { id: 1, title: '有' },
  ])
const rooms: FieldRow = {
  title: '房屋户型',
  inputs: Object.entries(roomUnits).map(([name, unit]) => ({ name, unit, typed: 'numeric' })),
}
const decoration = choice('装修类型', 'decoration_id', (lists) => lists[4]?.label)
const contact = [text('联系人', 'name', '请填写联系人'), text('联系方式', 'mobile', '请填写联系方式', { typed: 'tel' })]
const building = [
  facing,
  floor('所在楼层', 'current_floor', '请输入所在楼层'),
  floor('总楼层', 'total_floor', '请输入总楼层'),
  lift('电梯'),
]
const pictures = [{ title: '房源图片', name: 'images', limit: 6 }]
const facilities = { title: '配套设施', name: 'facilities_ids', list: 9 }

interface ListingFormConfig {
  /** Numbers of the label lists that the form needs. */
  lists: number[]
  save: string
  region: string
  /** The rows of the first and of the second section. */
  rows: [FieldRow[], FieldRow[]]
  /** Without `limit`, the user can upload any number of pictures. */
  galleries: { title: string; name: string; limit?: number }[]
  labels: { title: string; name: string; list: number }[]
  /** Messages for missing fields, in the order of the checks. */
  requiredMessages: Record<string, string>
  /** Returns whether publishing needs an order for the fee. `price` is undefined until it has loaded. */
  needsFeeOrder: (price?: Value) => boolean
}

// Platform rule: if the price is unknown, a home needs an order for the fee, but a project doesn't.
const homeCosts = (price?: Value) => price === undefined || Number(price) !== 0

/** 1: project, 2: home for sale, 3: home to let. */
export const listingForms: Record<'1' | '2' | '3', ListingFormConfig> = {
  1: {
    lists: [4, 13],
    save: '&p=house&do=releaseNewHouse',
    region: '请选择地区',
    rows: [
      [
        text('楼盘名称', 'title', '请输入楼盘名称'),
        { title: '开盘时间', day: { name: 'start_time', placeholder: '请选择开盘时间' } },
        { title: '交付时间', day: { name: 'delivery_time', placeholder: '请选择结束时间' } },
        {
          title: '建筑面积',
          inputs: [
            { name: 'architecture_size', placeholder: '请输入最小面积', typed: 'decimal', unit: 'm²' },
            {
              name: 'architecture_max_size',
              before: '到',
              placeholder: '请输入最大面积',
              typed: 'decimal',
              unit: 'm²',
            },
          ],
        },
        choice('装修类型', 'decoration_id', (lists) => lists[4]?.decoration),
        number('均价(元/m²)', 'average_price', '请输入均价'),
        number('最低价(元/m²)', 'min_price', '请输入最低价'),
        number('最高价(元/m²)', 'max_price', '请输入最高价'),
        text('联系电话', 'mobile', '请输入联系电话', { typed: 'tel' }),
      ],
      [
        text('开发商', 'developers', '请输入开发商'),
        text('投资商', 'investor', '请输入投资商'),
        text('品牌商', 'brand_dealer', '请输入品牌商'),
        text('代理公司', 'agent_company', '请输入代理公司'),
        choice('建筑类型', 'house_type', (lists) => lists[4]?.construction, 1),
        text('产权年限(年)', 'year', '请输入产权年限'),
        text('使用年限', 'use_year', '请输入使用年限'),
        lift('是否有电梯'),
      ],
    ],
    // Platform rule: some field names don't match their titles. For example, 外景图片 (exterior) is sent as `plan_images`.
    galleries: [
      { title: '配套图', name: 'matching_images' },
      { title: '外景图片', name: 'plan_images' },
      { title: '沙盘图', name: 'outdoor_scene_images' },
      { title: '样板间', name: 'sand_table_images' },
      { title: '规划图', name: 'example_images' },
    ],
    labels: [{ title: '房源标签', name: 'new_ids', list: 13 }],
    requiredMessages: {
      current_city: '请选择所在地区',
      address: '请填写详细地址',
      title: '请填写楼盘名称',
      architecture_size: '请填写建筑面积',
      average_price: '请填写均价',
      year: '请填写产权年限',
      // Platform rule: the message says 使用权限, although the field is called 使用年限 (years of use).
      use_year: '请填写使用权限',
      cover_image: '请上传封面图',
      describe: '请填写房源描述',
    },
    needsFeeOrder: (price) => Number(price) > 0,
  },
  2: {
    lists: [12, 4, 9],
    save: '&p=house&do=releaseOldHouse',
    region: '请选择所在地区',
    rows: [
      [
        text('标题', 'title', '请输入房源标题'),
        choice('建筑类型', 'house_type', (lists) => lists[12]?.construction),
        rooms,
        decoration,
        number('建筑面积', 'architecture_size', '请填写建筑面积', 'm²'),
        number('期望售价', 'price', '请填写期望售价', '万元'),
        ...contact,
      ],
      building,
    ],
    galleries: pictures,
    labels: [{ title: '房源标签', name: 'old_ids', list: 12 }, facilities],
    requiredMessages: {
      apartment_name: '请选择小区',
      address: '请填写详细地址',
      title: '请填写标题',
      architecture_size: '请填建筑面积',
      price: '请填期望售价',
      cover_image: '请上传封面图',
      images: '至少上传一张房源图',
      describe: '请填写房源描述',
    },
    needsFeeOrder: homeCosts,
  },
  3: {
    lists: [10, 9, 4],
    save: '&p=house&do=releaseRenting',
    region: '请选择所在地区',
    rows: [
      [
        text('标题', 'title', '请输入房源标题'),
        choice('建筑类型', 'house_type', (lists) => lists[9]?.construction),
        choice('出租方式', 'type', numberedChoices('整租 合租')),
        { ...text('房间类型', 'room_number', '请输入房间类型'), when: ({ type }) => isOneOf(type, 2) },
        rooms,
        decoration,
        {
          title: '付款方式',
          inputs: [
            { name: 'deposit', before: '押', typed: 'numeric' },
            { name: 'pay', before: '付', typed: 'numeric' },
          ],
        },
        number('建筑面积', 'architecture_size', '请填写建筑面积', 'm²'),
        number('期望租金', 'rent', '请填写期望租金', '元/月'),
        ...contact,
      ],
      building,
    ],
    galleries: pictures,
    labels: [{ title: '房源标签', name: 'renting_ids', list: 10 }, facilities],
    requiredMessages: {
      apartment_name: '请填写小区的名称',
      address: '请填写详细地址',
      title: '请填写要发布的房源标题',
      room: '请填写户型',
      deposit: '请填写付款方式',
      pay: '请填写付款方式',
      cover_image: '请上传封面图',
      images: '请上传至少一张房源图',
    },
    needsFeeOrder: homeCosts,
  },
}

/** The rows for each flat type in a project. */
export const flatRows: FieldRow[] = [
  { ...rooms, title: '户型' },
  number('建筑面积', 'architecture_size', '请输入建筑面积', 'm²'),
  facing,
  number('均价(元/m²)', 'average_price', '请输入均价'),
]
export const newFlat = (): ListingDraft => ({
  ...Object.fromEntries(flatRows.flatMap(namesOf).map((name) => [name, null])),
  cover_image: '',
})

export const rowChoices = ({ from }: NonNullable<FieldRow['choice']>, lists: LabelLists = {}) =>
  toArray(typeof from === 'function' ? from(lists) : from)

const rowsOf = ({ rows }: ListingFormConfig) => rows.flat()
const namesOf = ({ inputs = [], choice, day }: FieldRow) => [...inputs, choice, day].flatMap((one) => one?.name ?? [])
const common = ['apartment_id', 'apartment_name', 'address', 'lat', 'lng', 'describe', 'cover_image', 'cover_video']

/** Returns an empty draft. Text fields are empty texts, choices are undefined. */
export const newListing = (form: ListingFormConfig): ListingDraft => ({
  ...Object.fromEntries(
    [...common, ...rowsOf(form).flatMap(({ inputs = [] }) => inputs.map(({ name }) => name))].map((name) => [name, '']),
  ),
  ...Object.fromEntries([...form.galleries, ...form.labels].map(({ name }) => [name, []])),
  flats: [],
})

const listOf = (value: unknown) =>
  (typeof value === 'string' ? value.split(',') : toArray(value as LooseList<unknown>)).filter(Boolean)

export function parseListing(
  form: ListingFormConfig,
  house: ListingDraft,
  apartment?: ListingDraft | false | null,
): ListingDraft {
  const listing = newListing(form)
  for (const name of ['panorama', ...common, ...rowsOf(form).flatMap(namesOf)]) {
    const value = house[name]
    if (hasValue(value)) listing[name] = value
  }
  listing.describe = unescapeHtml(listing.describe)
  for (const { day } of rowsOf(form)) if (day) listing[day.name] = dayOf(house[day.name])
  for (const { name } of [...form.galleries, ...form.labels]) listing[name] = listOf(house[name])
  // For homes to let, the server sends the labels as records instead of ids.
  if (listing.renting_ids && !house.renting_ids) {
    listing.renting_ids = toArray(house.label_list as LooseList<Choice>).map(({ id }) => id)
  }
  if (apartment) Object.assign(listing, { apartment_id: apartment.id, apartment_name: apartment.name ?? '' })
  listing.flats = toArray(house.house_model as LooseList<ListingDraft[]>).flat()
  return listing
}

const dayOf = (text?: string) => text?.match(/\d{4}-\d\d-\d\d/)?.[0]

/** Returns the fields for saving. A choice that the user hasn't changed is sent as the form shows it. */
export function toListingRequest(
  form: ListingFormConfig,
  listing: ListingDraft,
  region: Value[],
  lists: LabelLists,
): ListingDraft {
  const { flats, ...sent } = listing
  for (const row of rowsOf(form)) {
    const { choice, day, when } = row
    if (choice) sent[choice.name] ??= choice.defaultValue ?? rowChoices(choice, lists)[0]?.id
    // Platform rule: these dates are sent as midnight in UTC, not in the city's time zone.
    if (day && sent[day.name]) sent[day.name] = Date.parse(sent[day.name]) / 1000
    if (when) for (const name of namesOf(row)) sent[name] = (when(listing) && listing[name]) || undefined
  }
  for (const name of ['cover_image', 'cover_video']) sent[name] = storedPath(sent[name])
  for (const { name } of form.galleries) sent[name] = sent[name].map(storedPath)
  for (const { name, list } of form.labels) {
    const known = toArray(lists[list]?.label).map(({ id }) => id)
    if (known.length) sent[name] = known.filter((id) => isOneOf(id, ...listing[name]))
  }
  // Some cities have no districts. An empty text then clears the previous district.
  const [current_province, current_city, current_area = current_city && ''] = region
  return {
    ...sent,
    current_province,
    current_city,
    current_area,
    // An empty list must be sent, too, if the user has removed the last flat type.
    house_model: flats.length || (sent.id && form === listingForms[1]) ? toBase64Json(flats) : undefined,
  }
}
