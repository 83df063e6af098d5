import { once } from '@/app/once'
import { usePage } from '@/app/page'
import { isOne, itemsOf, type Loose } from '@/app/values'
import { showToast } from '@/platform/prompts'
import { read } from '@/platform/storage'
import type { Post } from '../post'

interface Likeable extends Post {
  likeids?: Loose<string>
}

/**
 * Likes a post, or no longer. The post itself is changed, so that its list shows the same as its card. `likers` names the
 * portraits of those who like it; with `looks` a like counts as a look, too.
 */
export function useLike(post: () => Likeable, likers: 'fabulous_avatar' | 'likeids', looks = false) {
  const page = usePage()
  return once(async () => {
    const liked = post()
    if (!(await page.post('&p=pocket&do=fabulous', { id: liked.id }))) return
    const before = isOne(liked.is_fabulous)
    const step = before ? -1 : 1
    const portrait = read('userinfo')?.avatar ?? ''
    const portraits = itemsOf(liked[likers])
    if (!before) portraits.push(portrait)
    else if (portraits.includes(portrait)) portraits.splice(portraits.lastIndexOf(portrait), 1)
    Object.assign(liked, {
      is_fabulous: before ? 0 : 1,
      fabulous_num: Math.max(Number(liked.fabulous_num ?? 0) + step, 0),
      [likers]: portraits,
    })
    if (looks) liked.look = Number(liked.look ?? 0) + step
    showToast(before ? '取消点赞' : '点赞成功')
  })
}
