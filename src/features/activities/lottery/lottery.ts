import { useAction } from '@/app/useAction'
import type { usePage } from '@/app/usePage'
import { type LooseList, lookUp, nonEmptyRecord, type Value } from '@/app/values'
import { openCheckout } from '@/parts/commonActions'
import { showToast } from '@/platform/prompts'

/** Labels for the ways to earn a lottery code, by the server's name. */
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
/** `status` is that of a winning code. 2: first prize, 3: second prize, otherwise third prize. */
export const tierByStatus = (status?: Value) => tiers[Number(status) - 2] ?? tiers[2]

/** Goods or a store where members can earn lottery codes. */
export interface LotteryItem {
  plugin?: string
  storelogo?: string
  storename?: string
  distance?: string
  thumb?: string
  name?: string
  price?: Value
  url?: string
  /** Id of the store. */
  gid?: Value
  payurl?: string
  deliveurl?: string
}

/**
 * Claims the prize of a lottery code. If the prize is goods, the checkout opens. Otherwise the prize is claimed at
 * once.
 */
export const useClaimPrize = (page: ReturnType<typeof usePage>, refresh: (claimed?: boolean) => unknown) =>
  useAction(async (id: Value) => {
    const reply = await page.post<{ goodsid?: Value; plugin?: Value } | []>(
      '&p=luckydraw&do=getDrawGoods',
      { id },
      { visibleIn: '抽奖码', for: id, onFailure: () => refresh() },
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
  /** 1: the code belongs to the user. */
  own?: Value
}
export type WinnersByTier = { [name in `${TierId}codenum`]?: Value } & {
  [name in `${TierId}codes`]?: LooseList<Winner>
}
