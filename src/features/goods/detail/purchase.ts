import { reactive, ref } from 'vue'
import { navigationTo } from '@/app/links'
import { type Loaded, untilLoaded } from '@/app/load'
import { useAction } from '@/app/useAction'
import { usePage } from '@/app/usePage'
import { isOneOf, isYes } from '@/app/values'
import { couponUrl } from '@/features/orders/orderUrls'
import { openCheckout } from '@/parts/commonActions'
import { requireFollow } from '@/parts/popups/requireFollow'
import { frameSize } from '@/platform/device'
import { waitUnlessCancelled } from '@/platform/popups'
import { showAlert, showConfirm, showToast } from '@/platform/prompts'
import { type GoodsRecord, isLimitReached } from '../goodsRecord'
import { useReminder } from '../reminder'
import type { useSaleTime } from './saleTime'

interface OpenedGoods {
  id: string
  /** From the page address: a number, or "integral" for goods for points. */
  kind: string
  /** Id for `requireFollow`. */
  shareId: string
}

export function usePurchase(
  { id, kind, shareId }: OpenedGoods,
  reply: Loaded<GoodsRecord>,
  sale: ReturnType<typeof useSaleTime>,
) {
  const page = usePage()
  const forPoints = kind === 'integral'
  /** Which bottom sheets are open. */
  const open = reactive({ notice: false, tags: false, picker: false })
  const mode = ref<'alone' | 'group'>()

  /** Returns true if no notice is required or the buyer has accepted it. Otherwise opens the notice. */
  function requireNotice() {
    // The open notice covers the page, so the buyer has tapped its accept button.
    const isAccepted = open.notice
    open.notice = isYes(reply.data.is_describe_tip) && !isAccepted
    return !open.notice
  }

  const follows = () => requireFollow(kind, shareId, true)

  const remind = useReminder(reply, () => reply.data)

  /** The server's clock may be up to a second behind. If the sale hasn't started there, loads the goods once more. */
  async function reload() {
    for (const pause of [0, 1000]) {
      await page.wait(pause)
      void reply.refresh()
      await untilLoaded(reply)
      if (reply.failed || !isOneOf(reply.data.sales_status, 1)) return
    }
  }

  const buy = useAction(async (chosen?: 'alone' | 'group') => {
    mode.value = chosen
    // The sale may have started, or the daily stock may have been renewed, since the goods were loaded.
    const isOutdated = sale.phase !== 'before' && isOneOf(reply.data.sales_status, 1, 4)
    if (isOutdated && (!(await waitUnlessCancelled(reload())) || reply.failed)) return
    // The server refuses this request for guests. The refusal opens the sign-in. After a reload, this isn't the first
    // request since the tap, but it must still show its messages.
    const member = await page.fetchData('&p=member&do=userData', {}, { quiet: false })
    if (!member || !page.onTop) return
    const goods = reply.data
    open.tags = false
    if (['4', '7'].includes(String(goods.status))) return showToast('当前商品已下架')
    if (isYes(goods.type) && isYes(goods.status) && sale.phase !== 'on') {
      const reminded = Number(goods.is_follow) > 0
      await remind.run()
      // Platform rule: after cancelling a reminder, the purchase continues with the notice.
      if (!reminded) return
    }
    if (!requireNotice()) return
    open.picker = forPoints || String(goods.sales_status) === '2'
  })

  const claim = useAction(async () => {
    if (!(await follows())) return reply.refresh()
    if (!requireNotice() || String(reply.data.sales_status) !== '2') return
    if (Number(reply.data.diyformid) > 0) {
      return openCheckout({ goods_id: id, specid: '', plugin: reply.data.type ?? kind, buystatus: '' })
    }
    const fields = { id, num: 1, usestatus: 0, plugin: 'coupon' }
    type Claimed = { status: unknown; orderid: string; recordid: string }
    const options = { visibleIn: '我的订单', for: id, onFailure: reply.refresh }
    const claimed = await page.post<Claimed>('&p=pay&do=createOrder', fields, options)
    if (!claimed) return
    const { status, orderid, recordid } = claimed.data
    // Any other status: reload the goods to show it.
    if (String(status) !== '0') return reply.refresh()
    await page.showSuccess('领取成功')
    if (!page.onTop) return
    navigationTo({ url: couponUrl({ order_id: orderid, plugin: 'coupon', id: recordid }) })
  })

  function toBargain(bargin_id: string | number) {
    const box = reply.data.imgstyle ?? {}
    const { width } = frameSize()
    const height = (width * Number(box.height)) / Number(box.width) || 0
    const query = { bargin_id, width: `${width}px`, height: `${height}px` }
    navigationTo({ url: 'pages/subPages/bargin/barginDetail/barginDetail', query })
  }

  const bargain = useAction(async () => {
    const begun = () => Number(reply.data.is_participate || 0)
    if (begun()) return toBargain(begun())
    if (!(await follows()) || !requireNotice()) return
    if (!(await showConfirm('是否参与该商品砍价', '砍价活动'))) return
    const answer = await page.post<{ id: string }>('&p=bargain&do=launchBargain', { id }, { onFailure: reply.refresh })
    if (answer && page.onTop) toBargain(answer.data.id || begun())
  })

  return reactive({
    open,
    mode,
    actions: {
      buy: () => buy.run(),
      buyAlone: () => buy.run('alone'),
      buyInGroup: () => buy.run('group'),
      claim: claim.run,
      bargain: bargain.run,
    },
    /** Opens the checkout with the selection from `BuyOptionsSheet`. */
    order({ goods_num, specid, buystatus = '' }: { goods_num: number; specid: string | number; buystatus?: string }) {
      // Platform rule: an order of goods for points leaves out the selected variant.
      if (forPoints) return openCheckout({ goods_id: id, goods_num, specid: '', plugin: 8, buystatus: '' })
      if (isLimitReached(reply.data)) return void showAlert('购买数量已达上限')
      openCheckout({ goods_id: id, goods_num, specid, plugin: reply.data.type ?? kind, buystatus })
    },
  })
}
