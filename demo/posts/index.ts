/*
 * Gathers the posts' handlers, setup, notices and past credits into one `Area`. The past credits
 * come from the shares already taken in `firstPosts`, so the two agree on who received what.
 */
import type { Area } from '../city/area.ts'
import { pastCredit } from '../city/past.ts'
import comments from './comments.ts'
import detail from './detail.ts'
import { firstPosts } from './firstPosts.ts'
import live from './live.ts'
import orders from './orders.ts'
import packets from './packets.ts'
import people from './people.ts'
import pocket from './pocket.ts'
import postManagement from './postManagement.ts'
import publishing from './publishing.ts'
import { filters, menus, shareCards } from './setup.ts'

/** The money that members have received from red packets. */
const past = firstPosts.flatMap(({ packet }, at) =>
  (packet?.taken ?? []).map(([mid, amount]) => pastCredit((at * 9) / 24, mid, amount, '抢到红包')),
)

const notices = () => [
  {
    id: 27001,
    ago: 15,
    title: '请居民审核员看一眼新帖子',
    content:
      '<p>何大力要转让一台打印机，等着审核：<a href="pages/subPages/postDetails/postDetails?id=27004&amp;examine=1">去看看</a></p>',
  },
]

/**
 * Several handler objects have a `pocket` key, so they are listed separately: spread into one
 * object, a later `pocket` would replace an earlier one.
 */
export default {
  actions: [detail, live, orders, postManagement, packets, people, pocket, publishing, comments],
  filters,
  menus,
  shareCards,
  notices,
  past,
} satisfies Area
