import type { Filters, Pages, Subjects } from '../city/area.ts'
import { allAnd, area, near, usual } from '../city/filters.ts'
import { storeClasses } from '../city/stores.ts'
import { stores, storeTabs } from '../home/content.ts'
import { all, banner, goods, page, scene, title } from '../home/sections.ts'

export const filters: Filters = {
  2: { top: usual, area, class: allAnd(storeClasses, true), orders: near },
}

/** The pages that operators have laid out, by the type that leads to them. */
export const pages: Pages = {
  2: {
    title: '周边好店',
    sections: (ask) => [
      banner(scene('street'), scene('tea')),
      title('离你最近', '推门就是老板', 'pages/mainPages/store/list'),
      stores(ask, 'shop3', 9),
      title('正在抢购', '好价只有几个钟头', all(3)),
      goods(ask, 'rush_goods2', 'rush', 8),
      title('砍价', '找邻居帮一把', page(5)),
      goods(ask, 'bargain_goods', 'bargain', 6),
      title('城里的店', '远的也值得走一趟'),
      storeTabs(),
    ],
  },
}

export const subjects: Subjects = {
  'pages/mainPages/store/index': (city, id) => {
    const { name, address, logo } = city.store(id)
    return { title: name, desc: address, img: logo }
  },
}
