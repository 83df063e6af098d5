import { nextTick } from 'vue'
import { topPage } from '@/platform/pageStack'
import { waitUnlessCancelled } from '@/platform/popups'
import { prompts, showMessage } from '@/platform/prompts'
import { type Conflict, type createFormMerger, isSameValue } from './mergeForm'
import { sendRequest } from './requests'
import { requireSignIn } from './session'
import { appState } from './state'
import { useAction } from './useAction'
import { lostResponses } from './usePage'

/** See `Loaded.sends`. */
export type CheckedAction = ReturnType<typeof createCheckedAction>

/**
 * Makes the `sends` of a load. After a tap, `ask` loads the data again, since a price may have changed. If the request or its terms
 * then differ, the user reads that first, and nothing is sent. In a `form`, the changes of others are merged silently, except
 * conflicts.
 */
export const createCheckedAction =
  (ask: (quiet: boolean) => Promise<unknown>, hasFailed: () => boolean, form?: ReturnType<typeof createFormMerger>) =>
  <A extends unknown[], R extends object>(
    // biome-ignore lint/suspicious/noConfusingVoidType: whoever has told what is missing just returns
    build: (...given: A) => R | false | undefined | void,
    send: (request: R, ...given: A) => Promise<unknown>,
    /** `terms`: what else somebody agrees to by the tap, in the words of the page, such as "¥12.00". */
    { terms = () => '', forGood }: { terms?: () => string | undefined; forGood?: boolean } = {},
  ) =>
    useAction(
      async (...given: A) => {
        const page = topPage()!
        const before = build(...given)
        const termsBefore = terms()
        if (!before) return
        // For a guest the page shows other points, which would look like a change: so an expired sign-in is renewed first.
        if (appState.member && !requireSignIn(page)) return
        const member = appState.member && sendRequest('&p=member&do=memberInfo', {}, { page })
        // A cover keeps the user from leaving or changing the page meanwhile.
        const isAsked = await waitUnlessCancelled(Promise.all([ask(false), member]))
        if (!isAsked || hasFailed() || page !== topPage()) return
        await nextTick()
        const request = build(...given)
        if (!request) {
          // The user's choice may be gone, which `build` doesn't always tell.
          if (!prompts.toast && !prompts.modals.length) void showMessage('有变动，请核对后再提交')
          return
        }

        const isNew = terms() !== termsBefore || (!form && !isSameValue(before, request))
        const news = isNew ? ['有变动，请核对后再提交', terms()] : []
        const conflicts = form?.conflicts.splice(0) ?? []
        if (conflicts.length) news.push('别人刚刚也改了这里，再次提交将以您填写的为准', ...conflicts.map(conflictText))
        if (news.length) return void showMessage(news.filter(Boolean).join('\n'))

        page.userWaits = true
        const lostBefore = lostResponses.value
        const result = await send(request, ...given)
        // If the answer got lost, a new row may have an id by now, and without it would be added twice: so the form loads again.
        if (form && lostResponses.value > lostBefore && page === topPage()) {
          await waitUnlessCancelled(ask(true))
          form.conflicts = []
        }
        return result
      },
      { forGood },
    )

/** "大碗：17（您填写的是300）". Choices are kept as numbers, which say nothing: only a named row, or what stands in a field, is told. */
export function conflictText({ row, isGone, ours, theirs }: Conflict) {
  if (isGone) return `${row}：已被删除`
  const frame = topPage()!.scrollArea!.parentElement!
  const fields = [...frame.querySelectorAll<HTMLInputElement>('input:not([type=password]), textarea')]
  // Several fields may have the same value.
  const labels = fields
    .filter(({ value, offsetParent }) => offsetParent && value && value === ours)
    .map((field) => field.labels?.[0]?.textContent || field.placeholder)
  const name = row || labels.join('/')
  return name && typeof theirs !== 'object' ? `${name}：${theirs ?? ''}（您填写的是${ours ?? ''}）` : ''
}
