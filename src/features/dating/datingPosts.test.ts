/*
 * Plays through dating posts, comments and the matchmaker's application and commission, from the
 * taps on the page to the records in the demo city. Several tests use `app.loseResponse` to drop
 * the answer to a request and then check that the member can carry on without creating a second
 * record. Reviews take time, so `app.pass` lets a minute go by before a test expects the decision.
 */
import { expect, test } from 'vitest'
import { dynamicComments, dynamics, matchmakers, people } from '../../../demo/dating/data'
import { payouts } from '../../../demo/wallet/withdrawals'
import { openApp } from '../../../test/app'

const dating = 'pages/subPages2/blindDate'

test('a rejected dating post can be corrected, and other members can comment on it', async () => {
  const app = await openApp(`${dating}/dynamics/myself`)
  await app.tap('写动态')
  await app.type('请输入动态信息', '下雨了')
  app.loseResponse('dynamicEdit')
  await app.tap('发布')
  await app.tap('确定')
  await app.type('请输入动态信息', '湖边捡到一把伞，打 13800001001')
  await app.tap('发布')
  await app.see('审核中')
  await app.pass(60_000)
  await app.tap('未通过')
  await app.see('文字里留了号码')
  await app.tap('编辑')
  await app.see('文字里留了号码')
  await app.type('请输入动态信息', '湖边捡到一把红伞')
  await app.tap('发布')
  await app.see('审核中')
  await app.pass(60_000)
  // The rejected text starts with the same words, so a correction saved as a separate post would
  // give two matches here instead of one.
  expect(dynamics(app.city).filter(({ content }) => content.startsWith('湖边捡到'))).toMatchObject([
    { state: 'shown', content: '湖边捡到一把红伞' },
  ])

  const { id } = dynamics(app.city).at(-1)!
  const { mid } = people(app.city).find((one) => one.mid > 0 && one.mid !== 1001)!
  // The comment has to come from someone else, so the test picks another person who has an
  // account, that is, a `mid` above 0.
  app.switchMember(mid)
  await app.visit(`${dating}/dynamics/detail?id=${id}`)
  await app.type('评论', '是我的伞！')
  await app.tap('发布')
  await app.see('是我的伞！')
  await app.see('评论1条')
  expect(dynamicComments(app.city).at(-1)).toMatchObject({ dynamic: id, answers: undefined })
})

test('a comment shows three replies at first, and a new reply belongs to the selected comment', async () => {
  const app = await openApp(`${dating}/dynamics/detail?id=13301`)
  await app.see('那就拍日出。')
  expect(app.text()).not.toContain('收起')
  // Takes the author's name from in front of the date and time: `Name 05-01 12:30 这条路` gives
  // `Name`.
  const name = app.text().match(/(\S+)\s*[\d-]+ [\d:]+\s*这条路/)![1]
  await app.tap(`回复${name}`)
  for (const text of ['几点？', '我也去']) {
    await app.type('评论', text)
    await app.tap('发布')
  }
  // 回复 was tapped once, yet both texts answer comment 13401, so the selection outlasts the first
  // reply.
  expect(dynamicComments(app.city).slice(-2)).toMatchObject([{ answers: 13401 }, { answers: 13401 }])
  await app.tap('展开')
  await app.see('我也去')
})

test('the feed shows a new like when the member returns from the post', async () => {
  const app = await openApp(`${dating}/dynamics/index`)
  await app.tap('查看动态', '等了四十分钟')
  await app.tap('点赞', '等了四十分钟')
  await app.goBack()
  expect(app.text()).toMatch(/骑车经过。\s+133\s+6\s+2\s/)
})

test('the comment field keeps refused comments and text typed during the request', async () => {
  const app = await openApp(`${dating}/dynamics/detail?id=13301`)
  const field = app.frame.contentDocument!.querySelector<HTMLInputElement>('[aria-label=评论]')!
  // Runs while the request is being answered, so the added text counts as typed during sending.
  // Setting `value` from a script fires no event, hence the explicit `input`.
  const typing = (reply: object) => () => {
    field.value += '等我'
    field.dispatchEvent(new Event('input'))
    return Response.json(reply)
  }
  app.city.replies.set('&p=dating&do=addComment', typing({ errno: 0 }))
  await app.type('评论', '几点？')
  await app.tap('发布')
  // The field held 几点？等我 when the answer came; success removes the sent 几点？ and keeps the rest.
  expect(field.value).toBe('等我')
  app.city.replies.set('&p=dating&do=addComment', typing({ errno: 1, message: '稍后再试' }))
  await app.tap('发布')
  await app.tap('确定')
  // This time 等我 was sent and refused, so it stays in front of the 等我 typed meanwhile.
  expect(field.value).toBe('等我等我')
  app.city.replies.clear()
  app.loseResponse('addComment')
  await app.tap('发布')
  await app.see('请先到评论核对')
  await app.see('评论7条')
  // Without a response the text may or may not have been saved, so it stays until the member has
  // compared it with the comments.
  expect(field.value).toBe('等我等我')
})

test('a matchmaker applies and pays only once, and can withdraw the commission', async () => {
  const app = await openApp(`${dating}/form/matchmakerApply`)
  await app.tap('申请')
  await app.see('请输入红娘描述')
  await app.type('请输入红娘描述', '认识半条街的人')
  for (const row of ['红娘头像', '红娘二维码']) await app.choose(['上传图片', row], `${row}.png`)
  app.loseResponse('type=post')
  for (const name of ['申请', '确定']) await app.tap(name)
  // The application was saved although its response was lost, so the member continues with the
  // payment instead of applying again.
  await app.tap('待付款')
  await app.tap('确认支付')
  await app.tap('支付')
  const mine = () => matchmakers(app.city).filter(({ mid }) => mid === 1001)
  expect(mine()).toHaveLength(1)
  expect(app.city.orders.filter(({ about }) => about === mine()[0].id)).toHaveLength(1)
  await app.pass(60_000)
  expect(mine()[0].state).toBe('shown')

  app.switchMember(1014)
  await app.visit(`${dating}/extension`)
  await app.see('186.00')
  await app.tap('立即提现')
  await app.tap('全部提现')
  await app.tap('账户余额')
  await app.tap('提现审核')
  await app.tap('确定')
  await app.pass(2000)
  expect(payouts(app.city)[0]).toMatchObject({ amount: 186, way: 4 })
})
