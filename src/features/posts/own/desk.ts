import { reactive, ref } from 'vue'
import { answered, useReply } from '@/app/load'
import { once } from '@/app/once'
import type { ShareInfo } from '@/app/records'
import { sendCard } from '@/app/share'
import { usePage } from '@/app/usePage'
import { type Id, itemsOf, same } from '@/app/values'
import { toCashier } from '@/parts/handoffs'
import type { PagedList } from '@/parts/lists/pagedList'
import { openPopup, untilCalledOff } from '@/platform/popups'
import { confirmed, naming, showMessage, showToast } from '@/platform/prompts'
import { withQuery } from '@/platform/query'
import type { Extras, PacketKind } from '../extras'
import type { Post } from '../post'
import { usePostOrder } from '../postOrder'

/** Something to be had for a post: so many days or red packets, for so much. */
export interface Offer {
  text: string
  num: Id
  money: Id
}

/** What members do with their own posts, which stand in `posts`. */
export function useDesk(posts: PagedList<Post>) {
  const page = usePage()
  const order = usePostOrder(posts.refresh)
  const extras = useReply<Extras>('&p=pocket&do=extension')
  // Platform rule: an order for a pin tells the kind of red packet that was chosen last.
  let kind: Partial<PacketKind> = {}

  /** Lets the member choose an offer. One that costs nothing has its effect at once. */
  const sell = ({ id }: Post, purpose: 'pin' | 'packet', title: string, offers: () => Offer[]) =>
    openPopup(() => import('./OfferSheet.vue'), {
      title,
      extras,
      offers,
      take: ({ num, money }: Offer) => order(id, purpose, { num, money, ...kind }, Number(money) === 0),
    })

  /** Some things are free at times: the server then has done them already, and otherwise says what they cost. */
  async function askPrice(action: string, { id, content }: Post, what: string, purpose: 'refresh' | 'promotion') {
    const reply = await page.post<{ prcie?: Id }>(action, { id }, { otherwise: posts.refresh })
    if (!reply) return false
    const price = reply.data.prcie ?? 0
    if (Number(price) === 0) return true
    const question = naming(`本次${what}需支付${price}元,是否继续?`, content)
    if (await confirmed(question, '温馨提示')) await order(id, purpose, { num: 1 })
    return false
  }

  /** The post whose further actions are open. */
  const menu = ref<Id>()

  return reactive({
    extras,
    menu,

    pin: once((post: Post) =>
      sell(post, 'pin', '置顶', () =>
        itemsOf(extras.data.list).map(({ day, price }) => ({
          text: `置顶${day}天(收费${price}元)`,
          num: day,
          money: price,
        })),
      ),
    ),

    addPacket: once(async (post: Post) => {
      const chosen = await openPopup<PacketKind>(() => import('../PacketKinds.vue'))
      if (!chosen) return
      kind = chosen
      await sell(post, 'packet', '发红包', () =>
        itemsOf(extras.data.red_list).map(({ num, red_price }) => {
          return { text: `${red_price}元红包分${num}个`, num, money: red_price }
        }),
      )
    }),

    /** The fee of a post that isn't out yet. */
    payFee: once(async ({ id, orderid }: Post) => {
      if (orderid) toCashier(orderid, 'pocket', { navType: 'navigate' })
      else await order(id, 'fee', { num: '' })
    }),

    refresh: once(async (post: Post) => {
      if (!(await askPrice('&p=pocket&do=refreshPocket', post, '刷新', 'refresh'))) return
      menu.value = undefined
      showToast('刷新成功')
      await posts.refresh()
      // It stands at the top now, whatever order the server keeps.
      const isFresh = ({ id }: Post) => same(id, post.id)
      posts.rows = [...posts.rows.filter(isFresh), ...posts.rows.filter((one) => !isFresh(one))]
    }),

    promote: once(async (post: Post) => {
      if (!(await askPrice('&p=pocket&do=channelPocket', post, '推广', 'promotion'))) return
      showToast({ text: '推广成功', icon: 'success' })
      await posts.refresh()
    }),

    remove: once(async (post: Post) => {
      if (!(await confirmed(naming('确定删除?删除后数据无法恢复', post.content), '提示'))) return
      void posts.refresh()
      if (!(await untilCalledOff(answered(posts)))) return
      if (posts.failed) return page.onTop && showToast('网络请求出错，请重试')
      // With it would go where to send it.
      const now = posts.rows.find(({ id }) => same(id, post.id))
      if (now && now.transferstatus !== post.transferstatus) return showMessage('刚刚有人买下了，请先联系买家')
      await page.change('&p=pocket&do=delete', { id: post.id }, posts.refresh, { says: '删除成功' })
    }),

    share: once(async (post: Post) => {
      const pageinfo = withQuery('pages/subPages/postDetails/postDetails', { id: post.id })
      const { done, refused, lost } = await page.send<ShareInfo>('&do=Shareinfo', { pageinfo }, { asks: true })
      if (refused || lost) showToast('分享失败')
      if (!done || !page.onTop) return
      const { title, desc, img } = done.data
      if (!(await sendCard('chat', { title, desc, img, page: pageinfo }))) return
      await page.change('&p=pocket&do=shareNum', { id: post.id }, posts.refresh, { says: '分享成功' })
    }),
  })
}

export type Desk = ReturnType<typeof useDesk>
