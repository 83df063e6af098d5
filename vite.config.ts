import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import type { Plugin, ProxyOptions } from 'vite'
import { defineConfig } from 'vitest/config'
import { standInCity } from './demo/server.ts'
import { findBrowser } from './scripts/browser.mjs'
import { containerUnitFallback } from './scripts/containerUnitFallback.mjs'
import { builtApp } from './test/builtApp.ts'
import { builtCity } from './test/builtCity.ts'

const { PLATFORM, PORT } = process.env
if (PLATFORM && !/^https?:\/\//.test(PLATFORM)) {
  console.error(`PLATFORM needs https:// or http:// before its host: it is "${PLATFORM}".`)
  process.exit(1)
}

/**
 * With PLATFORM, a real server answers all requests except those for the app's own files. Requests include sign-ins, so
 * the preview is then available on this machine only.
 */
const proxy: Record<string, ProxyOptions> | undefined = PLATFORM
  ? { '^/(?!$|\\?|index\\.html|assets/|src/|node_modules/|@)': { target: PLATFORM, changeOrigin: true } }
  : undefined

/** Adds the source file and line to each log message. */
const placesInLogs: Plugin = {
  name: 'places-in-logs',
  enforce: 'pre',
  transform(code, id) {
    const [, file] = id.match(/\/src\/([^?]+)\.(?:ts|vue)$/) ?? []
    if (!file || !code.includes("/log'")) return
    const lines = code.split('\n').map((line, at) => line.replace(/(?<![\w.])log\(/g, `log.at('${file}:${at + 1}')(`))
    return { code: lines.join('\n'), map: null }
  },
}

/** Code that is bundled together: for the start of the app, for the home page, and for many pages. */
const groups = [
  { name: 'app', tags: ['$initial' as const], priority: 2 },
  {
    name: 'home',
    test: /home\/(Home|sections\/(Area|Banner|GoodsCards|IconMenu|Notice|PictureM|SearchW|Title))/,
    priority: 1,
  },
  { name: 'common', minShareCount: 60 },
]

export default defineConfig({
  plugins: [
    placesInLogs,
    // All components use the Composition API, including those of libraries.
    vue({ features: { optionsAPI: false } }),
    ...(PLATFORM ? [] : [standInCity()]),
    ...(process.env.VITEST ? [builtApp, builtCity] : []),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  base: './',
  // Set by scripts/test.mjs.
  cacheDir: process.env.TEST_CACHE,
  // .env.local is only for phone builds. scripts/buildPhoneApp.mjs reads it.
  envDir: false,
  css: { postcss: { plugins: [containerUnitFallback] } },
  // Finds all packages at the start. Vite would reload the page if it found one during a test.
  optimizeDeps: { entries: ['{src,demo,test}/**/*.{ts,vue}'] },
  build: {
    // Supports phones of 2021. For scripts, a language version results in smaller files than browser versions.
    target: 'es2021',
    cssTarget: ['chrome88', 'safari15'],
    assetsInlineLimit: 0,
    rolldownOptions: {
      // The app starts with a list of all its files. Short file names save 5 kB.
      output: {
        codeSplitting: { groups },
        chunkFileNames: 'assets/[hash:7].js',
        assetFileNames: 'assets/[hash:7][extname]',
      },
    },
  },
  server: {
    port: Number(PORT) || 5173,
    proxy,
    // Builds for phones and for tests must not reload the app.
    watch: { ignored: ['android', 'ios', '.cache'].map((folder) => resolve(folder)) },
  },
  preview: { port: Number(PORT) || 4173, proxy, host: !PLATFORM },
  test: {
    globalSetup: 'test/build.ts',
    // High timeouts for busy machines.
    testTimeout: 300_000,
    expect: { poll: { timeout: 30_000 } },
    silent: 'passed-only',
    setupFiles: ['test/emptyStorage.ts', 'test/setClock.ts'],
    unstubGlobals: true,
    restoreMocks: true,
    include: ['{src,demo,test}/**/*.test.ts'],
    browser: {
      enabled: true,
      headless: true,
      connectTimeout: 300_000,
      screenshotFailures: false,
      provider: playwright({
        launchOptions: { executablePath: findBrowser() },
        // A time zone far from the city reveals code that uses the phone's time zone by mistake.
        contextOptions: { reducedMotion: 'reduce', timezoneId: 'Pacific/Marquesas' },
      }),
      instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
    },
  },
})
