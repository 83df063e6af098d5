// Runs before all other scripts, and checks the version of Node.js. It must run in old versions, so it uses no new
// syntax.
const [major, minor] = process.versions.node.split('.').map(Number)

if (major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19)) import('./install.mjs')
else {
  console.error(`Quelmio needs Node.js 20.19, 22.12 or newer. This is ${process.versions.node}: see https://nodejs.org`)
  process.exitCode = 1
}
