/*
 * Bundles the action tables of the dating area with its filters, menus, pages and share cards into
 * one object, checked against `Area`.
 */
import type { Area } from '../city/area.ts'
import dynamics from './dynamics.ts'
import matchmakers from './matchmakers.ts'
import meeting from './meeting.ts'
import people from './people.ts'
import plans from './plans.ts'
import profile from './profile.ts'
import { filters, menus, pages, shareCards } from './setup.ts'

export default {
  actions: [people, meeting, plans, profile, dynamics, matchmakers],
  filters,
  menus,
  pages,
  shareCards,
} satisfies Area
