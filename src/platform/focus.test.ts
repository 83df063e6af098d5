/*
 * Follows the focus through popups, a second page and a dialog on real pages. Each step compares
 * the focused element with the expected one, and `waits` tells whether the top page is inert.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

test('a popup takes the focus, disables the page, and returns the focus when it closes', async () => {
  const app = await openApp('parts?name=Prompts')
  const { document } = app.window
  const focused = () => document.activeElement as HTMLElement
  const press = async (key: string) => {
    focused().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
    await app.settle()
  }
  // `inert` may sit on an ancestor of the page body, so the whole chain is searched.
  const waits = () => Boolean(document.querySelector('.page:not(.covered) .page-body')!.closest('[inert]'))

  await app.tap('短信绑定手机')
  await app.see('获取验证码')
  expect([focused().ariaLabel?.slice(0, 5), waits()]).toEqual(['绑定手机号', true])
  await press('Escape')
  expect([focused().innerText, waits()]).toEqual(['短信绑定手机', false])

  await app.tap('联系商家')
  // Both attributes hold ids, so the texts are looked up by id before they are compared.
  const texts = ['aria-labelledby', 'aria-describedby'].map((by) => focused().getAttribute(by)!)
  expect(texts.map((id) => document.getElementById(id)!.innerText).join()).toContain('0571-8866-1000')
  await press('Escape')
  expect([focused().innerText, waits(), app.outside]).toEqual(['联系商家', false, []])

  await app.tap('下一页')
  expect(focused().matches('.page:not(.covered) > .page-body')).toBe(true)
  expect([focused().ariaLabel, document.title]).toEqual(['零件', '青澜生活'])
  await app.goBack()
  expect(focused().innerText).toBe('下一页')

  // A button also loses the focus when it is disabled for a while.
  focused().blur()
  // After the blur the key event starts at the body, which makes the handler focus the remembered
  // button again.
  await press('Enter')
  expect(focused().innerText).toBe('下一页')
})

test('a dialog with a single button puts the focus on that button', async () => {
  const app = await openApp('pages/mainPages/payment/payment')
  await app.see('没有找到要支付的订单')
  // An alert dialog with one button starts with that button as its remembered place.
  expect((app.window.document.activeElement as HTMLElement).innerText).toBe('确定')
})
