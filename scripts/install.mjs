// Installs missing packages before the app or its tests start. The argument "browser" also installs a browser.
import { execSync } from 'node:child_process'
import { existsSync, lstatSync, statSync } from 'node:fs'
import { findBrowser } from './browser.mjs'

const run = (command) => execSync(command, { stdio: 'inherit' })

const installed = 'node_modules/.package-lock.json'
const isOld = () => !existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs
// A linked node_modules belongs to another copy of the project. Installing would empty it there.
const isLinked = lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink()
if (!isLinked && isOld()) {
  console.log('Installing packages: one to two minutes.')
  run('npm ci --no-audit --no-fund --loglevel=error')
}

if (process.argv.includes('browser') && !findBrowser()) {
  const debian = existsSync('/usr/bin/apt-get') && process.getuid?.() === 0
  try {
    if (!debian) throw new Error('no Debian packages for this user')
    run('apt-get update -qq')
    run('apt-get install -y -qq chromium-headless-shell || apt-get install -y -qq chromium')
  } catch {
    run('npx playwright install chromium')
  }
}
