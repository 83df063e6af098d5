import { readFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

/** Each test run has its own folder, so several can run at the same time. */
export const runFolder = `.cache/test-${process.pid}`
export const builtFiles = `${runFolder}/app`

const types: Record<string, string> = { html: 'text/html', js: 'text/javascript', css: 'text/css' }

/** Serves the production build under /app/, for the frames that tests open. `beforeApp` runs before the app starts. */
export const builtApp: Plugin = {
  name: 'built-app',
  configureServer(server) {
    server.middlewares.use('/app/', async (request, response, next) => {
      const file = (request.url ?? '').split('?')[0].slice(1)
      const content = await readFile(`${builtFiles}/${file}`).catch(() => undefined)
      if (!content) return next()
      const type = types[file.split('.').pop() ?? ''] ?? 'application/octet-stream'
      response.writeHead(200, {
        'content-type': type,
        'cache-control': type === types.html ? 'no-store' : 'max-age=3600',
      })
      response.end(
        type === types.html
          ? content.toString().replace('<head>', '<head><script>parent.beforeApp(window)</script>')
          : content,
      )
    })
  },
}
