/*
 * Checks when a repeated request leads to a question and when it is simply sent. The first test
 * calls the duplicate check directly with a mocked clock, and the others tap through whole pages
 * against a demo city. A lost response must leave an entry in storage that triggers the question.
 * A refusal is a known result, so it must remove the entry of its own request, but not the one
 * that an earlier lost request has left.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { getPersonalData } from '../../demo/account/personal'
import type { City } from '../../demo/city/city'
import { openApp } from '../../test/app'
import { prompts } from '../platform/prompts'
import { writeStorage } from '../platform/storage'
import { sendWithDuplicateCheck } from './duplicates'
import { signOut } from './session'
import { appState } from './state'

test('for three days, a member must confirm a repeated request whose result is unknown', async () => {
  onTestFinished(() => {
    signOut()
    prompts.modals = []
  })
  const began = Date.now()
  // The first response gets lost. The second arrives after another member has signed in.
  const outcomes = [{ lost: { broken: true, showMessage: () => {} } }, {}]
  // The member changes while the request is under way. The second outcome counts as answered, and
  // would remove the entry of member 1002 if the check for the same member didn't prevent it. Then
  // no question would appear on day 2.
  const send = vi.fn(async () => {
    signOut()
    writeStorage('tavrel_user_token', 'the next')
    return outcomes.shift() ?? {}
  })
  const asked: boolean[] = []
  for (const [mid, day] of [
    [1001, 0],
    [1002, 0],
    [1001, 2],
    [1002, 2],
    [1001, 4],
  ]) {
    signOut()
    writeStorage('tavrel_user_token', `of ${mid}`)
    appState.member = { mid }
    vi.spyOn(Date, 'now').mockReturnValue(began + day * 86_400_000)
    prompts.modals = []
    // Not awaited, because on day 2 the call waits for an answer to the dialog, which never comes
    // here.
    void sendWithDuplicateCheck('a gift', '订单', send)
    await Promise.resolve()
    asked.push(prompts.modals.length > 0)
  }
  // Day 2 is within the three days, day 4 is not. The two calls of day 2 stop at the question, so
  // only three of the five reach `send`.
  expect(asked).toEqual([false, false, true, true, false])
  expect(send).toHaveBeenCalledTimes(3)
})

const points = (city: City) => city.members[0].points
const balance = (city: City) => city.members[0].balance

test.each<{
  page: string
  typed?: Record<string, string>
  taps: string[]
  action: string
  /**
   * How to read the amount, and by how much one request lowers it. For example, 3 people at 2 each
   * make 6.
   */
  spent?: [(city: City) => number, number]
}>([
  {
    page: 'pages/subPages/balance/presentMoney/presentMoney',
    typed: { 请输入活动标题: '冬至汤圆', 填写人数: '3', '0.00': '2' },
    taps: ['创建活动', '确定'],
    action: '&p=member&do=createTransfer',
    spent: [balance, 6],
  },
  {
    page: 'pages/subPages2/cleanCustom/cleanCustom',
    typed: { 对方手机号码: '13800001002', 转赠数量: '10', 支付密码: '123456' },
    taps: ['确认转赠', '确定'],
    action: '&p=Member&do=integralApi',
    spent: [points, 10.3],
  },
  {
    page: 'pages/subPages2/newBuyOrder/buyOrder?type=2&sid=3&mid=1004',
    typed: { 输入支付金额: '100' },
    taps: ['确认核销使用'],
    action: '&p=halfcard&do=usePrivileged',
  },
  {
    page: 'pages/subPages/merchant/merchantCash/merchantCash',
    typed: { 请输入金额: '100' },
    taps: ['提交审核', '确定'],
    action: '&p=store&do=cashApply',
    spent: [(city) => city.store(2).balance, 100],
  },
  {
    page: 'pages/subPages/dealer/withdraw/withdraw',
    typed: { 请输入提现金额: '50' },
    taps: ['提现审核', '确定'],
    action: '&p=distribution&do=cashWithdrawalApply',
  },
  {
    page: 'pages/subPages2/hitchRide/hitchRideDetails/hitchRideDetails?id=15202',
    taps: ['举报', '提交'],
    action: '&p=vehicle&do=report',
  },
])('after a lost response, $action is sent again only if the user confirms', async (one) => {
  const prepare = (city: City) => {
    getPersonalData(city, city.members[0]).payPassword = '123456'
  }
  const app = await openApp(one.page, prepare, { storage: { checkStoreid: 2 } })
  const before = one.spent?.[0](app.city) ?? 0
  for (const [field, text] of Object.entries(one.typed ?? {})) await app.type(field, text)
  app.loseResponse(one.action)
  const tapAll = async () => {
    for (const name of one.taps) await app.tap(name)
  }
  await tapAll()
  // The message shows that the response is lost, yet the amount checked below has fallen. So the
  // server did carry out the request.
  await app.see('没有收到结果，可能已经成功')
  await app.tap('确定')
  await tapAll()
  await app.see('仍要再次提交吗')
  await app.tap('取消')
  expect(app.sent(one.action)).toHaveLength(1)
  // The amount falls once, although the buttons were tapped twice. Amounts such as 10.3 are not
  // exact in floating point, so the comparison allows a tiny difference.
  if (one.spent) expect(one.spent[0](app.city)).toBeCloseTo(before - one.spent[1])

  // Cancelling leaves the entry in place, so the same taps lead to the question again. Only the
  // confirmation sends the second request.
  await tapAll()
  await app.tap('再次提交')
  expect(app.sent(one.action)).toHaveLength(2)
})

test('sending points to a second member keeps the duplicate warning for the first member', async () => {
  const app = await openApp('pages/subPages2/cleanCustom/cleanCustom', (city) => {
    getPersonalData(city, city.members[0]).payPassword = '123456'
  })
  const give = async (mobile: string) => {
    for (const [field, text] of [
      ['对方手机号码', mobile],
      ['转赠数量', '10'],
      ['支付密码', '123456'],
    ])
      await app.type(field, text)
    for (const name of ['确认转赠', '确定']) await app.tap(name)
  }
  app.loseResponse('integralApi')
  await give('13800001002')
  await app.tap('确定')
  // Another mobile number makes this a different request with its own entry. Its success must
  // remove only that entry.
  await give('13800001003')
  await app.see('操作成功')
  await app.pass(2000)
  await give('13800001002')
  await app.see('仍要再次提交吗')
  // The last attempt stops at the question, so the first number appears only once.
  expect(app.sent('&p=Member&do=integralApi').map(({ mobile }) => mobile.slice(-4))).toEqual(['1002', '1003'])
})

const trip = 'pages/subPages2/hitchRide/hitchRideDetails/hitchRideDetails?id=15202'
const report = '&p=vehicle&do=report'
/**
 * A refusal is still a response, so the request doesn't count as lost.
 */
const refuse = () => Response.json({ errno: 1, message: '暂停办理' })

test.each([
  [trip, report, ['举报', '提交']],
  [
    'pages/subPages/submitOrder/submitOrder?goods_id=201&goods_num=1&plugin=2',
    '&p=pay&do=requestPay',
    ['提交订单', '余额支付', '确认支付', '确定'],
  ],
])(
  'a refused request can be repeated after a reload without a duplicate warning: %s',
  async (address, action, taps) => {
    const app = await openApp(address, ({ replies }) => void replies.set(action, refuse))
    // The second round proves that the first refusal left no entry. A question would stop the taps
    // before the refusal could appear. The reload rules out that the entry was only forgotten in
    // memory.
    for (let time = 0; time < 2; time++) {
      await app.visit(address)
      for (const name of taps) await app.tap(name)
      await app.see('暂停办理')
      await app.reload()
    }
  },
)

test('a refused repeat keeps the duplicate warning for the first request, even after a reload', async () => {
  const app = await openApp(trip)
  app.loseResponse(report)
  for (const name of ['举报', '提交', '确定']) await app.tap(name)
  app.city.replies.set(report, refuse)
  // Each round can only tap "再次提交" if the question appears. A refusal puts back the time of the
  // first, lost request, so the second round must ask again.
  for (let time = 0; time < 2; time++) {
    for (const name of ['举报', '提交', '再次提交']) await app.tap(name)
    await app.see('暂停办理')
    await app.reload()
  }
})
