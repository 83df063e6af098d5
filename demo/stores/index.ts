import type { Area } from '../city/area.ts'
import page from './page.ts'
import settling from './settling.ts'
import { filters, pages, subjects } from './setup.ts'
import store from './store.ts'
import { hubin } from './streets/hubin.ts'
import { landong } from './streets/landong.ts'
import { laogang } from './streets/laogang.ts'
import { zhuxi } from './streets/zhuxi.ts'

export default {
  actions: [store, page, settling],
  stores: [...hubin, ...laogang, ...zhuxi, ...landong],
  filters,
  pages,
  subjects,
} satisfies Area
