/*
 * Answers `headlineSelectInfo` with the 文章头条 entry of `filters`.
 */
import type { Module } from './city.ts'
import { filters } from './filters.ts'

export default { headlineSelectInfo: () => filters.文章头条 } satisfies Module
