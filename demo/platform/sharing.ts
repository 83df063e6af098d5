import { type Action, Refusal } from '../city/actions.ts'
import type { ShareCard } from '../city/area.ts'
import type { City } from '../city/city.ts'
import { findOperatorSetup } from '../city/operatorSetup.ts'

/** What a page is about, if its area says so. */
export const findShareCard = (city: City, path: string, id: string) =>
  findOperatorSetup(city, 'shareCards', path)?.(city, id)

/** The share texts of a page or of one of the platform's own shareCards; without either, those of the platform. */
export const Shareinfo: Action = ({ city, fields: { pageinfo = '', type, id = '' } }) => {
  const { name } = city.platformInfor
  const platform = {
    title: `${name}，一座城，一个应用`,
    desc: '吃饭、买菜、找房、会友，都在这里',
    img: '/pictures/scenes/lake.png',
  }
  const [path, query] = pageinfo.split('?')
  const { goods_id, sid, headline_id, bargin_id, cardid, ...rest } = Object.fromEntries(new URLSearchParams(query))
  let subject: ShareCard | undefined
  try {
    if (type === '9') subject = findShareCard(city, 'pages/mainPages/headline/headlineDetail', id)
    else if (type === '11') subject = { ...platform, title: `和我一起推广${name}`, desc: '分享好东西，还有佣金' }
    else subject = findShareCard(city, path, goods_id ?? sid ?? headline_id ?? bargin_id ?? cardid ?? rest.id)
  } catch (error) {
    // What was shared is gone: the link still says where it leads.
    if (!(error instanceof Refusal)) throw error
  }
  return { ...(subject ?? platform), mpurl: pageinfo || 'pages/mainPages/index/index', cleanheadid: 0 }
}
