import type { PageEntry } from '../src/platform/pageStack'

/** Pages with nothing on them, for what only moves between addresses. */
export const createEmptyPages = (...paths: string[]): PageEntry[] =>
  paths.map((path) => ({ path, component: async () => ({ default: {} }) }))
