/*
 * Makes shareable posters in two steps. `Poster` checks that there is something to show and
 * answers with an address that contains type, id, background and inviter. `servePoster` later
 * reads these back from the address and draws the SVG, so no poster is stored. The same route
 * draws the bare backgrounds: their names lead to no page, which leaves the scene without a card.
 */
import { type Action, Refusal } from '../city/actions.ts'
import type { ShareCard } from '../city/area.ts'
import type { City } from '../city/city.ts'
import { escapeHtml } from '../city/escapeHtml.ts'
import { drawQrCode } from '../pictures/codes.ts'
import { servePicture } from '../pictures/pictures.ts'
import { findShareCard } from './sharing.ts'

/** Pages that the QR codes open, by type of poster. The id is appended. */
const pages: Record<string, string> = {
  3: 'pages/subPages/goods/index?type=1&id=',
  4: 'pages/subPages/goods/index?type=2&id=',
  5: 'pages/subPages/goods/index?type=5&id=',
  6: 'pages/subPages/goods/index?type=3&id=',
  7: 'pages/subPages/goods/index?type=7&id=',
  8: 'pages/mainPages/store/index?sid=',
  10: 'pages/subPages/dealer/index/index?id=',
  11: 'pages/subPages/businesscard/carddetail/carddetail?cardid=',
  12: 'pages/subPages2/phoneBook/logistics/logistics?id=',
  13: 'pages/subPages2/drawGame/drawGame?id=',
  14: 'pages/subPages2/coursegoods/coursegoods?id=',
  15: 'pages/mainPages/index/diypage?type=16&dating_head_id=',
  16: 'pages/subPages2/homemaking/homemakingDetails/homemakingDetails?id=',
}

/** Types below 8 that `pages` doesn't list are also goods. */
const subjectOf = (city: City, type: string, id: string) => {
  // `hasOwn` keeps inherited names such as 'constructor' from counting as types. Type 1 falls back
  // to the goods page, type 9 to no page.
  const page = Object.hasOwn(pages, type) ? pages[type] : Number(type) < 8 ? pages[3] : ''
  // Share cards are found by the bare path, so the query is cut off: type 8 looks up
  // 'pages/mainPages/store/index'.
  return findShareCard(city, page.split('?')[0], id)
}

/** Colours of sky, middle and ground for each background: sunset, lake, tea hills, night market. */
const looks = [
  ['#ffb27a', '#e0503d', '#b93a3a'],
  ['#8ad8d0', '#2b8fa3', '#17607a'],
  ['#cfe39a', '#5fa36a', '#2f7552'],
  ['#7d76c9', '#34336e', '#1d1e47'],
]
const backgrounds = looks.map((_, look) => `/pictures/posters/background-${look}.svg`)

export const Poster: Action = ({ city, fields, member }) => {
  const { type, id, bg_img } = fields
  if (!subjectOf(city, type, id)) throw new Refusal('没有可以生成海报的内容')
  // An unknown background gives -1 from `indexOf`, which becomes 0, the first look.
  const look = Math.max(backgrounds.indexOf(bg_img), 0)
  const inviter = member ? `?head_id=${member.mid}` : ''
  return {
    url: `/pictures/posters/${type}-${encodeURIComponent(id)}-${look}.svg${inviter}`,
    // Business cards have a single design.
    bg_list: type === '11' ? [] : backgrounds,
  }
}

/** Draws a poster or a background. Returns undefined for other addresses. */
export async function servePoster(city: City, request: Request): Promise<Response | undefined> {
  const url = new URL(request.url)
  const [, name] = url.pathname.match(/^\/pictures\/posters\/(.+)\.svg$/) ?? []
  if (!name) return undefined
  // '3-12-1' means type 3, id 12 and look 1. 'background-2' has two parts, so its second part
  // serves as the look too.
  const [type, id, look = id] = name.split('-').map(decodeURIComponent)
  const subject = subjectOf(city, type, id)
  // Without `head_id`, `get` returns null, which equals no member's number, so there is no
  // inviter.
  const inviter = city.members.find((one) => String(one.mid) === url.searchParams.get('head_id'))
  const content = subject ? await card(subject, pages[type] + id, inviter, city) : ''
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1180" viewBox="0 0 750 1180"
    font-family="PingFang SC, Noto Sans SC, Noto Sans CJK SC, sans-serif">${scene(looks[Number(look)] ?? looks[0])}${content}</svg>`
  return new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })
}

/**
 * SVG paints later shapes over earlier ones, so the order runs from the sky to the nearest hill.
 */
const scene = ([sky, middle, ground]: string[]) => `
  <linearGradient id="sky" x2="0" y2="1"><stop stop-color="${sky}"/><stop offset="1" stop-color="${middle}"/></linearGradient>
  <rect width="750" height="1180" fill="url(#sky)"/>
  <circle cx="600" cy="170" r="120" fill="#fff" opacity=".22"/>
  <path d="M0 820Q150 700 330 800T750 720V1180H0Z" fill="${middle}" opacity=".7"/>
  <path d="M0 960Q220 830 430 940T750 890V1180H0Z" fill="${ground}" opacity=".75"/>
  <path d="M0 1080Q180 1010 400 1070T750 1040V1180H0Z" fill="${ground}"/>`

async function card(subject: ShareCard, page: string, inviter: City['members'][number] | undefined, city: City) {
  // `Request` needs an absolute URL, hence the made-up host; `servePicture` is called directly.
  // The drawing is embedded as a data URI below, since an SVG shown as an image loads no outside
  // files.
  const drawn = await (await servePicture(new Request(new URL(subject.img, 'http://city'))))?.text()
  // Makes the drawing fill its frame by cropping, unless its tag sets `preserveAspectRatio`
  // itself. No drawing gives an empty picture.
  const filling = drawn?.replace(/<svg(?![^>]*preserveAspectRatio)/, '<svg preserveAspectRatio="xMidYMid slice"') ?? ''
  const photo = `data:image/svg+xml,${encodeURIComponent(filling)}`
  const price = subject.price
    ? `<text x="80" y="888" fill="#cc3522" font-size="56" font-weight="700"><tspan font-size="32">¥</tspan>${subject.price}</text>`
    : ''
  // Texts are shortened before they are escaped, so that `cut` can't split an escaped character.
  // The dividing line moves up from 920 to 850 when there is no price.
  return `
    <text x="50" y="92" fill="#fff" font-size="40" font-weight="700">${escapeHtml(city.platformInfor.name)}</text>
    <text x="50" y="132" fill="#fff" font-size="24" opacity=".85">一座城，一个应用</text>
    <rect x="50" y="170" width="650" height="940" rx="28" fill="#fff"/>
    <clipPath id="frame"><rect x="74" y="194" width="602" height="480" rx="16"/></clipPath>
    <image href="${photo}" x="74" y="194" width="602" height="480" preserveAspectRatio="xMidYMid slice" clip-path="url(#frame)"/>
    <text x="80" y="742" fill="#1f2329" font-size="${subject.title.length > 14 ? 34 : 40}" font-weight="600">${escapeHtml(cut(subject.title, 17))}</text>
    <text x="80" y="794" fill="#8a9099" font-size="26">${escapeHtml(cut(subject.desc, 22))}</text>${price}
    <path d="M80 ${subject.price ? 920 : 850}H460" stroke="#eceef1" stroke-width="2"/>
    <text x="80" y="1000" fill="#1f2329" font-size="28">${escapeHtml(inviter ? `${inviter.nickname} 推荐给你` : '好东西，分享给你')}</text>
    <text x="80" y="1044" fill="#8a9099" font-size="24">长按识别二维码查看</text>
    ${drawQrCode(inviter ? `${page}&head_id=${inviter.mid}` : page, 'x="480" y="870" width="200" height="200"')}`
}

/**
 * `most` includes the ellipsis: of 18 characters, `cut(text, 17)` keeps 16 and adds the ellipsis.
 */
const cut = (text: string, most: number) => (text.length > most ? `${text.slice(0, most - 1)}…` : text)
