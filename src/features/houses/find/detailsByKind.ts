import type { Value } from '@/app/values'
import {
  leaseText,
  liftText,
  orientationText,
  paymentTermsText,
  propertyTypes,
  roomsText,
  withUnit,
} from '../houseTexts'
import type { HouseRecord } from './houseRecord'

interface Fact {
  label: string
  value?: Value | null
}

interface Details {
  badges: Record<string, string | undefined>
  figures: (house: HouseRecord) => { label: string; value: string }[]
  facts: (house: HouseRecord) => Fact[]
  descriptionTitle: string
  advisersTitle: string
  /** Text of the button that calls an adviser. Without it, there is no button. */
  callAdviserText?: string
  callText: string
  /** True for homes, false for projects. A home has a list of facilities, and its description is escaped HTML. */
  isHome: boolean
  /**
   * Platform rule: a description higher than `foldedHeight` px is folded to `foldedHeight` * `--u`, which is 1/750 of
   * the page's width.
   */
  foldedHeight: number
}

const floorText = ({ current_floor, total_floor }: HouseRecord) =>
  [withUnit(current_floor), withUnit(total_floor, '层', '总')].filter(Boolean).join('/')

/** 1: project, 2: home for sale, 3: home to let. */
export const detailsByKind: Record<'1' | '2' | '3', Details> = {
  1: {
    badges: { 1: '在售', 2: '未开盘' },
    figures: ({ average_price, architecture_size, architecture_max_size }) => [
      // Platform rule: the unit is written 元m², without a slash.
      { label: '在线均价', value: withUnit(average_price, '元m²') || '价格待定' },
      {
        label: '户型面积',
        value: [withUnit(architecture_size, 'm²'), withUnit(architecture_max_size, 'm²')].filter(Boolean).join(' ~ '),
      },
    ],
    facts: (house) => [
      { label: '类型：', value: propertyTypes[house.house_type ?? ''] ?? '公寓' },
      { label: '产权：', value: withUnit(house.use_year, '年') },
      { label: '开盘：', value: house.start_time },
      { label: '交付：', value: house.delivery_time },
      { label: '开发商：', value: house.developers },
      { label: '投资商：', value: house.investor },
      { label: '品牌商：', value: house.brand_dealer },
      { label: '代理商：', value: house.agent_company },
    ],
    descriptionTitle: '楼盘介绍',
    advisersTitle: '优选顾问',
    // Platform rule: the button says 电话资讯 instead of 电话咨询 (ask by phone).
    callAdviserText: '电话资讯',
    callText: '免费致电',
    isHome: false,
    foldedHeight: 300,
  },
  2: {
    badges: {},
    figures: (house) => [
      { label: '售价', value: withUnit(house.price, '万') },
      { label: '户型', value: roomsText(house, 'room', 'office', 'kitchen', 'wei') },
      { label: '户型面积', value: withUnit(house.architecture_size, 'm²') },
    ],
    facts: (house) => [
      // Platform rule: 单价 (unit price) shows the total price of the home, without a unit.
      { label: '单价: ', value: house.price },
      { label: '开盘: ', value: house.start_time },
      { label: '楼层: ', value: floorText(house) },
      { label: '电梯: ', value: liftText(house.elevator) },
      { label: '装修: ', value: house.decoration },
      { label: '用途: ', value: house.house_type_text },
      { label: '产权: ', value: withUnit(house.use_year, '年产权') },
    ],
    descriptionTitle: '房源描述',
    advisersTitle: '置业顾问',
    callText: '免费致电',
    isHome: true,
    foldedHeight: 300,
  },
  3: {
    badges: { 2: '待出租', 3: '已出租' },
    figures: (house) => [
      { label: '租房', value: withUnit(house.rent, '元/月') },
      { label: '户型', value: roomsText(house, 'room', 'office') },
      { label: '户型面积', value: withUnit(house.architecture_size, 'm²') },
    ],
    facts: (house) => [
      { label: '方式：', value: leaseText(house.type) },
      { label: '朝向：', value: orientationText(house.orientation) },
      { label: '开盘：', value: house.start_time },
      { label: '楼层：', value: floorText(house) },
      { label: '电梯：', value: liftText(house.elevator) },
      { label: '装修：', value: house.decoration },
      { label: '用途：', value: house.house_type_text },
      { label: '押金：', value: paymentTermsText(house) },
    ],
    descriptionTitle: '房源描述',
    advisersTitle: '置业顾问',
    callAdviserText: '免费致电',
    callText: '拨打电话',
    isHome: true,
    foldedHeight: 309,
  },
}
