import { currentStore } from '@/app/member'
import { appState } from '@/app/state'
import type { usePage } from '@/app/usePage'
import { isOneOf, type LooseList, toArray, type Value } from '@/app/values'
import { withQuery } from '@/platform/query'

export const jobPagesPath = 'pages/subPages2/hirePlatform'

/**
 * Reads the employer from a page's query: the store `sid` or, without a store, the member. Links write "null" for no
 * store.
 */
export function parseEmployer({ sid, flag }: Record<string, string>) {
  const store = sid === 'null' ? '' : (sid ?? '')
  /** A resume in the chat opens with `flag` 2 (store), but without `sid`. */
  const isStore = flag ? isOneOf(flag, 2) : Boolean(store)
  const kind = isStore ? 2 : 1
  return {
    store,
    /** 1: member, 2: store. */
    kind,
    title: isStore ? '企业招聘' : '个人招聘',
    /** Request fields for the list of the employer's jobs. */
    jobListFields: () => ({
      recruitment_type: kind,
      release_sid: isStore ? store : '',
      release_mid: isStore ? '' : appState.member?.mid,
    }),
    newJobUrl: withQuery(`${jobPagesPath}/postRecruitment/postRecruitment`, { sid: store || 'null' }),
  }
}
export type Employer = ReturnType<typeof parseEmployer>

/**
 * Returns the employer in the page's address. Links of a bottom menu contain none: then returns all stores whose jobs
 * the member can manage, the current store first, and the member. Returns undefined if the response is lost.
 */
export async function loadEmployers(
  options: Record<string, string>,
  request: ReturnType<typeof usePage>['request'],
): Promise<Employer[] | undefined> {
  if (options.sid || options.pageId) return [parseEmployer(options)]
  const quietly = { readOnly: true, quiet: true }
  type Stores = { list?: LooseList<{ storeid: Value; storename: string; status: Value }> }
  const { done, lost } = await request<Stores>('&p=store&do=userStoreList', {}, quietly)
  if (lost) return
  const stores = toArray(done?.data.list)
    .filter(({ status }) => isOneOf(status, 2))
    .sort((one, other) => Number(isOneOf(other.storeid, currentStore())) - Number(isOneOf(one.storeid, currentStore())))
    .map(({ storeid, storename }) => ({ ...parseEmployer({ sid: String(storeid) }), title: storename }))
  // Find the stores whose jobs the member can manage: the server refuses this request to all other clerks.
  const answers = await Promise.all(
    stores.map((store) =>
      request(
        '&p=recruit&do=homeList',
        { ...store.jobListFields(), is_private: 1, is_total: 1, page_index: 1 },
        quietly,
      ),
    ),
  )
  return [...stores.filter((_, at) => !answers[at].refused), parseEmployer({})]
}
