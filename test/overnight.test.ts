/*
 * Moves the clocks and the installed app version under an open page, and checks that the page
 * catches up. The setup callbacks of openApp fix the demo city's time and data before the page
 * loads, and pass then lets time go by. The later tests use renew, which alters the document that
 * is already loaded, so it must run after openApp, and a reload undoes it.
 */
import { expect, test } from 'vitest'
import { bookings } from '../demo/activities/bookings'
import { formatDate } from '../demo/city/calendar'
import type { City } from '../demo/city/city'
import { pay, placeOrder } from '../demo/city/orders'
import { openApp } from './app'

const day = 86_400_000

test("a page left open overnight shows today's data when the user returns", async () => {
  const evening = (city: City) => {
    // This is ten seconds before midnight at UTC+8, so the 20 seconds that pass later lead into
    // the next day.
    city.now = () => Date.parse(`${formatDate(Date.now())}T23:59:50+08:00`)
  }
  const sale = await openApp('pages/subPages/special/rushspeci/rushspeci', (city) => {
    evening(city)
    // Sales that end later are cut to midnight, and earlier ends stay. This reads city.now, so
    // evening has to run first.
    for (const goods of city.allGoods) goods.ends = Math.min(goods.ends, city.now() + 10_000)
  })
  await sale.see('马上抢')
  await sale.pass(20_000)
  await sale.leaveAndReturn()
  await sale.see('已结束')
  expect(sale.text()).not.toContain('马上抢')

  const shop = await openApp(
    'pages/subPages/merchant/merchantHome/merchantHome',
    (city) => {
      evening(city)
      const buyer = city.member(1004)
      // The order is paid before midnight. It makes today's count positive at first, and must no
      // longer be counted after midnight.
      pay(city, placeOrder(city, buyer, { items: [{ goods: city.goods(502), num: 1 }] }), buyer, 'wechat')
    },
    { storage: { checkStoreid: 2 } },
  )
  const orders = () => shop.text().match(/(\d+)\s*今日订单数/)?.[1]
  expect(Number(orders())).toBeGreaterThan(0)
  await shop.pass(20_000)
  await shop.leaveAndReturn()
  expect(orders()).toBe('0')
})

test.each(['looked at again', 'left open'])(
  "an appointment can't be booked for a past day when the page is %s",
  async (how) => {
    const app = await openApp('', (city) => {
      const [member] = city.members
      const goods = city.goods(203)
      const options = goods.specs.map((one) => one.options[0].id)
      // The booking page below refers to this order by its id 11999 and its number of 2. One
      // option is taken from each spec.
      pay(city, placeOrder(city, member, { id: 11999, items: [{ goods, num: 2, options }] }), member, 'wechat')
    })
    await app.visit('pages/subPages2/booked/bookedTime/bookedTime?id=203&type=2&orderid=11999&num=2')
    // Today may be a Monday, when no appointments are available.
    await app.tap('周五')
    await app.type('请输入预约备注', '靠窗')
    // Seven days later it is the same weekday again, and a Friday chosen from the coming week has
    // passed.
    await app.pass(7 * day)
    if (how === 'looked at again') await app.leaveAndReturn()
    else {
      await app.tap('确认')
      await app.see('可预约的时间有变动，请重新确认')
      await app.tap('确定')
    }
    await app.tap('周六')
    await app.tap('库存:4')
    await app.tap('确认')
    await app.see('预约成功')
    const [{ date, remark }] = bookings(app.city)
    // Date reads a date without a time as UTC, so getUTCDay gives 6 for a Saturday in any time
    // zone. The remark was typed a week earlier and must have survived.
    expect([date > formatDate(app.city.now()), new Date(date).getUTCDay(), remark]).toEqual([true, 6, '靠窗'])
  },
)

test("a sale ends by the server's clock, even if the phone's clock is fast", async () => {
  const app = await openApp('', (city) => {
    // By the unshifted clock, the sale ended 23 hours ago.
    city.goods(101).ends = city.now() - day + 3_600_000
  })
  const phone = app.city.now
  // The server now runs a day behind the phone, so by its clock almost an hour is left, hence the
  // 59 below. The old function is kept in phone, because calling app.city.now here would recurse
  // endlessly.
  app.city.now = () => phone() - day
  await app.visit('pages/subPages/goods/index?goods_id=101&goodsType=1')
  await app.see('距离结束还剩:')
  await app.see('59')
  expect(app.text()).not.toContain('活动已结束')
})

/** Simulates that a new version of the app was installed on the server. */
function renew(app: Awaited<ReturnType<typeof openApp>>) {
  const { head } = app.window.document
  // A script that has already run isn't loaded again when its src changes. Only the name found in
  // the document differs.
  app.window.document.querySelector('script[type=module]')!.setAttribute('src', './assets/index-before.js')
  // The server no longer has the code of other pages.
  head.insertAdjacentHTML('beforeend', `<meta http-equiv="Content-Security-Policy" content="script-src 'none'">`)
}

test('the app reloads to open a page after a new version was installed on the server', async () => {
  const app = await openApp('pages/mainPages/agreement/agreement?agremType=user')
  renew(app)
  await app.visit('pages/subPages2/booked/bookedTime/bookedTime?id=203&type=2&orderid=11999&num=2')
  await app.see('没有找到这个订单')
})

test('the app reloads if a tap needs code that a new version has replaced', async () => {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    city.notice(1).content = '<img alt="地图" src="/pictures/icons/logo.png">'
  })
  renew(app)
  await app.tap('地图')
  // The altered name disappears once the document has been loaded anew. Tapping before that would
  // hit the old page.
  await expect.poll(() => app.frame.contentDocument!.querySelector('[src*=index-before]')).toBeNull()
  await app.tap('地图')
  await expect.poll(() => app.frame.contentDocument!.querySelector('.van-image-preview')).toBeTruthy()
})

test('the app asks before it reloads for a new version if the user has typed something', async () => {
  const app = await openApp('pages/subPages2/phoneBook/enterForm/enterForm')
  await app.type('请输入店铺名称', '南山茶馆')
  renew(app)
  for (const name of ['定位', '稍后']) await app.tap(name)
  // After 稍后, the app must not reload by itself or ask again, even a minute later.
  await app.pass(60_000)
  expect([app.getFieldValue('请输入店铺名称'), app.text().includes('重新加载')]).toEqual(['南山茶馆', false])
  for (const name of ['定位', '重新加载']) await app.tap(name)
  await app.see('搜索')
})
