import { nextTick } from 'vue'
import { topPage } from '@/platform/pageStack'
import { waitUnlessCancelled } from '@/platform/popups'
import { prompts, showAlert } from '@/platform/prompts'
import { type Conflict, type createFormMerger, isSameValue } from './mergeForm'
import { sendRequest } from './requests'
import { requireSignIn } from './session'
import { appState } from './state'
import { useAction } from './useAction'
import { lostResponses } from './usePage'

/** See `Loaded.checkedAction`. */
export type CheckedAction = ReturnType<typeof createCheckedAction>

/**
 * Creates the `checkedAction` of a load. After a tap, `reload` loads the data again, because a price may have changed.
 * If the request or its terms are then different, the user is told, and nothing is sent. In a `form`, other people's
 * changes are merged without a message, except conflicts.
 */
export const createCheckedAction =
  (
    reload: (quiet: boolean) => Promise<unknown>,
    hasFailed: () => boolean,
    form?: ReturnType<typeof createFormMerger>,
  ) =>
  <A extends unknown[], R extends object>(
    // biome-ignore lint/suspicious/noConfusingVoidType: `build` may return nothing
    build: (...given: A) => R | false | undefined | void,
    send: (request: R, ...given: A) => Promise<unknown>,
    /** `terms` returns what else the user accepts with the tap, as shown on the page, such as "¥12.00". */
    { terms = () => '', lockOnSuccess }: { terms?: () => string | undefined; lockOnSuccess?: boolean } = {},
  ) =>
    useAction(
      async (...given: A) => {
        const page = topPage()!
        const before = build(...given)
        const termsBefore = terms()
        if (!before) return
        const { toast } = prompts
        // If the sign-in has expired, renew it first. Otherwise the page would load as for a guest, with other points,
        // which would look like a change.
        if (appState.member && !requireSignIn(page)) return
        const member = appState.member && sendRequest('&p=member&do=memberInfo', {}, { page })
        // Cover the page, so that the user can't leave or change it while the data loads.
        const isAsked = await waitUnlessCancelled(Promise.all([reload(false), member]))
        if (!isAsked || hasFailed() || page !== topPage()) return
        await nextTick()
        const request = build(...given)
        if (!request) {
          // The selected item may no longer exist. `build` doesn't always tell the user. A toast from before this tap
          // doesn't count.
          const isTold = (prompts.toast && prompts.toast !== toast) || prompts.modals.length
          if (!isTold) void showAlert('有变动，请核对后再提交')
          return
        }

        const isNew = terms() !== termsBefore || (!form && !isSameValue(before, request))
        const news = isNew ? ['有变动，请核对后再提交', terms()] : []
        news.push(...conflictTexts('别人刚刚也改了这里，再次提交将以您填写的为准', form?.conflicts.splice(0)))
        if (news.length) return void showAlert(news.filter(Boolean).join('\n'))

        page.userWaits = true
        const lostBefore = lostResponses.value
        const result = await send(request, ...given)
        // If the response got lost, the server may have saved a new row and given it an id. Load the form again to get
        // the id. Without it, the next tap would add the row twice.
        if (form && lostResponses.value > lostBefore && page === topPage()) {
          await waitUnlessCancelled(reload(true))
          form.conflicts = []
        }
        return result
      },
      { lockOnSuccess },
    )

/**
 * Returns the lines of a message about conflicts. `heading` says that the user's values will be saved. That isn't true
 * for deleted rows, so they come before it.
 */
export function conflictTexts(heading: string, conflicts: Conflict[] = []) {
  const gone = conflicts.filter(({ isGone }) => isGone)
  const changed = conflicts.filter(({ isGone }) => !isGone)
  return [
    ...gone.map(({ row }) => `${row || '您修改的内容'}：已被删除`),
    ...(changed.length ? [heading, ...changed.map(conflictText)] : []),
  ]
}

/**
 * Returns a text such as "大碗：17（您填写的是300）" (large bowl: 17, you entered 300). Selected values are ids, which mean
 * nothing to the user, so only named rows and text fields are described.
 */
function conflictText({ row, ours, theirs }: Conflict) {
  const frame = topPage()!.scrollArea!.parentElement!
  const fields = [...frame.querySelectorAll<HTMLInputElement>('input:not([type=password]), textarea')]
  // Several fields may have the same value.
  const labels = fields
    .filter(({ value, offsetParent }) => offsetParent && value && value === ours)
    .map((field) => field.labels?.[0]?.textContent || field.placeholder)
  const name = row || labels.join('/')
  return name && typeof theirs !== 'object' ? `${name}：${theirs ?? ''}（您填写的是${ours ?? ''}）` : ''
}
