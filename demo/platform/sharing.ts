import { type Action, Refusal } from '../city/actions.ts'
import type { ShareCard } from '../city/area.ts'
import type { City } from '../city/city.ts'
import { findOperatorSetup } from '../city/operatorSetup.ts'

/** Returns title, text and picture for sharing a page, if its area defines them. */
export const findShareCard = (city: City, path: string, id: string) =>
  findOperatorSetup(city, 'shareCards', path)?.(city, id)

/** Returns the share texts of a page, or the platform's texts if the page has none. */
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
    // The shared item no longer exists: use the platform's texts.
    if (!(error instanceof Refusal)) throw error
  }
  return { ...(subject ?? platform), mpurl: pageinfo || 'pages/mainPages/index/index', cleanheadid: 0 }
}
