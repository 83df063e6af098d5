/*
 * Gathers what the stores add to the city: their actions, one list of the stores from four
 * streets, and the settings for filters, pages and share cards.
 */
import type { Area } from '../city/area.ts'
import page from './page.ts'
import { filters, pages, shareCards } from './setup.ts'
import store from './store.ts'
import storeForm from './storeForm.ts'
import { hubin } from './streets/hubin.ts'
import { landong } from './streets/landong.ts'
import { laogang } from './streets/laogang.ts'
import { zhuxi } from './streets/zhuxi.ts'

export default {
  actions: [store, page, storeForm],
  stores: [...hubin, ...laogang, ...zhuxi, ...landong],
  filters,
  pages,
  shareCards,
} satisfies Area
