import type { City } from '../city/city.ts'
import { perCity } from '../city/records.ts'

export const datingSettings = perCity(() => ({
  /** 1: campus mode, with its own profile options. */
  university: 0 as 0 | 1,
}))

const titled = (titles: string) => titles.split(' ').map((title, at) => ({ id: at + 1, title }))

const everywhere = {
  label: titled('爱笑 慢热 会做饭 早起 夜猫子 养猫 养狗 爱看书 爬山 羽毛球 摄影 喝茶 不抽烟 顾家'),
}

/**
 * Profile options in dating mode and in campus mode. In dating mode, the app relies on two meanings: ids 1 and 2 of
 * `live` are owned homes, and id 2 of `travel` is an owned car.
 */
const choices = [
  {
    ...everywhere,
    marital_status: titled('未婚 离异 丧偶'),
    education: titled('大专以下 大专 本科 硕士以上'),
    registered_residence_type: titled('本市城镇 本市农村 外地城镇 外地农村'),
    live: titled('自有住房 按揭住房 租房 和父母同住 单位宿舍'),
    travel: titled('暂未购车 已购车'),
  },
  {
    ...everywhere,
    marital_status: titled('大一 大二 大三 大四 研究生'),
    education: titled('中文 设计 计算机 园艺 医学 海洋'),
    registered_residence_type: titled('摄影社 羽毛球社 话剧社 登山社'),
    live: titled('一起自习 一起吃饭 一起运动 认真恋爱'),
    travel: titled('步行 自行车'),
  },
]

export const getProfileOptions = (city: City) => choices[datingSettings(city).university]
type ProfileOption = keyof (typeof choices)[0]

export const getOptionTitle = (city: City, of: ProfileOption, id: unknown) =>
  getProfileOptions(city)[of].find((one) => String(one.id) === String(id))?.title ?? ''
