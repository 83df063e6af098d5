import { readdirSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import { build, type Plugin } from 'vite'
import { runFolder } from './builtApp.ts'

const demo = resolve('demo')
const built = resolve(runFolder, 'city')
/** What no test file loads: other tests, and what only the server draws. */
const isAside = (file: string) => /\.test\.ts$|demo\/(server|pictures|platform\/posters)/.test(file)

/** Builds the stand-in city as one file, beside small ones that hand on what each of its own gives. */
export function buildCity() {
  const files = readdirSync(demo, { recursive: true }).map((file) => resolve(demo, String(file)))
  return build({
    configFile: false,
    logLevel: 'warn',
    build: {
      outDir: built,
      target: 'esnext',
      minify: false,
      // Errors name the file that they come from.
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

/** Each test file loads the city anew: built it comes at once, not as hundreds of files. */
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
