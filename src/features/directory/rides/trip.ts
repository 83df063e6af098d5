import { type Id, isOneOf, type LooseList } from '@/app/values'

declare module '@/platform/storage' {
  interface Records {
    /** 1: the board is closed to publishing on iPhones, as its home page has heard last. */
    payclose: Id
  }
}

/** A trip that a passenger or a driver has published. */
export interface Trip {
  id: Id
  /** Who has published it: 1 a passenger, 2 a driver. */
  type?: Id
  transport_type?: Id
  transport_type_text?: string
  start_time?: Id
  start_time_text?: string
  start_address?: string
  start_lat?: Id
  start_lng?: Id
  end_address?: string
  end_lat?: Id
  end_lng?: Id
  pass_by?: LooseList<string>
  people?: Id
  weight?: Id
  /** 2: every day. */
  frequency?: Id
  contacts?: string
  contacts_phone?: string
  remarks?: string
  /** What its tags say; the form gets their ids. */
  label_id?: LooseList<Id>
  /** 1: it has left. */
  already_go?: Id
  /** In lists of one's own. */
  status?: Id
  order?: { orderid?: Id; type?: string }
  history_id?: Id
  is_collection?: Id
  mid?: Id
  desc_disclaimers?: string
}

interface Transport {
  id: number
  /** Whose trips these are, as `Trip.type` has it. */
  role: 1 | 2
  choice: string
  /** What it carries: so many people, or so many kilos. */
  counts: 'people' | 'weight'
  /** How its page and its form call that number, and what the form asks for. */
  label: string
  title: string
  placeholder: string
  /** The field in which a tag says that it is for such trips. */
  tag: 'is_passenger' | 'is_goods' | 'are_passenger' | 'are_goods'
}

const row = (id: number, role: 1 | 2, texts: string, counts: Transport['counts'], tag: Transport['tag']): Transport => {
  const [choice, label, title, placeholder] = texts.split(' ')
  return { id, role, choice, label, title, placeholder, counts, tag }
}

/** Who or what travels with whom. */
export const transports = [
  row(1, 1, '载客 人数 人数 请输入乘车人数', 'people', 'is_passenger'),
  row(2, 1, '载货 货重 重量(kg) 请输入货物重量', 'weight', 'is_goods'),
  row(3, 2, '找客 空座 空位 请填写空余位置', 'people', 'are_passenger'),
  row(4, 2, '找货 载重 载重(kg) 请填写剩余载重', 'weight', 'are_goods'),
]
export const transportByType = (type?: Id) => transports.find(({ id }) => isOneOf(type, id))

export const roleNames = { 1: '乘客', 2: '车主' }

const folder = 'pages/subPages2/hitchRide'
/** The board's pages. */
export const ridePages = {
  home: `${folder}/index/index`,
  trip: `${folder}/hitchRideDetails/hitchRideDetails`,
  form: `${folder}/hitchSchedule/hitchSchedule`,
  list: `${folder}/hitchList/hitchList`,
  own: `${folder}/personalCenter/personalCenter`,
}
