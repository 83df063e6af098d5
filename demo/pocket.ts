/*
 * Lists the post classes, in the form that `entries` gives them.
 */
import type { Module } from './city.ts'
import { entries } from './filters.ts'
import { postClasses } from './world/posts.ts'

export default { classList: () => ({ list: entries(postClasses) }) } satisfies Module
