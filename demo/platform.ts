import { type Module, Refusal } from './city.ts'
import * as filters from './filters.ts'
import menus from './menus.ts'
import { phone } from './phone.ts'

export default {
  ...filters.platform,
  ...menus,
  ...phone,
  GetPlatformInfor: ({ city }) => city.platformInfor,
  TransformationLink: () => [],
  CustomerService: ({ city }) => city.customerService,
  GetimgPrefix: () => ({ imgPrefix: '/pictures/icons/' }),
  CityInfo: () => [],
  TextSubstitution: ({ city }) => city.words,
  Shareinfo: ({ city }) => ({ title: city.platformInfor.name, desc: '一座城，一个应用', img: city.platformInfor.logo }),
  GetAid: ({ city }) => ({ ...city.agents[0], status: 0 }),
  Aidtip: () => ({ status: 0 }),

  noticeDetail({ city, fields }) {
    const notice = city.notices.find((one) => one.id === fields.id)
    if (!notice) throw new Refusal('公告不存在或已删除')
    return notice
  },
} satisfies Module
