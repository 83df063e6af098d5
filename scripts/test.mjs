// Checks styles and types and runs the tests, side by side. Each tells its own failures; the exit code counts them all.
import { spawn } from 'node:child_process'
import { rmSync } from 'node:fs'

const run = (what, command, stdio) =>
  new Promise((done) => {
    const said = []
    const child = spawn(command, { shell: true, stdio })
    for (const stream of [child.stdout, child.stderr]) stream?.on('data', (text) => said.push(text))
    child.on('close', (code) => done({ what, failed: code !== 0, said: Buffer.concat(said).toString() }))
  })

// Packages are looked for anew: one that is found among the tests ends them all. A single test that runs at the same time
// keeps its own.
process.env.TEST_CACHE = 'node_modules/.vite/allTests'
rmSync(process.env.TEST_CACHE, { recursive: true, force: true })

const results = await Promise.all([
  run('style', 'biome ci .', 'pipe'),
  run('types', 'vue-tsc --noEmit --incremental --tsBuildInfoFile node_modules/.cache/types.json', 'pipe'),
  run(
    'types on older phones',
    'vue-tsc --noEmit -p src --incremental --tsBuildInfoFile node_modules/.cache/src.json',
    'pipe',
  ),
  run('tests', 'vitest run', 'inherit'),
])
const failed = results.filter((one) => one.failed)
for (const { what, said } of failed) console.error(`${said}\n${what}: failed`)
process.exitCode = failed.length ? 1 : 0
