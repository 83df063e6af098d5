import type { PageEntry } from '../src/platform/pageStack'

/** Pages without content, for tests of navigation. */
export const createEmptyPages = (...paths: string[]): PageEntry[] =>
  paths.map((path) => ({ path, component: async () => ({ default: {} }) }))
