// Runs the style check, the type checks and the tests in parallel. The exit code is 1 if any of them fails.
import { spawn } from 'node:child_process'
import { rmSync } from 'node:fs'

const run = (what, command, stdio) =>
  new Promise((done) => {
    const said = []
    const child = spawn(command, { shell: true, stdio })
    for (const stream of [child.stdout, child.stderr]) stream?.on('data', (text) => said.push(text))
    child.on('close', (code) => done({ what, failed: code !== 0, said: Buffer.concat(said).toString() }))
  })

// Clear the cache of pre-bundled packages, because all tests fail if Vite finds a new package while they run. The
// separate folder protects the cache of other test runs.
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
