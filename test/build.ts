import { rmSync } from 'node:fs'
import { build, type Plugin } from 'vite'
import type { TestProject } from 'vitest/node'
import { builtFiles, runFolder } from './builtApp.ts'
import { buildCity } from './builtCity.ts'

/** A test waits for code that a page still loads as it does for answers. */
const countsLoads: Plugin = {
  name: 'counts-loads',
  enforce: 'pre',
  transform: (code) => ({ code: code.replace(/\bimport\('[^']+'\)/g, 'countLoad($&)'), map: null }),
}

/** Tests drive the production build: made before the first one, and again whenever watched files change. */
export default async function setup(project: TestProject) {
  // Each browser is a project of its own beside the root, and all use the same build.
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
