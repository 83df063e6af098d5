/*
 * Turns paths into page entries whose components load as empty objects.
 */
import type { PageEntry } from '../src/platform/pageStack'

export const createEmptyPages = (...paths: string[]): PageEntry[] =>
  paths.map((path) => ({ path, component: async () => ({ default: {} }) }))
