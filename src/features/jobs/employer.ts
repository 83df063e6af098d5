import { currentStore } from '@/app/member'
import { appState } from '@/app/state'
import type { usePage } from '@/app/usePage'
import { type Id, isOneOf, type LooseList, toArray } from '@/app/values'
import { withQuery } from '@/platform/query'

/** Where all pages about work are. */
export const jobPagesPath = 'pages/subPages2/hirePlatform'

/** Who looks for people, by the query of a page: a store, or without one the member. Links write "null" for no store. */
export function parseEmployer({ sid, flag }: Record<string, string>) {
  const store = sid === 'null' ? '' : (sid ?? '')
  /** A resume in the chat is read as a store, though nobody says which. */
  const isStore = flag ? isOneOf(flag, 2) : Boolean(store)
  const kind = isStore ? 2 : 1
  return {
    store,
    /** 1 a person, 2 a store. */
    kind,
    title: isStore ? '企业招聘' : '个人招聘',
    /** What a list of their jobs is asked with. */
    jobListFields: () => ({
      recruitment_type: kind,
      release_sid: isStore ? store : '',
      release_mid: isStore ? '' : appState.member?.mid,
    }),
    /** Where the form for a new job of theirs is. */
    newJobUrl: withQuery(`${jobPagesPath}/postRecruitment/postRecruitment`, { sid: store || 'null' }),
  }
}
export type Employer = ReturnType<typeof parseEmployer>

/**
 * Who may be meant: where a link names neither a store nor a job, as a bottom menu does, each store that somebody works at, the
 * one that they look after first, and they themselves. Missing where the server doesn't say which.
 */
export async function loadEmployers(
  options: Record<string, string>,
  ask: ReturnType<typeof usePage>['outcome'],
): Promise<Employer[] | undefined> {
  if (options.sid || options.pageId) return [parseEmployer(options)]
  const quietly = { asks: true, quiet: true }
  type Stores = { list?: LooseList<{ storeid: Id; storename: string; status: Id }> }
  const { done, lost } = await ask<Stores>('&p=store&do=userStoreList', {}, quietly)
  if (lost) return
  const stores = toArray(done?.data.list)
    .filter(({ status }) => isOneOf(status, 2))
    .sort((one, other) => Number(isOneOf(other.storeid, currentStore())) - Number(isOneOf(one.storeid, currentStore())))
    .map(({ storeid, storename }) => ({ ...parseEmployer({ sid: String(storeid) }), title: storename }))
  // Not everybody who works at a store looks after its jobs.
  const answers = await Promise.all(
    stores.map((store) =>
      ask('&p=recruit&do=homeList', { ...store.jobListFields(), is_private: 1, is_total: 1, page_index: 1 }, quietly),
    ),
  )
  return [...stores.filter((_, at) => !answers[at].refused), parseEmployer({})]
}
