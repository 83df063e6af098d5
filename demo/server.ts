import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Connect, Plugin } from 'vite'
import { copySignIns } from './account/member.ts'
import { createCity } from './areas.ts'
import type { City } from './city/city.ts'
import { getCityData } from './city/records.ts'
import { serveServiceOrdersPage } from './company/company.ts'
import { handleRequest } from './handleRequest.ts'
import { geolocationScript } from './map/geolocationScript.ts'
import { serveFilm } from './pictures/film.ts'
import { servePicture } from './pictures/pictures.ts'
import { serveMusic } from './platform/music.ts'
import { serveOperatorPage } from './platform/operator.ts'
import { servePoster } from './platform/posters.ts'
import { serveUpload } from './platform/uploads.ts'

/** Serves the stand-in city on the same origin as the app. */
export function standInCity(): Plugin {
  const city = createCity()
  // Create the data of all areas now. Data that is created after a member has deleted their account would still contain
  // that member.
  getCityData(city)
  // When the city's code changes, Vite creates this plugin again in the same process. Copy the sign-ins, so that users
  // stay signed in.
  const kept = globalThis as { city?: City }
  if (kept.city) copySignIns(kept.city, city)
  kept.city = city
  const middleware: Connect.NextHandleFunction = async (incoming, outgoing, next) => {
    try {
      const request = await toRequest(incoming)
      const response =
        (await handleRequest(city, request)) ??
        serveOperatorPage(city, request) ??
        serveServiceOrdersPage(request) ??
        serveUpload(city, request) ??
        serveMusic(request) ??
        (await serveFilm(request)) ??
        (await servePoster(city, request)) ??
        (await servePicture(request))
      if (response) await send(response, incoming, outgoing)
      else next()
    } catch (error) {
      // The browser has cancelled the request, for example an upload.
      if ((error as NodeJS.ErrnoException).code !== 'ECONNRESET') next(error)
    }
  }
  return {
    name: 'stand-in-city',
    configureServer: (server) => void server.middlewares.use(middleware),
    configurePreviewServer({ middlewares, config: { build } }) {
      middlewares.use(middleware)
      middlewares.use(async (incoming, outgoing, next) => {
        if (!/^\/(index\.html)?(\?|$)/.test(incoming.url ?? '')) return next()
        const page = withCity(await readFile(`${build.outDir}/index.html`, 'utf8'))
        await send(new Response(page, { headers: { 'content-type': 'text/html' } }), incoming, outgoing)
      })
    },
    // Don't add `geolocationScript` to a build: the build may be for phones.
    transformIndexHtml: (page, { server }) => (server ? withCity(page) : page),
  }
}

const withCity = (page: string) => page.replace('</head>', `${geolocationScript}</head>`)

async function toRequest(incoming: IncomingMessage) {
  const url = `http://${incoming.headers.host}${incoming.url}`
  const chunks: Buffer[] = []
  let size = 0
  if (incoming.method === 'POST') {
    for await (const chunk of incoming) {
      size += chunk.length
      if (size > 60 * 2 ** 20) throw new Error('the request is too large')
      chunks.push(chunk)
    }
  }
  const headers = { 'content-type': incoming.headers['content-type'] ?? '' }
  return new Request(url, { method: incoming.method, headers, body: chunks.length ? Buffer.concat(chunks) : undefined })
}

const compressed = promisify(gzip)

/** Compresses text, like a production server. */
async function send(response: Response, { headers }: IncomingMessage, outgoing: ServerResponse) {
  let body = Buffer.from(await response.arrayBuffer())
  if (
    /text|json|svg/.test(response.headers.get('content-type') ?? '') &&
    /gzip/.test(`${headers['accept-encoding']}`)
  ) {
    body = await compressed(body)
    response.headers.set('content-encoding', 'gzip')
  }
  outgoing.writeHead(response.status, Object.fromEntries(response.headers))
  outgoing.end(body)
}
