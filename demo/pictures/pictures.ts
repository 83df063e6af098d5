import { getSeason } from '../city/calendar.ts'

/**
 * Draws all pictures of the app and the stand-in city. The address describes the content:
 *
 *   /pictures/goods/steaming-bowl_shrimp.png   objects on a table; "…-2.png" shows them from another side
 *   /pictures/stores/books_notebook.png        the front of a store; /pictures/logos/books.png is its sign
 *   /pictures/homes/living-20201.png           a room, a building or a floor plan
 *   /pictures/people/woman-cook-light.png      a portrait
 *   /pictures/scenes/lake.png?season=autumn    a view of the city, by default in the current season
 *   /pictures/offers/hot-beverage.png?text=…   an advertisement
 *   /pictures/code.svg?text=pages/…            a QR code
 *   /pictures/icons/merchant/close.png         an icon; addresses that start with /addons/ are icons too
 *
 * An unknown address returns status 404 with a neutral picture, so no page shows a broken image.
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
  const { goods, drawLogo, drawOffer, drawPortrait, drawStore } = await import('./things.ts')
  const families: Record<string, (name: string, text: string) => string> = {
    goods,
    logos: drawLogo,
    offers: drawOffer,
    people: drawPortrait,
    stores: drawStore,
  }
  if (families[family]) return families[family](thing, detail)
  // "/addons/…/resource/image/" and "/pictures/icons/" contain the same icons. "/pictures/menu/" contains the menu
  // icons.
  const drawing = drawIcon(name.replace(/^.*\/(image|icons|wxapp|pictures)\//, ''))
  if (!drawing) throw new Error(`no picture "${name}"`)
  return drawing
}
