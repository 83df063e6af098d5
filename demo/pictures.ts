/** Draws something for every picture that the app asks for; undefined when the address is no picture. */
export function picture(request: Request): Response | undefined {
  const { pathname } = new URL(request.url)
  if (!/^\/(pictures|addons)\/.*\.(svg|png|jpe?g|gif|webp)$/.test(pathname)) return undefined
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 80"><rect width="80" height="80" fill="#dfe7ea"/></svg>`
  return new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })
}
