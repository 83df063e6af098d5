import { existsSync } from 'node:fs'

// The headless shell runs the tests faster than the full browser.
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/**
 * Returns the path of the browser for tests: CHROMIUM, or a browser that is installed. Returns undefined to use
 * Playwright's own.
 */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(':')
  return folders.flatMap((folder) => names.map((name) => `${folder}/${name}`)).find((file) => existsSync(file))
}
