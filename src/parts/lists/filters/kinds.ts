import type { usePage } from '@/app/usePage'
import type { LooseList, Value } from '@/app/values'
import { allEntry, type FilterEntry, normalizeEntries } from './panel'

/** The settings of `ServerFilterBar` for one kind of list. */
export interface FilterKind {
  /** The action that loads the filters. Default: `&do=SelectInfo`. */
  action?: string
  /**
   * Loads the categories of a district, for lists where each district has its own. `now` contains the current
   * categories. Returns undefined if the request failed.
   */
  classesOf?: (
    fetchData: ReturnType<typeof usePage>['fetchData'],
    areaid: Value | undefined,
    now: FilterEntry[],
  ) => Promise<FilterEntry[] | undefined>
  /** A category with subcategories takes effect only when a subcategory is selected or the panel closes. */
  needsSubcategory?: true
  /**
   * The list is loaded before its filters. The initial district and region take effect only with the user's next
   * selection.
   */
  listFirst?: true
  /** The first option in the panel for districts is 全部 (all). */
  everywhere?: true
  /** Number of industry levels. Default: 3. */
  industryLevels?: number
}

/** The keys are the values of `requestType`. */
export const filterKinds = {
  // posts
  1: {
    listFirst: true,
    async classesOf(fetchData, areaid, now) {
      const fields = { is_two: 1, is_set: 0, is_ios: 0, areaid }
      const reply = await fetchData<{ list?: LooseList<FilterEntry> } | FilterEntry[]>('&p=pocket&do=classList', fields)
      // If a district has no categories of its own, the response is an array. Then keep the current categories.
      if (!reply || Array.isArray(reply.data)) return reply && now
      // Always offer 全部 (all), even without any categories. It replaces a category that was selected in another
      // district.
      return [allEntry, ...normalizeEntries(reply.data?.list)]
    },
  },
  // stores
  2: {
    needsSubcategory: true,
    async classesOf(fetchData, areaid) {
      const reply = await fetchData<LooseList<FilterEntry>>('&p=store&do=cateList', { areaid, type: 1 })
      return reply && (reply.message === '无信息' ? [] : normalizeEntries(reply.data))
    },
  },
  // goods for points
  3: {},
  // business cards
  4: { needsSubcategory: true, everywhere: true },
  // resumes, and takeout stores
  5: {},
  // merchants of the phone book
  6: {},
  // jobs
  7: {},
  // companies
  8: { industryLevels: 1 },
  // dating profiles
  9: {},
  // homemaking: requests and services
  需求列表: { action: '&p=housekeep&do=housekeepSelectInfo&type=1' },
  服务列表: { action: '&p=housekeep&do=housekeepSelectInfo&type=2' },
  // headlines
  文章头条: { action: '&p=headline&do=headlineSelectInfo' },
} satisfies Record<string, FilterKind>

export type RequestType = `${keyof typeof filterKinds}`
