import { nextTick } from 'vue'
import { topPage } from '@/platform/pageStack'
import { untilCalledOff } from '@/platform/popups'
import { prompts, showMessage } from '@/platform/prompts'
import { type Conflict, isAlike, type mergingForm } from './mergeForm'
import { once } from './once'
import { outcomeOf } from './requests'
import { requireSignIn } from './session'
import { appState } from './state'
import { lostAnswers } from './usePage'

/** See `Loaded.sends`. */
export type Sends = ReturnType<typeof sendsFrom>

/**
 * The `sends` of a load, which `ask` asks anew. A price may have changed since the page asked for it: so the server is asked again
 * after the tap. Where the request or its terms are different then, nothing goes out before its user has read that. Into a `form`
 * the changes of others are merged without a word, unless both have changed the same field.
 */
export const sendsFrom =
  (ask: (quiet: boolean) => Promise<unknown>, hasFailed: () => boolean, form?: ReturnType<typeof mergingForm>) =>
  <A extends unknown[], R extends object>(
    // biome-ignore lint/suspicious/noConfusingVoidType: whoever has told what is missing just returns
    build: (...given: A) => R | false | undefined | void,
    send: (request: R, ...given: A) => Promise<unknown>,
    /** `terms`: what else somebody agrees to by the tap, in the words of the page, such as "¥12.00". */
    { terms = () => '', forGood }: { terms?: () => string | undefined; forGood?: boolean } = {},
  ) =>
    once(
      async (...given: A) => {
        const page = topPage()!
        const before = build(...given)
        const termsBefore = terms()
        if (!before) return
        // Without a sign-in the page shows other points, which would look like a change.
        if (appState.member && !requireSignIn(page)) return
        const member = appState.member && outcomeOf('&p=member&do=memberInfo', {}, { page })
        // Under a cover: nobody leaves the page or changes anything on it meanwhile.
        const isAsked = await untilCalledOff(Promise.all([ask(false), member]))
        if (!isAsked || hasFailed() || page !== topPage()) return
        await nextTick()
        const request = build(...given)
        if (!request) {
          // What was chosen may have gone, which `build` doesn't always tell.
          if (!prompts.toast && !prompts.modals.length) void showMessage('有变动，请核对后再提交')
          return
        }

        const isNew = terms() !== termsBefore || (!form && !isAlike(before, request))
        const news = isNew ? ['有变动，请核对后再提交', terms()] : []
        const conflicts = form?.conflicts.splice(0) ?? []
        if (conflicts.length) news.push('别人刚刚也改了这里，再次提交将以您填写的为准', ...conflicts.map(conflictText))
        if (news.length) return void showMessage(news.filter(Boolean).join('\n'))

        page.userWaits = true
        const lostBefore = lostAnswers.value
        const result = await send(request, ...given)
        // If the answer got lost, a new row may have an id by now: without that it would be added again.
        if (form && lostAnswers.value > lostBefore && page === topPage()) {
          await untilCalledOff(ask(true))
          form.conflicts = []
        }
        return result
      },
      { forGood },
    )

/** "大碗：17（您填写的是300）". Choices are kept as numbers, which say nothing: only a named row, or what stands in a field, is told. */
function conflictText({ row, isGone, ours, theirs }: Conflict) {
  if (isGone) return `${row}：已被删除`
  const frame = topPage()!.scrollArea!.parentElement!
  const fields = [...frame.querySelectorAll<HTMLInputElement>('input:not([type=password]), textarea')]
  // Several may hold the same.
  const labels = fields
    .filter(({ value, offsetParent }) => offsetParent && value && value === ours)
    .map((field) => field.labels?.[0]?.textContent || field.placeholder)
  const name = row || labels.join('/')
  return name && typeof theirs !== 'object' ? `${name}：${theirs ?? ''}（您填写的是${ours ?? ''}）` : ''
}
