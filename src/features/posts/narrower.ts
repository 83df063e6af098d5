import { ref, watch } from 'vue'
import type { Loose } from '@/app/values'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Id, Post } from './post'

/** What the class of a list of posts falls into, as its replies tell. A choice among them leaves them as they are. */
export function useNarrower(posts: PagedList<Post>, chosen: { id: Id; two_id: Id }) {
  const narrower = ref<Loose<{ id: Id; title?: string }>>()
  watch(
    () => posts.data,
    ({ children }) => {
      if (!Number(chosen.two_id)) narrower.value = Number(chosen.id) ? (children as typeof narrower.value) : undefined
    },
  )
  return narrower
}
