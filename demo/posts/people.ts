import { type Actions, type Ask, signedIn } from '../city/actions.ts'
import { day, dayText, minuteText } from '../city/calendar.ts'
import type { Id } from '../city/records.ts'
import { pageOf, records } from '../city/records.ts'
import { checked, postListing } from './listing.ts'
import { ownListing, states } from './own.ts'
import { type Post, posts, shownPosts } from './posts.ts'

/** Who has looked at a member's page, the latest first, and how it looks. */
const pages = records((city) =>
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

function pageFor({ city }: Ask, mid: Id) {
  const known = pages(city).find((one) => String(one.mid) === String(mid))
  if (known) return known
  const page = { mid: city.member(mid).mid, background: '', looks: 0, visits: [] }
  pages(city).push(page)
  return page
}

/** Whose page is asked for: without a name the reader's own. */
const wanted = (ask: Ask) => ask.city.member(ask.fields.mid || signedIn(ask).mid)

/** What members show of themselves. */
export default {
  member: {
    mainPageInfo(ask) {
      const { city, member } = ask
      const { mid, nickname, avatar } = wanted(ask)
      const page = pageFor(ask, mid)
      const own = member?.mid === mid
      page.looks++
      if (member && !own) {
        page.visits = [{ mid: member.mid, time: city.now() }, ...page.visits.filter((one) => one.mid !== member.mid)]
      }
      const published = shownPosts(city).filter((one) => one.member === mid).length
      return {
        thumb: page.background || '/pictures/scenes/lake.png',
        isdefault: page.background ? '0' : '1',
        useself: own ? '1' : 0,
        avatar,
        nickname,
        main_browse: page.looks,
        visitor: page.visits.length,
        release: published,
        attestation: checked(city, mid, 2),
        createtime: dayText(city.founded - (400 + ((mid * 53) % 600)) * day),
        is_store: city.stores.some(({ owner }) => owner === mid) ? 1 : 0,
        is_pocket: published ? 1 : 0,
      }
    },

    visitorList(ask) {
      const { rows, pages } = pageOf(pageFor(ask, wanted(ask).mid).visits, ask.fields.page)
      const list = rows.map(({ mid, time }) => {
        const { avatar, nickname } = ask.city.member(mid)
        return { avatar, nickname, update_time: minuteText(time) }
      })
      return { list, total: pages }
    },

    setMainBgImg(ask) {
      pageFor(ask, signedIn(ask).mid).background = ask.fields.img
    },
  },

  pocket: {
    userList(ask) {
      const { city, fields, member } = ask
      const { mid } = wanted(ask)
      const own = member?.mid === mid
      const isWanted = ({ state }: Post) =>
        own && ['-1', undefined].includes(fields.status) ? true : states[state] === (own ? Number(fields.status) : 0)
      const theirs = posts(city).filter((one) => one.member === mid && one.state !== 'deleted' && isWanted(one))
      const { rows, pages } = pageOf(
        theirs.toSorted((one, other) => other.time - one.time),
        fields.page,
      )
      const listing = own ? ownListing : postListing
      return { list: rows.map((post) => listing(city, post, member)), total: pages }
    },

    /** Who has brought the most neighbours along. */
    getSharePageInfo({ city }) {
      const ranking = [1006, 1012, 1002, 1013, 1011, 1008].map((mid, at) => ({
        ...city.member(mid),
        invnum: 46 - at * 7,
      }))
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
