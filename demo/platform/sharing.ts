import { type Action, Refusal } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { articleOf } from '../info/articles.ts'
import { postOf } from '../posts/posts.ts'

interface Shared {
  title: string
  desc: string
  img: string
}

const article = (city: City, id: string): Shared => {
  const { title, summary, picture } = articleOf(city, id)
  return { title, desc: summary, img: picture }
}

/** What a link to a page says about its subject. */
const subjects: Record<string, (city: City, id: string) => Shared> = {
  'pages/mainPages/headline/headlineDetail': article,
  'pages/subPages/goods/index': (city, id) => {
    const { name, about, picture } = city.goods(id)
    return { title: name, desc: about, img: picture }
  },
  'pages/mainPages/store/index': (city, id) => {
    const { name, address, logo } = city.store(id)
    return { title: name, desc: address, img: logo }
  },
  'pages/subPages/postDetails/postDetails': (city, id) => {
    const { content, pictures } = postOf(city, id)
    return { title: content.slice(0, 24), desc: content, img: pictures[0] ?? '/pictures/scenes/street.png' }
  },
}

/** The share texts of a page or of one of the platform's own subjects; without either, those of the platform. */
export const Shareinfo: Action = ({ city, fields: { pageinfo = '', type, id = '' } }) => {
  const { name } = city.platformInfor
  const platform = {
    title: `${name}，一座城，一个应用`,
    desc: '吃饭、买菜、找房、会友，都在这里',
    img: '/pictures/scenes/lake.png',
  }
  const [path, query] = pageinfo.split('?')
  const { goods_id, sid, headline_id, ...rest } = Object.fromEntries(new URLSearchParams(query))
  let subject: Shared | undefined
  try {
    if (type === '9') subject = article(city, id)
    else if (type === '11') subject = { ...platform, title: `和我一起推广${name}`, desc: '分享好东西，还有佣金' }
    else subject = subjects[path]?.(city, goods_id ?? sid ?? headline_id ?? rest.id)
  } catch (error) {
    // What was shared is gone: the link still says where it leads.
    if (!(error instanceof Refusal)) throw error
  }
  return { ...(subject ?? platform), mpurl: pageinfo || 'pages/mainPages/index/index', cleanheadid: 0 }
}
