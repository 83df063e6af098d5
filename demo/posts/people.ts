/*
 * Serves the members' profiles, their visitors and the posts listed on them. `wanted` picks the
 * member from the request and `pageFor` finds or creates his profile record, which the handlers
 * share: opening a profile updates `looks` and `visits`, and `visitorList` reads them. What a
 * reader gets depends on whether the profile is his own.
 */
import { type ActionContext, type Actions, requireMember } from '../city/actions.ts'
import { day, formatDate, formatDateTime } from '../city/calendar.ts'
import type { Id } from '../city/records.ts'
import { paginate, perCity } from '../city/records.ts'
import { getStoreAttestation, toPostListItem } from './listing.ts'
import { postStates, toOwnPostListItem } from './postManagement.ts'
import { getVisiblePosts, type Post, posts } from './posts.ts'

/** The members' profiles. `looks` counts the views, `visits` lists the visitors, newest first. */
const pages = perCity((city) =>
  city.members.map(({ mid }, at) => ({
    mid,
    background: '',
    looks: 40 + ((mid * 37) % 300),
    visits: [3, 5, 8].map((step, ago) => ({
      mid: city.members[(at + step) % city.members.length].mid,
      time: city.founded - (ago * 1.3 + 0.2) * day,
    })),
  })),
)

/**
 * `pages` covers the members the city has when it's first built. Someone who joins later gets an
 * empty profile here, which is stored so that later changes to it last.
 */
function pageFor({ city }: ActionContext, mid: Id) {
  // `mid` can be text from a request or a number, so both sides are compared as text.
  const known = pages(city).find((one) => String(one.mid) === String(mid))
  if (known) return known
  const page = { mid: city.member(mid).mid, background: '', looks: 0, visits: [] }
  pages(city).push(page)
  return page
}

/** The member whose profile is requested. Without `mid`, the signed-in member. */
const wanted = (context: ActionContext) => context.city.member(context.fields.mid || requireMember(context).mid)

export default {
  member: {
    // The joining date is derived from `mid`, so it stays the same between requests. For 1001,
    // 1001 * 53 % 600 is 253, which puts it 653 days before the city's start.
    mainPageInfo(context) {
      const { city, member } = context
      const { mid, nickname, avatar } = wanted(context)
      const page = pageFor(context, mid)
      const own = member?.mid === mid
      page.looks++
      if (member && !own) {
        // Removes the member's earlier visit before adding the new one, so coming back moves him
        // to the front and doesn't raise `visitor`. Guests and the owner count in `looks` only.
        page.visits = [{ mid: member.mid, time: city.now() }, ...page.visits.filter((one) => one.mid !== member.mid)]
      }
      const published = getVisiblePosts(city).filter((one) => one.member === mid).length
      return {
        thumb: page.background || '/pictures/scenes/lake.png',
        isdefault: page.background ? '0' : '1',
        useself: own ? '1' : 0,
        avatar,
        nickname,
        main_browse: page.looks,
        visitor: page.visits.length,
        release: published,
        attestation: getStoreAttestation(city, mid, 2),
        createtime: formatDate(city.founded - (400 + ((mid * 53) % 600)) * day),
        is_store: city.stores.some(({ owner }) => owner === mid) ? 1 : 0,
        is_pocket: published ? 1 : 0,
      }
    },

    visitorList(context) {
      const { rows, pages } = paginate(pageFor(context, wanted(context).mid).visits, context.fields.page)
      const list = rows.map(({ mid, time }) => {
        const { avatar, nickname } = context.city.member(mid)
        return { avatar, nickname, update_time: formatDateTime(time) }
      })
      return { list, total: pages }
    },

    // Changes the signed-in member's own profile, whatever `mid` the request has. An empty `img`
    // brings back the default picture.
    setMainBgImg(context) {
      pageFor(context, requireMember(context).mid).background = context.fields.img
    },
  },

  pocket: {
    userList(context) {
      const { city, fields, member } = context
      const { mid } = wanted(context)
      const own = member?.mid === mid
      // The owner can filter by state, and sees each state when `status` is '-1' or missing. Other
      // readers get the state with code 0 whatever they ask for. Deleted posts are left out below
      // in either case.
      const isWanted = ({ state }: Post) =>
        own && ['-1', undefined].includes(fields.status)
          ? true
          : postStates[state] === (own ? Number(fields.status) : 0)
      const theirs = posts(city).filter((one) => one.member === mid && one.state !== 'deleted' && isWanted(one))
      // Sorted by `time`, so a refreshed post moves to the top.
      const { rows, pages } = paginate(
        theirs.toSorted((one, other) => other.time - one.time),
        fields.page,
      )
      // Both functions take the same arguments, so one call below serves either kind of list.
      const listing = own ? toOwnPostListItem : toPostListItem
      return { list: rows.map((post) => listing(city, post, member)), total: pages }
    },

    /** The members who have invited the most people. */
    getSharePageInfo({ city }) {
      // The numbers fall by 7 from place to place: 46, 39, 32 and so on down to 11.
      const ranking = [1006, 1012, 1002, 1013, 1011, 1008].map((mid, at) => ({
        ...city.member(mid),
        invnum: 46 - at * 7,
      }))
      // The ranking holds whole member records, so the list picks three fields and leaves the
      // rest, such as addresses, out of the response.
      return {
        advs: [
          { thumb: '/pictures/scenes/street.png', link: 'pages/mainPages/pocketIInformant/pocketIInformant' },
          { thumb: '/pictures/scenes/market.png', link: 'pages/subPages/postDetails/postDetails?id=11' },
        ],
        title: '谁带来的邻居最多',
        list: ranking.map(({ avatar, nickname, invnum }) => ({ avatar, nickname, invnum })),
      }
    },
  },
} satisfies Actions
