import { nextTick, watch } from 'vue'
import { aroundTap, type OpenPage, topPage } from '@/platform/pages'
import { untilCalledOff } from '@/platform/popups'
import { showMessage } from '@/platform/prompts'
import type { Loaded } from './load'
import { once } from './once'
import { outcomeOf } from './service'
import { requireSignIn } from './session'
import { words } from './words'

/** Counts down by itself, passes by, or changes with what others buy. */
const runs = '[role=timer], [role=marquee], [aria-live=off]'

const nameOf = (field: HTMLInputElement) => field.labels?.[0]?.textContent || field.placeholder

/** What somebody reads on a page or a sheet: texts, fields and what is chosen, each with the row in which it stands. */
function said(around?: Element) {
  const rows = new Map<string, string>()
  if (!around?.isConnected) return rows
  const add = (text: string, where: Element) => {
    if (where.closest(runs)) return
    let one = text
    // What stands there twice counts twice.
    while (rows.has(one)) one += ' '
    rows.set(one, rowOf(text, where))
  }
  const texts = document.createTreeWalker(around, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const where = texts.currentNode.parentElement!
    const text = texts.currentNode.textContent!.trim()
    if (text) add(text, where)
    if (text && where.closest('[aria-pressed=true]')) add(`${text} √`, where)
  }
  for (const field of around.querySelectorAll<HTMLInputElement>('input, textarea, [role=switch]')) {
    add(`${nameOf(field)} ${field.ariaChecked ?? (field.type === 'checkbox' ? field.checked : field.value)}`, field)
  }
  return rows
}

/** The row in which something stands, as it reads now; a field by its name and what it holds. */
function rowOf(text: string, where: Element): string {
  if (where.matches('input:not([type=checkbox]):not([type=password]), textarea')) return text
  const read = (where.textContent ?? '').replace(/\s+/g, ' ').trim()
  return !/\p{Lo}/u.test(read) && where.parentElement && !where.matches('.row')
    ? rowOf(text, where.parentElement)
    : read
}

/** What others have written into fields that were typed into here, where what was typed tells which field that is. */
const writtenByOthers = ({ collides = [] }: Loaded<object>, around?: Element) =>
  collides.flatMap(([ours, theirs]) => {
    const all = around?.querySelectorAll<HTMLInputElement>('input:not([type=password]), textarea') ?? []
    const fields = [...all].filter(({ value }) => value && value === String(ours))
    return fields.length === 1 ? `${nameOf(fields[0])}：${theirs ?? ''}` : []
  })

/** Ends once the newest question of a load or a list that asks has its answer, however long that takes. */
export const answered = (reply: { loading?: boolean }) =>
  new Promise<unknown>((done) => watch(() => !reply.loading, done, { once: true }))

/** Also where it is in points. People and places may be called 元, too. */
export const namesPrice = (row: string) => /¥|\d\s?元/.test(row) || row.includes(words.credittext)

/**
 * Asks how things stand, under a cover: nobody leaves the page or changes anything on it meanwhile, and whoever doesn't want to
 * wait calls it off. Where the page says something else then, its user reads that first. If only some rows matter, nothing is
 * asked where there are none.
 */
export async function isAsSaid(page: OpenPage, replies: Loaded<object>[], matters?: (row: string) => boolean) {
  if (!replies.length) return true
  await nextTick()
  // The button itself may be another one afterwards.
  const around = aroundTap()
  const before = said(around)
  if (matters && ![...before.values()].some(matters)) return true
  const answers = replies.map((reply) => {
    // Whoever has tapped waits for it.
    page.expects = true
    void reply.ask()
    return answered(reply)
  })
  if (!(await untilCalledOff(Promise.all(answers))) || replies.some(({ failed }) => failed) || page !== topPage())
    return false
  await nextTick()
  const now = said(around)
  const lacks = (all: Map<string, string>, other: Map<string, string>, says = '') =>
    [...other]
      .filter(([text, row]) => !all.has(text) && (matters?.(row) ?? row))
      .map(([, row]) => says + row.slice(0, 40))
  const changed = lacks(before, now)
  // A sheet that has closed behind the tap says nothing any more.
  if (!changed.length && now.size) changed.push(...lacks(now, before, '已没有：'))
  const news = changed.length ? ['有变动，请核对后再提交', ...new Set(changed.slice(0, 3))] : []
  for (const reply of replies.filter(({ collides }) => collides)) {
    news.push('别人刚刚也改了这里，再次提交将以您填写的为准', ...writtenByOthers(reply, around))
    reply.collides = undefined
  }
  if (news.length && page.user) {
    // A sign-in that has run out changes what pages say, too, such as one's points: its user only has to sign in again.
    const asked = outcomeOf('&p=member&do=memberInfo', {}, { asker: page })
    if (!(await untilCalledOff(asked)) || !requireSignIn(page)) return false
  }
  if (news.length) await showMessage(news.join('\n'))
  // Whoever has tapped also waits for what is asked on the way.
  page.expects = page.asSaid = !news.length
  return page.asSaid
}

/** The `sends` of a load. */
export const sending =
  (reply: Loaded<object>): Loaded<object>['sends'] =>
  (build, send, options) =>
    once(async (...given) => {
      const page = topPage()!
      if (!build(...given) || !(await isAsSaid(page, [reply]))) return
      const request = build(...given)
      if (!request) return
      const { unanswered } = page
      const result = await send(request, ...given)
      // What failed since, or is under way, has been asked anew already.
      const isAsked = reply.failed || reply.loading
      if (reply.isForm && page.unanswered > unanswered && !isAsked && page === topPage()) {
        // What was added may have its number by now: corrected without it, it would be added again.
        await untilCalledOff(reply.ask())
        // Nobody else has changed what was just sent: servers write it in their own way.
        reply.collides = undefined
      }
      return result
    }, options)
