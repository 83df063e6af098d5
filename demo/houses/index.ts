/*
 * Gathers the actions, initial data, menus and pages for housing into one object; `satisfies`
 * checks it against `Area` but keeps its more precise type.
 */
import type { Area } from '../city/area.ts'
import agents from './agents.ts'
import details from './details.ts'
import { agencyOwners, firstAgencies } from './firstAgencies.ts'
import publishing from './publishing.ts'
import reports from './reports.ts'
import search from './search.ts'
import { menus, pages } from './setup.ts'
import viewings from './viewings.ts'

export default {
  actions: [search, details, publishing, viewings, reports, agents],
  members: agencyOwners,
  stores: firstAgencies,
  menus,
  pages,
} satisfies Area
