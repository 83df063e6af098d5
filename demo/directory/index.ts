/*
 * Bundles the actions for cards, merchants and rides with their setup into one area.
 */
import type { Area } from '../city/area.ts'
import cards from './cards.ts'
import merchants from './merchants.ts'
import rides from './rides.ts'
import { filters, menus, pages, shareCards } from './setup.ts'

export default { actions: [cards, merchants, rides], filters, menus, pages, shareCards } satisfies Area
