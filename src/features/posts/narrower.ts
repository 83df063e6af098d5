import { ref, watch } from 'vue'
import type { Id, Loose } from '@/app/values'
import type { Address } from '@/parts/handoffs'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Post } from './post'

/** What comes with a list of posts. */
export interface PostsReply {
  /** What the class of the list falls into. */
  children?: Loose<{ id: Id; title?: string }>
  address?: Address
}

/** What the class of a list of posts falls into, as its replies tell. A choice among them leaves them as they are. */
export function useNarrower(posts: PagedList<Post, PostsReply>, chosen: { id: Id; two_id: Id }) {
  const narrower = ref<PostsReply['children']>()
  watch(
    () => posts.data,
    ({ children }) => {
      if (!Number(chosen.two_id)) narrower.value = Number(chosen.id) ? children : undefined
    },
  )
  return narrower
}
