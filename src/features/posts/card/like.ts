import { onScopeDispose, reactive, watch } from 'vue'
import { lastPosition } from '@/app/city'
import { appState } from '@/app/state'
import { usePage } from '@/app/usePage'
import { isYes, type LooseList, toArray, type Value } from '@/app/values'
import { type PostToggle, useToggle } from '@/parts/useToggle'
import type { Post } from '../post'

interface Likeable extends Post {
  likeids?: LooseList<string>
}

/** One callback for each post on an open page, so that a like on one page shows on all others. */
const listeners = new Set<(id: Value, likes: boolean) => void>()

/**
 * Likes or unlikes a post. The result is written into the post itself, so that its list and its card show the same.
 * `likers` is the field with the portraits of the members who like the post. Platform rule: with `looks`, a like also
 * counts as a view.
 */
export function useLike(post: () => Likeable, likers: 'fabulous_avatar' | 'likeids', looks = false) {
  const page = usePage()
  /** The state that the member's last tap asks for. Undefined if there was no tap since the post was loaded. */
  let wanted: boolean | undefined

  function applyLike(id: Value, likes: boolean) {
    const one = post()
    if (String(one.id) !== String(id)) return
    if (wanted !== undefined) wanted = likes
    if (isYes(one.is_fabulous) === likes) return
    const step = likes ? 1 : -1
    const portrait = appState.member?.avatar ?? ''
    const portraits = toArray(one[likers])
    if (likes) portraits.push(portrait)
    else if (portraits.includes(portrait)) portraits.splice(portraits.lastIndexOf(portrait), 1)
    Object.assign(one, {
      is_fabulous: likes ? 1 : 0,
      fabulous_num: Math.max(Number(one.fabulous_num ?? 0) + step, 0),
      [likers]: portraits,
    })
    if (looks) one.look = Number(one.look ?? 0) + step
  }
  listeners.add(applyLike)
  onScopeDispose(() => listeners.delete(applyLike))

  function applyLikeEverywhere(likes: boolean) {
    const { id } = post()
    for (const listener of listeners) listener(id, likes)
  }

  /** The list has no request for a single post, so the state comes from the request of the post's own page. */
  const likeState = reactive({
    failed: false,
    loading: false,
    async refresh() {
      likeState.loading = true
      const { id } = post()
      const fields = { id, ...lastPosition(), examine: '0' }
      const reply = await page.fetchData<Post>('&p=pocket&do=detail', fields)
      if (reply) applyLikeEverywhere(isYes(reply.data.is_fabulous))
      Object.assign(likeState, { failed: !reply, loading: false })
    },
  })
  const likes = () => isYes(post().is_fabulous)
  // A list that was requested before the tap returns the old state: load the state again.
  watch(post, () => {
    if (wanted !== undefined && wanted !== likes()) void likeState.refresh()
    wanted = undefined
  })
  async function change(turn: PostToggle) {
    const says = likes() ? '取消点赞' : '点赞成功'
    wanted = !likes()
    await turn('&p=pocket&do=fabulous', { id: post().id }, { successText: says })
  }
  return useToggle(likeState, likes, change, applyLikeEverywhere)
}
