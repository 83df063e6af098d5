import { readFile } from 'node:fs/promises'

/** The one film of the city, six seconds long: "/pictures/film.webm". Players ask for parts of it, to jump about in it. */
export async function serveFilm(request: Request): Promise<Response | undefined> {
  if (new URL(request.url).pathname !== '/pictures/film.webm') return undefined
  const whole = await readFile(new URL('film.webm', import.meta.url))
  return new Response(whole, { headers: { 'content-type': 'video/webm' } })
}
