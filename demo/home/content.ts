/*
 * Builds the content sections of pages from the current state of the city. Each function returns a
 * `Section` with an id, a style and data, which for some is a plain array and for others goes
 * through `toKeyedRecord`. Sections that take the context put their rows in directly. The tab
 * sections hold no rows: most of their tabs carry a `request_link` with `p` and `do`, the two
 * fields by which handleRequest.ts finds the action that supplies the list.
 */
import type { ActionContext } from '../city/actions.ts'
import type { Section } from '../city/area.ts'
import { cityCentre, distance, parsePlace } from '../city/places.ts'
import { getMemberPriceRate } from '../city/stores.ts'
import { goodsPageUrl } from '../goods/goodsCards.ts'
import { getOpenJobs, toJobListItem } from '../jobs/jobs.ts'
import { getHiringCompanies } from '../jobs/recruit.ts'
import { resumes as allResumes, serializeResume } from '../jobs/resumes.ts'
import { toPostListItem } from '../posts/listing.ts'
import { getVisiblePosts } from '../posts/posts.ts'
import { toStoreListItem } from '../stores/listing.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { toKeyedRecord } from './sections.ts'

const grey = '#f7f7f7'

/** The nearest stores with a profile. `classes` filters by the first digits of the category: 1 is food. */
export function storesSection(
  { city, fields }: ActionContext,
  id: string,
  count = 4,
  classes = '',
  style: object = {},
): Section {
  // Without a place in the request, distances are measured from the city centre, so the stores can
  // still be sorted.
  const here = parsePlace(fields) ?? cityCentre
  // Filtering first makes a new array, so the sort leaves `city.stores` in its own order. An empty
  // `classes` lets every category through, while '1' keeps 101 but not 401. Stores whose profile
  // is `bare` don't use up places in `count`.
  const near = city.stores
    .filter((one) => String(one.cate).startsWith(classes) && !getStoreProfile(city, one.id).bare)
    .sort((one, other) => distance(here, one) - distance(here, other))
    .slice(0, count)
  // The caller's style is spread last and can replace the grey background.
  return {
    id,
    style: { bgColor: grey, ...style },
    data: toKeyedRecord(near.map((one) => toStoreListItem(city, one, here))),
  }
}

/**
 * The posts are cut to `count` before they are converted, so only those shown are serialized. The
 * default id suits one such section; a page with two needs to pass its own.
 */
export const postsSection = ({ city, member }: ActionContext, id = 'Suprapalmar_posts', count = 2): Section => ({
  id,
  style: { bgColor: grey },
  data: toKeyedRecord(
    getVisiblePosts(city)
      .slice(0, count)
      .map((post) => toPostListItem(city, post, member)),
  ),
})

/**
 * Shared by the three kinds of tab sections below, so a change here shows in all of them.
 */
const colours = { marginBottom: 0, background: grey, selectBg: '#cc3522', defaultBg: '#5a6068' }

/** Tabs with a list each. `type` selects the component for its rows, `module` the request. */
export const listTabsSection = (...rows: [nickname: string, type: string, module: string][]): Section => ({
  id: 'options',
  style: colours,
  data: toKeyedRecord(
    rows.map(([nickname, type, module]) => ({
      nickname,
      type,
      request_link: `p=${module}&do=${module === 'pocket' ? 'infoList' : 'homeList'}`,
    })),
  ),
})

/** One list, with a tab for each sort order and a filter by category. */
export const sortTabsSection = (
  goods_type: string,
  names: string,
  class_list: { id: number; name: string }[] = [],
): Section => ({
  id: 'options2',
  params: { goods_type, class_list: class_list.map(({ id, name }) => ({ id: String(id), title: name })) },
  style: colours,
  data: toKeyedRecord(
    names.split(' ').map((name, at) => ({ name, request_link: `p=${goods_type}&do=homeList`, orders: at + 1 })),
  ),
})

/** All stores, with a tab for each sort order. */
export const storeTabsSection = (): Section => ({
  id: 'options3',
  style: colours,
  data: toKeyedRecord(['离我最近', '人气最高', '评分最高'].map((title, at) => ({ title, order: at + 1 }))),
})

/**
 * The price combines points and money, and the money is left out when it is zero: 300 points and 5
 * yuan give '300', the city's word for points and '+5元'. The data is a plain array here, without
 * `toKeyedRecord`.
 */
export const pointsGoodsSection = ({ city }: ActionContext, id: string): Section => ({
  id,
  style: { bgColor: grey, padding: 8, margin: 12, marginBottom: 8 },
  data: city.goodsOnSale
    .filter(({ kind }) => kind === 'consumption')
    .slice(0, 4)
    .map((one) => ({
      url: goodsPageUrl(one),
      thumb: one.picture,
      title: one.name,
      price_text: `${one.points}${city.words.credittext}${one.price ? `+${one.price}元` : ''}`,
      old_price: one.oldPrice,
      pv: one.likes,
    })),
})

/** Stores that give card holders a discount on the bill. */
export const cardDiscountsSection = ({ city, fields }: ActionContext): Section => ({
  id: 'discount_card',
  style: { background: grey, marginBottom: 8 },
  data: toKeyedRecord(
    city.stores
      .filter(({ cardDiscount }) => cardDiscount)
      .slice(0, 4)
      .map((store) => {
        // Unlike `storesSection`, this passes on the parsed place without falling back to the city
        // centre. Within this callback `distance` is the value from the list item and hides the
        // imported function.
        const { shop_url, distance } = toStoreListItem(city, store, parsePlace(fields))
        return {
          id: store.id,
          sid: store.id,
          name: store.name,
          logo: store.logo,
          distance,
          limit: '每桌限用一次，酒水除外',
          discount: getMemberPriceRate(store, city.now()),
          activediscount: getMemberPriceRate(store, city.now()),
          is_link: '1',
          payonline: '1',
          shop_url,
        }
      }),
  ),
})

/**
 * `surplus` and `use_where` depend on the position in the list, not on the goods: the three rows
 * get a surplus of 2, 1 and 2, and just the middle one has `use_where` 0. Reordering the shelf
 * therefore moves these values to other packs.
 */
export const giftPacksSection = ({ city }: ActionContext): Section => ({
  id: 'packages',
  style: { bgColor: grey, marginBottom: 8 },
  data: toKeyedRecord(
    city.goodsOnSale
      .filter(({ kind }) => kind === 'packages')
      .slice(0, 3)
      .map((one, at) => ({
        url: goodsPageUrl(one),
        name: one.name,
        newlimit: '每月一次，',
        surplus: 2 - (at % 2),
        shop_logo: city.store(one.store).logo,
        storename: city.store(one.store).name,
        price: one.price,
        use_where: at === 1 ? 0 : 1,
      })),
  ),
})

/**
 * Takes the first three open jobs in the order `getOpenJobs` gives them, as a plain array.
 */
export const jobsSection = ({ city }: ActionContext): Section => ({
  id: 'recruit_recruit',
  style: { bgColor: grey, labelColor: '#2f6fc0', labelBgColor: '#eaf1fb' },
  data: getOpenJobs(city)
    .slice(0, 3)
    .map((job) => toJobListItem(city, job)),
})

/**
 * The id comes from the caller, while the title is fixed. At most five companies are shown.
 */
export const companiesSection = ({ city }: ActionContext, id: string): Section => ({
  id,
  params: { title: '正在招人' },
  style: { bgColor: grey, marginBottom: 8 },
  data: getHiringCompanies(city).slice(0, 5),
})

/**
 * Resumes are cut to three before `serializeResume` runs, so the rest are never converted.
 */
export const resumesSection = ({ city }: ActionContext): Section => ({
  id: 'recruit_resume',
  style: { bgColor: grey, labelColor: '#1f9d61', labelBgColor: '#e8f5ee' },
  data: allResumes(city)
    .slice(0, 3)
    .map((one) => serializeResume(city, one)),
})
