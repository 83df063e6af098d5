import { getSeason } from '../city/calendar.ts'

/**
 * Draws every picture that the app or the city's records name. An address tells what it shows:
 *
 *   /pictures/goods/steaming-bowl_shrimp.png   things on a table; "…-2.png" shows them from another side
 *   /pictures/stores/books_notebook.png        a shop front; /pictures/logos/books.png is its sign
 *   /pictures/homes/living-20201.png           a home, its building or its ground plan
 *   /pictures/people/woman-cook-light.png      a portrait
 *   /pictures/scenes/lake.png?season=autumn    a view of the city, in today's season unless told
 *   /pictures/offers/hot-beverage.png?text=…   a card that advertises something
 *   /pictures/code.svg?text=pages/…            a code to scan
 *   /pictures/icons/merchant/close.png         an icon, like everything below /addons/
 *
 * An address that says nothing is answered 404, with a neutral drawing, so that no screen shows a broken picture.
 */
export async function servePicture(request: Request): Promise<Response | undefined> {
  const { pathname, searchParams } = new URL(request.url)
  if (!/^\/(pictures|addons)\/.*\.(svg|png|jpe?g|gif|webp)$/.test(pathname)) return undefined
  const detail = searchParams.get('text') ?? searchParams.get('season') ?? getSeason(Date.now())
  try {
    return image(await draw(pathname.replace(/\.\w+$/, ''), detail))
  } catch {
    return image(await draw('/pictures/icons/photo', ''), 404)
  }
}

const image = (svg: string, status = 200) => {
  const caching = status === 200 ? 'max-age=3600' : 'no-store'
  return new Response(svg, { status, headers: { 'content-type': 'image/svg+xml', 'cache-control': caching } })
}

async function draw(name: string, detail: string): Promise<string> {
  const [, family, thing] = name.match(/^\/pictures\/(\w+)(?:\/(.+))?$/) ?? []
  if (family === 'code') return (await import('./codes.ts')).drawQrCode(detail)
  if (family === 'scenes') return (await import('./scenes.ts')).drawScene(thing, detail)
  if (family === 'homes') return (await import('./homes.ts')).drawHome(thing)
  const { drawIcon } = await import('./icons.ts')
  const { goods, logos, offers, people, stores } = await import('./things.ts')
  const families: Record<string, (name: string, text: string) => string> = { goods, logos, offers, people, stores }
  if (families[family]) return families[family](thing, detail)
  // "/addons/…/resource/image/" and "/pictures/icons/" hold the same icons; "/pictures/menu/" those of the menus.
  const drawing = drawIcon(name.replace(/^.*\/(image|icons|wxapp|pictures)\//, ''))
  if (!drawing) throw new Error(`no picture "${name}"`)
  return drawing
}
