/*
 * Checks balance gifts from both sides, the giver's and the recipient's. The first test creates a
 * gift, claims a portion as another member and returns to the giver's records, comparing both
 * balances with values taken at the start. The second measures where the characters of an amount
 * are drawn, because the text content alone can't show a reversed order.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../../test/app'

test('a balance gift reaches another member, and its sender sees the unclaimed portions', async () => {
  const app = await openApp('pages/subPages/balance/presentMoney/presentMoney')
  const [giver, neighbour] = app.city.members
  const [before, theirs] = [giver.balance, neighbour.balance]
  await app.tap('创建活动')
  await app.see('请输入活动名称')
  await app.type('请输入活动标题', '冬至汤圆')
  await app.type('填写人数', '3')
  await app.type('0.00', '0.1')
  await app.see('¥0.3')
  await app.tap('创建活动')
  await app.see('即将进行总计金额0.3元,人数为3的余额转赠活动,确认发起？')
  await app.tap('确定')
  await app.see('林夏转赠0.10元')
  const [, claim] = app.text().match(/#\/(\S*transfer_id=\d+)/)!

  // The neighbour opens the link on another phone.
  const { token } = giver
  // The open app keeps its token, so moving the token to the neighbour changes who is signed in.
  // The giver must lose it, or two members would match.
  Object.assign(giver, { token: undefined })
  neighbour.token = token
  await app.visit(claim)
  await app.type('请输入你的姓名', '周伯安')
  await app.type('请输入你的手机号', '12800001002')
  await app.tap('确认')
  await app.see('请输入正确的手机号')
  await app.type('请输入你的手机号', '16800001002')
  await app.tap('确认')
  await app.pass(1000)
  await expect.poll(app.address).toBe('pages/mainPages/index/index')
  expect(neighbour.balance).toBeCloseTo(theirs + 0.1)

  // Hands the session back, since the past gifts belong to the giver.
  Object.assign(neighbour, { token: undefined })
  giver.token = token
  await app.visit('pages/subPages/balance/previous/previous')
  await app.see('转赠数量:3个,剩余2个')
  await app.tap('领取记录', '冬至汤圆')
  await app.see('16800001002')
  // The giver pays for all 3 portions at once, 3 × 0.1 = 0.3, although 2 are unclaimed.
  expect(giver.balance).toBeCloseTo(before - 0.3)
})

test("a text direction character in a nickname doesn't reverse the gift's amount", async () => {
  const app = await openApp('pages/subPages/balance/collectMoney/collectMoney?transfer_id=30601', (city) => {
    city.members[0].nickname = '林夏\u202e'
  })
  await app.see('转赠2.00元')
  const sentence = [...app.window.document.querySelectorAll('p')].find((one) => one.textContent.includes('转赠'))!
  const text = sentence.lastChild as Text
  const positions = [...'2.00元'].map((_, at) => {
    const range = app.window.document.createRange()
    // The text ends with the 5 characters of 2.00元, so `at` 0 to 4 selects one of them at a time.
    range.setStart(text, text.length - 5 + at)
    range.setEnd(text, text.length - 4 + at)
    return range.getBoundingClientRect().left
  })
  expect(positions).toEqual(positions.toSorted((one, other) => one - other))
})
