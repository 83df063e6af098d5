/*
 * Types into real forms and checks both what the fields show and what is sent. Text that can't be
 * read stays in its field with a message, and readable text is replaced by its plain form before
 * the request.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('an amount is parsed before the payment, and an unclear amount shows an error', async () => {
  const app = await openApp('pages/subPages/buyOrder/index')
  const field = app.frame.contentDocument!.querySelector<HTMLInputElement>('[placeholder=消费总金额]')!
  field.value = '12.'
  // Only an input event is sent, so the unfinished 12. is not yet shortened to 12 under the user's
  // hands.
  field.dispatchEvent(new Event('input'))
  await app.settle()
  expect(field.value).toBe('12.')

  await app.type('消费总金额', '12..5')
  await app.see('无法识别“12..5”')
  await app.pass(2000)
  await app.tap('付款')
  await app.see('无法识别“12..5”')
  expect(field.value).toBe('12..5')

  // The comma stands before a single digit and so counts as the decimal point: ¥28,5 becomes 28.5.
  await app.type('消费总金额', '¥28,5')
  expect(field.value).toBe('28.5')
  await app.tap('付款')
  expect(app.sent('&p=taxipay&do=pay_order')).toMatchObject([{ money: '28.5' }])
})

test('an ad is not submitted while its text is too long or a field is invalid', async () => {
  const app = await openApp('pages/subPages/postRelease/postRelease?onetype=1&type=11')
  // 1796 characters and the 5 of the ending make 1801, one too many. Cutting off the first five
  // later leaves 1796.
  const text = `${'旧'.repeat(1796)}电话：见下`
  await app.type('内容描述', text)
  await app.see('最多1800个字，已输入1801个')
  await app.tap('确 认 发 布(2.00元)')
  await app.type('内容描述', text.slice(5))
  await app.type('联系电话', '+86 138-0000-1001')

  // If the user hides a field whose text can't be parsed, the text is discarded.
  const charge = async (before: string, now: string) => {
    await app.tap(before, '是否收费')
    await app.tapLast(now)
    await app.tap('确认')
  }
  await charge('否', '是')
  await app.type('请输入具体金额', '五十')
  await app.see('无法识别“五十”')
  await charge('是', '否')
  // The field is back but empty, so the next submission asks for the fee and no longer complains
  // about 五十.
  await charge('否', '是')
  await app.type('请输入备注', '可议价')
  await app.tap('确 认 发 布(2.00元)')
  await app.see('请填写转让费')
  await app.type('请输入具体金额', '50元')
  await app.tap('确 认 发 布(2.00元)')
  const sent = { content: text.slice(5), phone: '13800001001', transfermoney: '50' }
  // The array must match in length too, so this also proves that the two refused taps sent
  // nothing.
  expect(app.sent('&p=pocket&do=release')).toMatchObject([sent])
})
