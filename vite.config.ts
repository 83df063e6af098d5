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

/** Everything but the app's own files goes to a real server, sign-in included: then only this machine is answered. */
const proxy: Record<string, ProxyOptions> | undefined = PLATFORM
  ? { '^/(?!$|\\?|index\\.html|assets/|src/|node_modules/|@)': { target: PLATFORM, changeOrigin: true } }
  : undefined

/** Ends each line that the app writes to the console with its place in the source. */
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

/** One file has what the app starts with, one what its home page begins with, one what a good part of all pages share. */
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
    // All components are written by `setup`, those of the libraries, too.
    vue({ features: { optionsAPI: false } }),
    ...(PLATFORM ? [] : [standInCity()]),
    ...(process.env.VITEST ? [builtApp, builtCity] : []),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  base: './',
  // Set by scripts/test.mjs.
  cacheDir: process.env.TEST_CACHE,
  // The settings in .env.local are for phones: scripts/buildPhoneApp.mjs reads them.
  envDir: false,
  css: { postcss: { plugins: [containerUnitFallback] } },
  // Found before the first request, so that none arrives in the middle of a test.
  optimizeDeps: { entries: ['{src,demo,test}/**/*.{ts,vue}'] },
  build: {
    // Phones of 2021. Scripts take them by the year of their language, which keeps them smaller.
    target: 'es2021',
    cssTarget: ['chrome88', 'safari15'],
    assetsInlineLimit: 0,
    rolldownOptions: {
      // The app begins with a list of all its files: their names would make it 5 kB longer.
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
    // Builds for phones and for tests are no change of the app.
    watch: { ignored: ['android', 'ios', '.cache'].map((folder) => resolve(folder)) },
  },
  preview: { port: Number(PORT) || 4173, proxy, host: !PLATFORM },
  test: {
    globalSetup: 'test/build.ts',
    // A busy machine takes its time; what never ends is found all the same.
    testTimeout: 300_000,
    expect: { poll: { timeout: 30_000 } },
    silent: 'passed-only',
    setupFiles: ['test/emptyStorage.ts', 'test/setClock.ts'],
    // What a test replaces comes back after it.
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
        // Far from the city: all times are read by its clock, not by that of a phone.
        contextOptions: { reducedMotion: 'reduce', timezoneId: 'Pacific/Marquesas' },
      }),
      instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
    },
  },
})
