import { type Ask, type Module, signedIn } from './city.ts'
import designed from './designed.ts'
import * as filters from './filters.ts'
import menus from './menus.ts'
import { phone } from './phone.ts'
import { Poster } from './posters.ts'
import { Shareinfo } from './sharing.ts'
import { uploadFiles } from './uploads.ts'
import { agentAt } from './world/agents.ts'
import { placeOf } from './world/places.ts'

export default {
  ...filters.platform,
  ...menus,
  ...designed,
  ...phone,
  GetPlatformInfor: ({ city }) => city.platformInfor,
  CustomerService: ({ city }) => city.customerService,
  GetimgPrefix: () => ({ imgPrefix: '/pictures/icons/' }),
  TextSubstitution: ({ city }) => city.words,
  CityInfo: async () => (await import('./world/regions.ts')).regionTree(),

  /** The pages that links from outside name by a short word. */
  TransformationLink: () => [
    { name: 'home', link: 'pages/mainPages/index/index' },
    { name: 'store', link: 'pages/mainPages/store/index' },
    { name: 'goods', link: 'pages/subPages/goods/index' },
    { name: 'post', link: 'pages/subPages/postDetails/postDetails' },
    { name: 'headline', link: 'pages/mainPages/headline/headlineDetail' },
    { name: 'member', link: 'pages/mainPages/userCenter/userCenter' },
  ],

  GetAid,

  /** Is the device in another city than the one shown? Only cities that are open are worth a question. */
  Aidtip({ city, fields }) {
    const place = placeOf(fields)
    const here = place && agentAt(city.agents, place)
    if (!here || here.status || here.aid === fields.aid) return { status: 0 }
    return { status: 1, memberCityName: here.name, memberCityAid: here.aid, memberCityAreaid: here.areaid }
  },

  Shareinfo,
  Poster,
  uploadFiles,

  TempId: ({ fields }) => [
    { temp_id: `order-${fields.temp_type || 'all'}`, title: '订单进度提醒' },
    { temp_id: `sale-${fields.temp_type || 'all'}`, title: '活动开始提醒' },
  ],
  SetFromId(ask) {
    signedIn(ask).messages = ask.fields.form_id?.split(',').filter(Boolean) ?? []
  },

  noticeDetail: ({ city, fields }) => city.notice(fields.id),
} satisfies Module

/** Who runs the city that a request names by area, by name, or by a place in it? */
async function GetAid({ city, fields }: Ask) {
  const { agents } = city
  const { areaid = '', cityname = '', aid } = fields
  const named = areaid
    ? agents.find((one) => one.areaid.slice(0, 4) === areaid.slice(0, 4))
    : agents.find((one) => cityname && one.areaname.startsWith(cityname.replace(/市$/, '')))
  if (named) return named

  if (areaid || cityname) {
    const { regionTree } = await import('./world/regions.ts')
    const provinces = regionTree()
    const isNamed = (one: { id: string; name: string }) => (areaid ? one.id === areaid : one.name === cityname)
    const place = provinces.flatMap((one) => one.area).find((one) => isNamed(one) || one.dist.some(isNamed))
    // A province, or a place that nobody knows: the user has to say which city.
    const { name, id } = place ?? { name: cityname, id: areaid }
    const { phone } = city.platformInfor
    return { aid: '', areaid: id, areaname: name, lat: '', lng: '', name, phone, status: place ? 1 : 3 }
  }

  // The city that the user looks at stays, wherever the device is: a link may lead there, and a switch is offered.
  const current = agents.find((one) => one.aid === aid && one.status === 0)
  const place = placeOf(fields)
  return current ?? (place && agentAt(agents, place)) ?? agents[0]
}
