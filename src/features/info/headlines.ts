/*
 * Describes an article as lists show it, and opens its page with the article's id in the query as
 * `headline_id`.
 */
import { navigationTo } from '@/app/links'

/** An article in a list, without its content. */
export interface Headline {
  id: string | number
  title?: string
  summary?: string
  display_img?: string
  one_name?: string | null
  two_name?: string | null
  author?: string
  author_img?: string
  browse?: string | number
}

export const openHeadline = (headline_id: string | number) =>
  navigationTo({ url: 'pages/mainPages/headline/headlineDetail', query: { headline_id } })
