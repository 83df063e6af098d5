import type { City } from '../city/city.ts'

/** Serves the operator's own web page, outside the app. It shows the terms that the sign-in page links to. */
export function serveOperatorPage(city: City, request: Request): Response | undefined {
  if (!new URL(request.url).pathname.endsWith('/operator.html')) return undefined
  const { describe, privacy } = city.registration
  const html = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${city.platformInfor.name}</title><body style="max-width:40em;margin:2em auto;padding:0 1em;font:16px/1.7 system-ui;color:#1f2329">
<h1>服务协议</h1>${describe}<h1>隐私协议</h1>${privacy}`
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}
