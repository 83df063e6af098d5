import { isOneOf, type LooseList, type Value } from '@/app/values'

declare module '@/platform/storage' {
  interface Records {
    /** 1: trips can't be published on iPhones. The page `Rides` stores the server's last value. */
    payclose: Value
  }
}

export interface Trip {
  id: Value
  /** 1: published by a passenger, 2: published by a driver. */
  type?: Value
  transport_type?: Value
  transport_type_text?: string
  start_time?: Value
  start_time_text?: string
  start_address?: string
  start_lat?: Value
  start_lng?: Value
  end_address?: string
  end_lat?: Value
  end_lng?: Value
  pass_by?: LooseList<string>
  people?: Value
  weight?: Value
  /** 1: once, 2: every day. */
  frequency?: Value
  contacts?: string
  contacts_phone?: string
  remarks?: string
  /** Texts of the labels. The form receives their ids instead. */
  label_id?: LooseList<Value>
  /** 1: the trip has started. */
  already_go?: Value
  /** Only in the user's own lists. 1: unpaid, 2: under review, 3: rejected, 4: published, otherwise finished. */
  status?: Value
  order?: { orderid?: Value; type?: string }
  history_id?: Value
  is_collection?: Value
  mid?: Value
  desc_disclaimers?: string
}

interface Transport {
  id: number
  /** 1: trips of passengers, 2: trips of drivers. */
  role: 1 | 2
  choice: string
  /** The field that holds the number of people, or the weight in kg. */
  counts: 'people' | 'weight'
  /** Names of the `counts` field: `label` on the trip's page, `title` in the form. */
  label: string
  title: string
  placeholder: string
  /** The field of a label that is 2 if the label fits this transport. */
  tag: 'is_passenger' | 'is_goods' | 'are_passenger' | 'are_goods'
}

const row = (id: number, role: 1 | 2, texts: string, counts: Transport['counts'], tag: Transport['tag']): Transport => {
  const [choice, label, title, placeholder] = texts.split(' ')
  return { id, role, choice, label, title, placeholder, counts, tag }
}

export const transports = [
  row(1, 1, '载客 人数 人数 请输入乘车人数', 'people', 'is_passenger'),
  row(2, 1, '载货 货重 重量(kg) 请输入货物重量', 'weight', 'is_goods'),
  row(3, 2, '找客 空座 空位 请填写空余位置', 'people', 'are_passenger'),
  row(4, 2, '找货 载重 载重(kg) 请填写剩余载重', 'weight', 'are_goods'),
]
export const transportByType = (type?: Value) => transports.find(({ id }) => isOneOf(type, id))

export const roleNames = { 1: '乘客', 2: '车主' }

const folder = 'pages/subPages2/hitchRide'
export const ridePages = {
  home: `${folder}/index/index`,
  trip: `${folder}/hitchRideDetails/hitchRideDetails`,
  form: `${folder}/hitchSchedule/hitchSchedule`,
  list: `${folder}/hitchList/hitchList`,
  own: `${folder}/personalCenter/personalCenter`,
}
