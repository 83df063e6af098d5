import { useAction } from '@/app/useAction'
import type { usePage } from '@/app/usePage'
import { type Id, type LooseList, lookUp, nonEmptyRecord } from '@/app/values'
import { openCheckout } from '@/parts/commonActions'
import { showToast } from '@/platform/prompts'

/** How a code was earned, or where one can be, by the server's word. */
const sourceLabels: Record<string, string> = {
  rush: '抢购',
  groupon: '团购',
  fightgroup: '拼团',
  coupon: '卡券',
  bargain: '砍价',
  activity: '活动',
  payonline: '买单',
  citydelivery: '配送',
  drawvideo: '视频',
  drawshare: '分享',
  store: '商户',
  tvfightgroup: '拼团',
}
export const sourceLabel = (plugin = '') => lookUp(sourceLabels, plugin) ?? ''

export const lotteryFolder = 'pages/subPages2/lottery'

export const tiers = [
  { id: 'one', title: '一等奖', picture: 'yone.png' },
  { id: 'two', title: '二等奖', picture: 'ytwo.png' },
  { id: 'thr', title: '三等奖', picture: 'ythree.png' },
] as const
export type TierId = (typeof tiers)[number]['id']
/** What a code has won, by its status: 2 is the first prize, 3 the second. */
export const tierByStatus = (status?: Id) => tiers[Number(status) - 2] ?? tiers[2]

/** Goods, or a store, that bring codes. */
export interface LotteryItem {
  plugin?: string
  storelogo?: string
  storename?: string
  distance?: string
  thumb?: string
  name?: string
  price?: Id
  url?: string
  /** The store's id. */
  gid?: Id
  payurl?: string
  deliveurl?: string
}

/** Claims the prize of a code. Some are there without an order, which the page hears as it asks anew; else the checkout opens. */
export const useClaimPrize = (page: ReturnType<typeof usePage>, refresh: (claimed?: boolean) => unknown) =>
  useAction(async (id: Id) => {
    const reply = await page.post<{ goodsid?: Id; plugin?: Id } | []>(
      '&p=luckydraw&do=getDrawGoods',
      { id },
      { seenIn: '抽奖码', for: id, otherwise: () => refresh() },
    )
    if (!reply) return
    const { goodsid, plugin } = nonEmptyRecord(reply.data) ?? {}
    if (goodsid) return page.onTop && openCheckout({ goods_id: goodsid, plugin: plugin ?? '', luckydrawid: id })
    showToast({ text: '领取成功', icon: 'success' })
    await refresh(true)
  })

export type Banners = LooseList<{ thumb: string; link?: string }>

interface Winner {
  avatar?: string
  nickname?: string
  codenum?: string
  /** 1: it is the user's. */
  own?: Id
}
export type WinnersByTier = { [name in `${TierId}codenum`]?: Id } & { [name in `${TierId}codes`]?: LooseList<Winner> }
