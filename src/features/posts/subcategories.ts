import { ref, watch } from 'vue'
import type { LooseList, Value } from '@/app/values'
import type { Address } from '@/parts/commonActions'
import type { PagedList } from '@/parts/lists/pagedList'
import type { Post } from './post'

/** What the response contains beside the posts. */
export interface PostListData {
  /** Subcategories of the list's category. */
  children?: LooseList<{ id: Value; title?: string }>
  address?: Address
}

/** Returns the subcategories of the chosen category. They stay the same while one of them is selected. */
export function useSubcategories(posts: PagedList<Post, PostListData>, chosen: { id: Value; two_id: Value }) {
  const subcategories = ref<PostListData['children']>()
  watch(
    () => posts.data,
    ({ children }) => {
      if (!Number(chosen.two_id)) subcategories.value = Number(chosen.id) ? children : undefined
    },
  )
  return subcategories
}
