/*
 * Serves the front page of the posts, the filtered lists and the points for watching videos.
 * `found` does the filtering and sorting for `infoList`, which then turns one page of results into
 * list items. The front page takes its totals and latest entries straight from the visible posts.
 * Rewards already given are kept in `videoRewards`, separately for each city.
 */
import { type ActionContext, type Actions, requireMember } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getDefaultAddress, type Member } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { isInRegion } from '../city/places.ts'
import { paginate, perCity } from '../city/records.ts'
import { getAuthor, toPostListItem } from './listing.ts'
import { getPost, getVisiblePosts, type Post, postCategories } from './posts.ts'

/**
 * Missing, empty or non-numeric text gives 0, which the filters below read as "not set".
 */
const numberOf = (text?: string) => Number(text) || 0

/** What a list is sorted by, for each value of `sort`. The largest number comes first. */
const orders: Record<string, (post: Post) => number> = {
  1: ({ looks }) => looks,
  2: ({ shares }) => shares,
  3: ({ likes }) => likes.length,
}

/** Published posts that match the filters of a list. By default, pinned posts come first. */
function found(city: City, { id, two_id, region_id, keyword = '', sort = '0' }: ActionContext['fields']) {
  // `two` wins if both are set. With only `one`, say 7, a post matches if its `cate` is 7 or from
  // 70 to 79, because a subcategory's id starts with its category's.
  const [one, two] = [numberOf(id), numberOf(two_id)]
  // Stands in for the area of an author without a default address. Posts by the platform have no
  // member and pass any region.
  const home = city.agents[0].areaid
  // Times in ms are around 1e12, so adding 1e15 lifts a pinned post above the others, while pinned
  // posts still sort by time among themselves. Sorting by looks, shares or likes ignores pins.
  const weight = orders[sort] ?? (({ top, time }: Post) => time + (top ? 1e15 : 0))
  return getVisiblePosts(city)
    .filter(({ cate }) => (two ? cate === two : !one || cate === one || Math.floor(cate / 10) === one))
    .filter(({ member }) => !member || isInRegion(getDefaultAddress(city.member(member))?.areaid ?? home, region_id))
    .filter((post) => `${post.content}${post.labels}${getAuthor(city, post).nickname}`.includes(keyword.trim()))
    .sort((one, other) => weight(other) - weight(one))
}

/** The member's default address. */
function sentTo(member: Member) {
  const usual = getDefaultAddress(member)
  // `filter(Boolean)` drops a missing part, so no stray space is left. Without a default address
  // the result is undefined.
  return usual && { id: usual.id, detailed_address: [usual.place, usual.door].filter(Boolean).join(' ') }
}

/** Members who have received points for a video: "1001 11" is the member 1001 and the post 11. */
const videoRewards = perCity(() => new Set<string>())

export default {
  pocket: {
    homeInfo({ city }) {
      const all = getVisiblePosts(city)
      // Adds up one number over the visible posts. The result is text, as the app's other totals
      // here are.
      const sum = (of: (post: Post) => number) => String(all.reduce((sum, post) => sum + of(post), 0))
      return {
        adv: [
          { img: '/pictures/scenes/market.png', url: 'pages/subPages/postDetails/postDetails?id=11' },
          {
            img: '/pictures/scenes/street.png',
            url: 'pagesA/hotelhomepage/handheldsharing/handheldsharing?head_id=1001',
          },
          { img: '/pictures/scenes/lake.png', url: 'pages/subPages/live/newLive' },
        ],
        info: { look: sum(({ looks }) => looks), total: String(all.length), share: sum(({ shares }) => shares) },
        cate_list: postCategories.map(({ id, name, picture }) => ({
          id,
          title: name,
          img: picture,
          color: '#1f2329',
          isnav: '0',
          url: '',
          adv: id === 7 ? ['/pictures/scenes/harbour.png', '/pictures/scenes/lake.png'] : [],
        })),
        release_list: all.slice(0, 6).map((post) => ({
          id: post.id,
          createtime: formatDateTime(post.time).slice(5),
          nickname: getAuthor(city, post).nickname,
          title: post.content.slice(0, 12),
        })),
      }
    },

    infoList({ city, fields, member }) {
      const { rows, pages } = paginate(found(city, fields), fields.page, numberOf(fields.page_index) || 10)
      // Empty for a category without subcategories, and `children` is then left undefined in the
      // response.
      const below = postCategories.find(({ id }) => id === numberOf(fields.id))?.list ?? []
      // Without a category, the choices are the main categories, headed by an entry with id 0 that
      // filters nothing.
      const children = numberOf(fields.id) ? below : [{ id: 0, name: '全部' }, ...postCategories]
      return {
        list: rows.map((post) => toPostListItem(city, post, member)),
        total: pages,
        children: children.length ? children.map(({ id, name }) => ({ id, title: name })) : undefined,
        address: member && sentTo(member),
      }
    },

    /** One point for each full minute, 10 at most, and only once for each post. */
    getVideoCredit(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const { id, content } = getPost(city, fields.id)
      const reward = `${member.mid} ${id}`
      // 14 minutes give 10 points, and the same post gives 0 the next time.
      const points = videoRewards(city).has(reward) ? 0 : Math.min(numberOf(fields.minute), 10)
      // A result of 0 isn't recorded, so a member who reports no minutes at first can still earn
      // points for this post later.
      if (points) videoRewards(city).add(reward)
      credit(member, points, `看视频：${content.slice(0, 10)}`, city.now(), 'points')
      return { credit: points }
    },
  },
} satisfies Actions
