import { onScopeDispose, reactive, watch } from 'vue'
import { lastPosition } from '@/app/city'
import { appState } from '@/app/state'
import { usePage } from '@/app/usePage'
import { type Id, isOne, itemsOf, type Loose } from '@/app/values'
import { type Turn, useSwitch } from '@/parts/useSwitch'
import type { Post } from '../post'

interface Likeable extends Post {
  likeids?: Loose<string>
}

/** All that shows a post now, on covered pages, too: each learns of a like that was given elsewhere. */
const shown = new Set<(id: Id, likes: boolean) => void>()

/**
 * Likes a post, or no longer. The post itself is changed, so that its list shows the same as its card. `likers` names the
 * portraits of those who like it; with `looks` a like counts as a look, too.
 */
export function useLike(post: () => Likeable, likers: 'fabulous_avatar' | 'likeids', looks = false) {
  const page = usePage()
  /** What the last tap, on whatever page, has made of it. */
  let wanted: boolean | undefined

  function learn(id: Id, likes: boolean) {
    const one = post()
    if (String(one.id) !== String(id)) return
    if (wanted !== undefined) wanted = likes
    if (isOne(one.is_fabulous) === likes) return
    const step = likes ? 1 : -1
    const portrait = appState.member?.avatar ?? ''
    const portraits = itemsOf(one[likers])
    if (likes) portraits.push(portrait)
    else if (portraits.includes(portrait)) portraits.splice(portraits.lastIndexOf(portrait), 1)
    Object.assign(one, {
      is_fabulous: likes ? 1 : 0,
      fabulous_num: Math.max(Number(one.fabulous_num ?? 0) + step, 0),
      [likers]: portraits,
    })
    if (looks) one.look = Number(one.look ?? 0) + step
  }
  shown.add(learn)
  onScopeDispose(() => shown.delete(learn))

  function tellAll(likes: boolean) {
    const { id } = post()
    for (const learn of shown) learn(id, likes)
  }

  /** A list can't be asked how one of its posts stands, the post can. */
  const standing = reactive({
    failed: false,
    loading: false,
    async ask() {
      standing.loading = true
      const { id } = post()
      const fields = { id, ...lastPosition(), examine: '0' }
      const reply = await page.ask<Post>('&p=pocket&do=detail', fields)
      if (reply) tellAll(isOne(reply.data.is_fabulous))
      Object.assign(standing, { failed: !reply, loading: false })
    },
  })
  const likes = () => isOne(post().is_fabulous)
  // A list that was asked before the tap brings the post as it was.
  watch(post, () => {
    if (wanted !== undefined && wanted !== likes()) void standing.ask()
    wanted = undefined
  })
  async function change(turn: Turn) {
    const says = likes() ? '取消点赞' : '点赞成功'
    wanted = !likes()
    await turn('&p=pocket&do=fabulous', { id: post().id }, { says })
  }
  return useSwitch(standing, likes, change, tellAll)
}
