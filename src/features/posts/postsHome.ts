import { openHome } from '@/app/links'
import type { Id, LooseList } from '@/app/values'

/** A class of posts, or a tile that leads elsewhere. */
export interface PostCategory {
  id: Id
  title?: string
  img?: string
  /** Of its name. */
  color?: string
  /** "0": its posts can be browsed; "1": `url` opens. */
  isnav?: Id
  url?: string
  adv?: LooseList<string>
  /** 1: only who has the membership card may publish in it. */
  noflag?: Id
  /** What it falls into. */
  list?: LooseList<Pick<PostCategory, 'id' | 'title' | 'noflag'>>
}

/** What stands above the posts of the square. */
export interface PostsHomeInfo {
  adv?: LooseList<{ img: string; url?: string }>
  info?: { look?: Id; total?: Id; share?: Id } | ''
  cate_list?: LooseList<PostCategory>
  release_list?: LooseList<{ id: Id; createtime?: string; nickname?: string; title?: string }>
}

/** Where the operator has closed the posts, the home page opens: for the first question of a page, which is the one that leads. */
export const closedPostsRedirect = { 掌上信息已关闭: openHome }

/** 123456 is "12.3万"; up to four digits stay as they are. */
export function formatCount(count?: Id | null) {
  const digits = String(count ?? 0)
  return digits.length > 4 ? `${Number(digits.slice(0, -3)) / 10}万` : digits
}
