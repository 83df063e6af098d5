import type { usePage } from '@/app/usePage'
import type { Id, LooseList } from '@/app/values'
import { allEntry, type FilterEntry, normalizeEntries } from './panel'

/** What is special about the filters of a kind of list. */
export interface FilterKind {
  /** The action that loads the filters, where it isn't the usual one. */
  action?: string
  /**
   * Loads the classes of a district, for lists where each has its own. `now` are the classes that are offered at the
   * moment. Undefined without an answer.
   */
  classesOf?: (
    ask: ReturnType<typeof usePage>['fetchData'],
    areaid: Id | undefined,
    now: FilterEntry[],
  ) => Promise<FilterEntry[] | undefined>
  /** A class counts only once a narrower one is chosen, or the panel closes. */
  awaitsNarrower?: true
  /** The list is loaded before the filters: their first district and region count only from the next choice on. */
  listFirst?: true
  /** The districts begin with "全部". */
  everywhere?: true
  /** How many levels of industries there are to choose from; three, unless it says otherwise. */
  industryLevels?: number
}

/** The kinds of lists, by `requestType`. */
export const filterKinds = {
  // posts
  1: {
    listFirst: true,
    async classesOf(ask, areaid, now) {
      const fields = { is_two: 1, is_set: 0, is_ios: 0, areaid }
      const reply = await ask<{ list?: LooseList<FilterEntry> } | FilterEntry[]>('&p=pocket&do=classList', fields)
      // A district without classes of its own answers with a bare list: then the present classes stay.
      if (!reply || Array.isArray(reply.data)) return reply && now
      // Even if there are no classes, "全部" is offered and takes the place of a class chosen in another district.
      return [allEntry, ...normalizeEntries(reply.data?.list)]
    },
  },
  // stores
  2: {
    awaitsNarrower: true,
    async classesOf(ask, areaid) {
      const reply = await ask<LooseList<FilterEntry>>('&p=store&do=cateList', { areaid, type: 1 })
      return reply && (reply.message === '无信息' ? [] : normalizeEntries(reply.data))
    },
  },
  // goods for points
  3: {},
  // business cards
  4: { awaitsNarrower: true, everywhere: true },
  // resumes, and stores that deliver food
  5: {},
  // merchants of the phone book
  6: {},
  // jobs
  7: {},
  // companies
  8: { industryLevels: 1 },
  // members who look for a partner
  9: {},
  // help at home: who needs it, who offers it
  需求列表: { action: '&p=housekeep&do=housekeepSelectInfo&type=1' },
  服务列表: { action: '&p=housekeep&do=housekeepSelectInfo&type=2' },
  // headlines
  文章头条: { action: '&p=headline&do=headlineSelectInfo' },
} satisfies Record<string, FilterKind>

export type RequestType = `${keyof typeof filterKinds}`
