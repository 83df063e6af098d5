import { currentStore } from '@/app/member'
import { appState } from '@/app/state'
import type { usePage } from '@/app/usePage'
import { type Id, itemsOf, type Loose, same } from '@/app/values'
import { withQuery } from '@/platform/query'

/** Where all pages about work are. */
export const hiring = 'pages/subPages2/hirePlatform'

/** Who looks for people, by the query of a page: a store, or without one the member. Links write "null" for no store. */
export function employerOf({ sid, flag }: Record<string, string>) {
  const store = sid === 'null' ? '' : (sid ?? '')
  /** A resume in the chat is read as a store, though nobody says which. */
  const isStore = flag ? same(flag, 2) : Boolean(store)
  const kind = isStore ? 2 : 1
  return {
    store,
    /** 1 a person, 2 a store. */
    kind,
    title: isStore ? '企业招聘' : '个人招聘',
    /** What a list of their jobs is asked with. */
    jobs: () => ({
      recruitment_type: kind,
      release_sid: isStore ? store : '',
      release_mid: isStore ? '' : appState.member?.mid,
    }),
    /** Where the form for a new job of theirs is. */
    newJob: withQuery(`${hiring}/postRecruitment/postRecruitment`, { sid: store || 'null' }),
  }
}
export type Employer = ReturnType<typeof employerOf>

/**
 * Who may be meant: where a link names neither a store nor a job, as a bottom menu does, each store that somebody works at, the
 * one that they look after first, and they themselves. Missing where the server doesn't say which.
 */
export async function employersOf(
  options: Record<string, string>,
  ask: ReturnType<typeof usePage>['outcome'],
): Promise<Employer[] | undefined> {
  if (options.sid || options.pageId) return [employerOf(options)]
  const quietly = { asks: true, quiet: true }
  type Stores = { list?: Loose<{ storeid: Id; storename: string; status: Id }> }
  const { done, lost } = await ask<Stores>('&p=store&do=userStoreList', {}, quietly)
  if (lost) return
  const stores = itemsOf(done?.data.list)
    .filter(({ status }) => same(status, 2))
    .sort((one, other) => Number(same(other.storeid, currentStore())) - Number(same(one.storeid, currentStore())))
    .map(({ storeid, storename }) => ({ ...employerOf({ sid: String(storeid) }), title: storename }))
  // Not everybody who works at a store looks after its jobs.
  const answers = await Promise.all(
    stores.map((store) =>
      ask('&p=recruit&do=homeList', { ...store.jobs(), is_private: 1, is_total: 1, page_index: 1 }, quietly),
    ),
  )
  return [...stores.filter((_, at) => !answers[at].refused), employerOf({})]
}
