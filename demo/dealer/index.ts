/*
 * Gathers the dealer modules into one area: their actions, the goods and past data, and a share
 * card whose title is made from the city's platform name when it is requested.
 */
import type { Area } from '../city/area.ts'
import apply from './apply.ts'
import centre from './centre.ts'
import drivers from './drivers.ts'
import levels from './levels.ts'
import lists from './lists.ts'
import { goods, past } from './past.ts'
import salesman from './salesman.ts'
import withdrawals from './withdrawals.ts'

export default {
  actions: [apply, centre, drivers, levels, lists, salesman, withdrawals],
  goods,
  past,
  shareCards: {
    'pages/subPages/dealer/index/index': (city) => ({
      title: `和我一起推广${city.platformInfor.name}`,
      desc: '分享好东西，还有佣金',
      img: '/pictures/scenes/lake.png',
    }),
  },
} satisfies Area
