import { openHome } from '@/app/links'
import type { LooseList, Value } from '@/app/values'

/** A category of posts, or a tile that opens another page. */
export interface PostCategory {
  id: Value
  title?: string
  img?: string
  /** Colour of the title. */
  color?: string
  /** "0": opens the posts of the category, "1": opens `url`. */
  isnav?: Value
  url?: string
  adv?: LooseList<string>
  /** 1: the reader needs a membership card to publish here. */
  noflag?: Value
  /** Subcategories. */
  list?: LooseList<Pick<PostCategory, 'id' | 'title' | 'noflag'>>
}

/** What the home page of the posts shows above the list. */
export interface PostsHomeInfo {
  adv?: LooseList<{ img: string; url?: string }>
  info?: { look?: Value; total?: Value; share?: Value } | ''
  cate_list?: LooseList<PostCategory>
  release_list?: LooseList<{ id: Value; createtime?: string; nickname?: string; title?: string }>
}

/** Opens the home page if the operator has disabled posts. Only a page's first request needs it. */
export const closedPostsRedirect = { 掌上信息已关闭: openHome }

/** 123456 is "12.3万"; up to four digits stay as they are. */
export function formatCount(count?: Value | null) {
  const digits = String(count ?? 0)
  return digits.length > 4 ? `${Number(digits.slice(0, -3)) / 10}万` : digits
}
