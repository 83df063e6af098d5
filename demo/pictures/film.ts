import { readFile } from 'node:fs/promises'

/** Serves the only video of the city, which is six seconds long. */
export async function serveFilm(request: Request): Promise<Response | undefined> {
  if (new URL(request.url).pathname !== '/pictures/film.webm') return undefined
  const whole = await readFile(new URL('film.webm', import.meta.url))
  return new Response(whole, { headers: { 'content-type': 'video/webm' } })
}
