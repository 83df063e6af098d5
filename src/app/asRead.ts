import { watch } from 'vue'
import { topPage } from '@/platform/pages'
import { showMessage, whileLoading } from '@/platform/prompts'
import type { Loaded } from './page'

const until = (isSo: () => boolean) => new Promise<unknown>((done) => watch(isSo, done, { once: true }))

/**
 * What somebody has read is what happens: asks how things stand before something goes out that hangs on them. `shown` has what
 * counts of what the page says, by its name. Where some of it has changed the user is told, and reads it first; false also
 * when no answer came, or the user has opened another page meanwhile, such as to choose another address.
 */
export async function asRead(reply: Loaded<object>, shown: () => Record<string, unknown> = () => ({})) {
  const page = topPage()
  const read = shown()
  void reply.ask()
  await until(() => !reply.loading)
  if (reply.failed || page !== topPage()) return false
  const now = shown()
  const changed = Object.keys(now).filter((name) => JSON.stringify(now[name]) !== JSON.stringify(read[name]))
  if (changed.length) await showMessage(`${changed.join('、')}有变动，请核对后再提交`)
  return !changed.length
}

/**
 * The same for a form that changes something: nobody leaves it between a tap on its button and its sending, and loses what was
 * typed there. Whoever doesn't want to wait calls it off.
 */
export async function formAsRead(...given: Parameters<typeof asRead>) {
  const page = topPage()!
  let callOff!: () => void
  const calledOff = new Promise<boolean>((answer) => {
    callOff = () => answer(false)
  })
  page.closers.add(callOff)
  const ask = () => Promise.race([asRead(...given), calledOff])
  const isAsRead = await whileLoading('', ask, () => page === topPage(), callOff)
  page.closers.delete(callOff)
  return isAsRead
}
