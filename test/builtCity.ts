import { readdirSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import { build, type Plugin } from 'vite'
import { runFolder } from './builtApp.ts'

const demo = resolve('demo')
const built = resolve(runFolder, 'city')
/** Files that tests don't import: other tests, and code that only the server needs. */
const isAside = (file: string) => /\.test\.ts$|demo\/(server|pictures|platform\/posters)/.test(file)

/** Builds the stand-in city as one large file. Each module becomes a small file that re-exports its part. */
export function buildCity() {
  const files = readdirSync(demo, { recursive: true }).map((file) => resolve(demo, String(file)))
  return build({
    configFile: false,
    logLevel: 'warn',
    build: {
      outDir: built,
      target: 'esnext',
      minify: false,
      // Source maps, so that errors show the original file.
      sourcemap: true,
      modulePreload: false,
      rolldownOptions: {
        input: files.filter((file) => file.endsWith('.ts') && !isAside(file)),
        preserveEntrySignatures: 'strict',
        output: {
          entryFileNames: ({ facadeModuleId }) => relative(demo, facadeModuleId!).replace(/\.ts$/, '.js'),
          codeSplitting: { groups: [{ name: 'city', test: (id: string) => id.startsWith(demo) }] },
        },
      },
    },
  })
}

/** Every test file loads the city again. One built file loads faster than hundreds of modules. */
export const builtCity: Plugin = {
  name: 'built-city',
  enforce: 'pre',
  async resolveId(source, importer, options) {
    if (!importer || (importer.startsWith(demo) && !isAside(importer))) return
    const found = await this.resolve(source, importer, { ...options, skipSelf: true })
    if (found?.id.startsWith(demo) && found.id.endsWith('.ts') && !isAside(found.id)) {
      return found.id.replace(demo, built).replace(/\.ts$/, '.js')
    }
  },
}
