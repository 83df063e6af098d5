/*
 * Checks that a page agrees with the server after responses are lost or a request is refused. Both
 * tests tap through a page, keep the text it ends with, open the same page afresh and expect equal
 * text. The first disturbs the responses, while the second changes the demo city behind the page's
 * back, just before the last tap.
 */
import { expect, test } from 'vitest'
import type { City } from '../demo/city/city.ts'
import { openApp } from './app'

/** Switches, deletions and paid steps: the address, and the names to tap. `within` is a text in the right row. */
const journeys: [address: string, ...taps: (string | [name: string, within: string])[]][] = [
  ['pages/subPages/businesscard/mycard/mycard?', ['删除', '顾青'], '确定'],
  ['pages/subPages/merchant/dynamicList/dynamicList?', ['删除', '旧版地图'], '确定'],
  ['pages/subPages/merchant/merchantClerkList/merchantClerkList?', '停用'],
  ['pages/subPages/merchant/merchantComment/merchantComment?', ['隐藏评论', '折了角']],
  ['pages/subPages/merchant/merchantOrder/merchantOrder?', ['更多操作', '盲选书'], '下架'],
  ['pages/subPages/merchant/merchantUerCenter/merchantUerCenter?', '休息'],
  ['pages/subPages/signdesk/index/index?', ['签到', '活动规则']],
  ['pages/subPages2/blindDate/dynamics/index?', ['点赞', '等了四十分钟']],
  ['pages/subPages2/blindDate/dynamics/myself?', '删除'],
  ['pages/subPages2/blindDate/matchmakerService?', ['切换', '周伯安']],
  ['pages/subPages2/hirePlatform/curriculumVitae/curriculumVitae?id=22012&sid=2', ['删除', '苏晚晴'], '确定'],
  ['pages/subPages2/hirePlatform/curriculumVitae/curriculumVitae?id=22012&sid=2', ['面试完成', '阿茉']],
  ['pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter?sid=2', ['更多操作', '高薪店长'], '删除', '确定'],
  [
    'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter?sid=2',
    ['更多操作', '书店店员'],
    '招聘结束',
    '确定',
  ],
  ['pages/subPages2/hitchRide/hitchList/hitchList?flag=issue', ['删除', '待审核'], '确定'],
  ['pages/subPages2/homemaking/myDemand/myDemand?', ['下架', '整理收纳'], '确定'],
  ['pages/subPages2/homemaking/myDemand/myDemand?', ['删除', '整理收纳'], '确定'],
  ['pages/subPages2/homemaking/myorderForm/myorderForm?type=1', ['确认订单', '接孩子放学'], '确定'],
  ['pages/subPages2/phoneBook/yellowGoods/yellowGoods?', '取消收藏', '确定'],
]

// Each journey runs twice, with true and with false, so that the loss hits the odd responses in
// one run and the even ones in the other.
test.each(journeys.flatMap((journey) => [true, false].map((next) => [journey, next] as const)))(
  'the page matches the server if every second response is lost: %s, including the first: %s',
  async ([address, ...taps], next) => {
    const app = await openApp(address, undefined, { storage: { checkStoreid: 2 } })
    const before = app.text()
    app.loseEverySecondResponse(next)
    for (const name of taps) {
      // A plain name becomes a list of one argument, and a pair becomes two. The cast hides the
      // second, optional one from the type checker.
      const tap = () => app.tap(...([name].flat() as [string]))
      await tap()
      // Close the message about a lost response. If the request couldn't be sent, tap again.
      while (app.frame.contentDocument!.querySelectorAll('[role=alertdialog] button').length === 1) {
        // Read this before the next tap, which closes the message and removes its text.
        const isUnsent = app.text().includes('网络请求出错:')
        await app.tap('确定')
        if (isUnsent) await tap()
      }
    }
    // The app waits longer before each retry.
    for (const ms of [500, 1500, 4000]) await app.pass(ms)
    const now = app.text()
    app.loseEverySecondResponse()
    // The extra & changes the address but not its parameters.
    await app.visit(`${address}&`)
    await expect.poll(app.text).toBe(now)
    // Without this, a journey whose taps had no effect would pass too, because an untouched page
    // also matches the server.
    expect(now).not.toBe(before)
  },
)

test.each<[address: string, change: (city: City) => unknown, refused: string, ...taps: string[]]>([
  [
    'pages/subPages/balance/cash/cash?',
    (city) => Object.assign(city.members[0], { balance: 10 }),
    '可提现金额不足',
    '全部提现',
    '提交审核',
    '确定',
  ],
  [
    'pages/subPages/goods/index?id=501&type=5',
    (city) => Object.assign(city.goods(501), { stock: 0 }),
    '已售罄',
    '立即领取',
  ],
])('the page matches the server after a refused request: %s', async (address, change, refused, ...taps) => {
  const app = await openApp(address)
  // The last tap is set apart because the city must change right before it. For the withdrawal,
  // the form is filled in with the old balance, and only 确定 meets the balance of 10. The goods
  // have a single tap, so the loop below does nothing there.
  const last = taps.pop()!
  for (const name of taps) await app.tap(name)
  change(app.city)
  await app.tap(last)
  await app.see(refused)
  await app.tap('确定')
  const now = app.text()
  await app.visit(`${address}&`)
  await expect.poll(app.text).toBe(now)
})
