import { reactive, ref } from 'vue'
import { untilLoaded, useRequest } from '@/app/load'
import type { ShareInfo } from '@/app/records'
import { sendShareCard } from '@/app/share'
import { useAction } from '@/app/useAction'
import { usePage } from '@/app/usePage'
import { isOneOf, toArray, type Value } from '@/app/values'
import { openCashier } from '@/parts/commonActions'
import type { PagedList } from '@/parts/lists/pagedList'
import { openPopup, waitUnlessCancelled } from '@/platform/popups'
import { confirmText, showAlert, showConfirm, showToast } from '@/platform/prompts'
import { withQuery } from '@/platform/query'
import type { PaidExtras, RedPacketOptions } from '../paidExtras'
import type { Post } from '../post'
import { usePostOrder } from '../postOrder'

/** A paid extra for a post. `num`: days of a pin or shares of a red packet, `money`: price in yuan. */
export interface ExtraOffer {
  text: string
  num: Value
  money: Value
}

export function useMyPostActions(posts: PagedList<Post>) {
  const page = usePage()
  const order = usePostOrder(posts.refresh)
  const extras = useRequest<PaidExtras>('&p=pocket&do=extension')
  // Platform rule: the order for a pin also contains the red packet options that were chosen last.
  let kind: Partial<RedPacketOptions> = {}

  /** Lets the member choose an offer. A free offer takes effect without a payment. */
  const sell = ({ id }: Post, purpose: 'pin' | 'packet', title: string, offers: () => ExtraOffer[]) =>
    openPopup(() => import('./ExtraOfferSheet.vue'), {
      title,
      extras,
      offers,
      take: ({ num, money }: ExtraOffer) => order(id, purpose, { num, money, ...kind }, Number(money) === 0),
    })

  /** Asks the member to pay for an action. Returns true if the action was free: the server has already done it. */
  async function askPrice(action: string, { id, content }: Post, what: string, purpose: 'refresh' | 'promotion') {
    const reply = await page.post<{ prcie?: Value }>(action, { id }, { onFailure: posts.refresh })
    if (!reply) return false
    const price = reply.data.prcie ?? 0
    if (Number(price) === 0) return true
    const question = confirmText(`本次${what}需支付${price}元,是否继续?`, content)
    if (await showConfirm(question, '温馨提示')) await order(id, purpose, { num: 1 })
    return false
  }

  /** The post whose menu is open. */
  const menu = ref<Value>()

  return reactive({
    extras,
    menu,

    pin: useAction((post: Post) =>
      sell(post, 'pin', '置顶', () =>
        toArray(extras.data.list).map(({ day, price }) => ({
          text: `置顶${day}天(收费${price}元)`,
          num: day,
          money: price,
        })),
      ),
    ),

    addPacket: useAction(async (post: Post) => {
      const chosen = await openPopup<RedPacketOptions>(() => import('../RedPacketOptionsSheet.vue'))
      if (!chosen) return
      kind = chosen
      await sell(post, 'packet', '发红包', () =>
        toArray(extras.data.red_list).map(({ num, red_price }) => {
          return { text: `${red_price}元红包分${num}个`, num, money: red_price }
        }),
      )
    }),

    payFee: useAction(async ({ id, orderid }: Post) => {
      if (orderid) openCashier(orderid, 'pocket', { navType: 'navigate' })
      else await order(id, 'fee', { num: '' })
    }),

    refresh: useAction(async (post: Post) => {
      if (!(await askPrice('&p=pocket&do=refreshPocket', post, '刷新', 'refresh'))) return
      menu.value = undefined
      showToast('刷新成功')
      await posts.refresh()
      // Move the post to the top, whatever order the server returns.
      const isFresh = ({ id }: Post) => isOneOf(id, post.id)
      posts.rows = [...posts.rows.filter(isFresh), ...posts.rows.filter((one) => !isFresh(one))]
    }),

    promote: useAction(async (post: Post) => {
      if (!(await askPrice('&p=pocket&do=channelPocket', post, '推广', 'promotion'))) return
      showToast({ text: '推广成功', icon: 'success' })
      await posts.refresh()
    }),

    remove: useAction(async (post: Post) => {
      if (!(await showConfirm(confirmText('确定删除?删除后数据无法恢复', post.content), '提示'))) return
      void posts.refresh()
      if (!(await waitUnlessCancelled(untilLoaded(posts)))) return
      if (posts.failed) return page.onTop && showToast('网络请求出错，请重试')
      // If the post was sold meanwhile, deleting it would also delete the buyer's address.
      const now = posts.rows.find(({ id }) => isOneOf(id, post.id))
      if (now && now.transferstatus !== post.transferstatus) return showAlert('刚刚有人买下了，请先联系买家')
      await page.postAndRefresh('&p=pocket&do=delete', { id: post.id }, posts.refresh, { successText: '删除成功' })
    }),

    share: useAction(async (post: Post) => {
      const pageinfo = withQuery('pages/subPages/postDetails/postDetails', { id: post.id })
      const { done, refused, lost } = await page.send<ShareInfo>('&do=Shareinfo', { pageinfo }, { readOnly: true })
      if (refused || lost) showToast('分享失败')
      if (!done || !page.onTop) return
      const { title, desc, img } = done.data
      if (!(await sendShareCard('chat', { title, desc, img, page: pageinfo }))) return
      await page.postAndRefresh('&p=pocket&do=shareNum', { id: post.id }, posts.refresh, { successText: '分享成功' })
    }),
  })
}

export type MyPostActions = ReturnType<typeof useMyPostActions>
