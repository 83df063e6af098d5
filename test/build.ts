import { rmSync } from 'node:fs'
import { build, type Plugin } from 'vite'
import type { TestProject } from 'vitest/node'
import { builtFiles, runFolder } from './builtApp.ts'
import { buildCity } from './builtCity.ts'

/** Counts dynamic imports, so that tests wait for code as they wait for responses. */
const countsLoads: Plugin = {
  name: 'counts-loads',
  enforce: 'pre',
  transform: (code) => ({ code: code.replace(/\bimport\('[^']+'\)/g, 'countLoad($&)'), map: null }),
}

/** Creates the production build before the first test. In watch mode, creates it again when files change. */
export default async function setup(project: TestProject) {
  // Vitest calls this for the root project and for each browser. All browsers use the same build.
  if (!project.isRootProject()) return
  const make = () =>
    Promise.all([
      buildCity(),
      build({ logLevel: 'warn', mode: 'test', plugins: [countsLoads], build: { outDir: builtFiles } }),
    ])
  process.on('exit', () => rmSync(runFolder, { recursive: true, force: true }))
  await make()
  project.onTestsRerun(async () => void (await make()))
}
