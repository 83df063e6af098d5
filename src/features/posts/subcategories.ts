import { ref, watch } from 'vue'
import type { Id, LooseList } from '@/app/values'
import type { Address } from '@/parts/commonActions'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Post } from './post'

/** What comes with a list of posts. */
export interface PostListData {
  /** What the class of the list falls into. */
  children?: LooseList<{ id: Id; title?: string }>
  address?: Address
}

/** What the class of a list of posts falls into, as its replies tell. A choice among them leaves them as they are. */
export function useSubcategories(posts: PagedList<Post, PostListData>, chosen: { id: Id; two_id: Id }) {
  const subcategories = ref<PostListData['children']>()
  watch(
    () => posts.data,
    ({ children }) => {
      if (!Number(chosen.two_id)) subcategories.value = Number(chosen.id) ? children : undefined
    },
  )
  return subcategories
}
