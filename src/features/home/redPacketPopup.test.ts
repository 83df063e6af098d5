/*
 * Tests the red packet popup of the home page: welcome packets, festival packets and gifts from
 * other members. Each test opens the app with `bare`, so that no sections distract from the popup,
 * and then taps visible texts. The results are read from the page, from the demo city's data and
 * from the requests that the app has sent.
 */
import { expect, test } from 'vitest'
import { gifts } from '../../../demo/goods/gifts.ts'
import { redPackets } from '../../../demo/orders/packets.ts'
import { openApp } from '../../../test/app'

const home = 'pages/mainPages/index/index'
/** Sets up a home page that has no sections, but offers red packets. */
const bare = (city: Awaited<ReturnType<typeof openApp>>['city']) =>
  city.replies.set('&do=newHomePage', () => Response.json({ errno: 0, data: { page: { redpackflag: 1 }, item: [] } }))
/**
 * The first festival and the following ones are asked for with this same action and differ only in
 * the `id` field.
 */
const festivals = '&p=redpack&do=festivalRedPackDesc'

test('a new member can claim the welcome red packets only once', async () => {
  const app = await openApp('', bare, { guest: true })
  await app.tap('微信登陆')
  await app.tap('允许')
  await app.see('第一顿午饭')
  await app.leaveAndReturn()
  // The claim still counts in the city, as the member's packets show below, but the app doesn't
  // learn of it.
  app.loseResponse('&p=redpack&do=getRedPack')
  // Keeps this request open, so that the test can check that no spinner remains after 3 seconds of
  // waiting.
  const arrive = app.holdResponse('&p=redpack&do=newRedPackInfo')
  await app.tap('立即领取')
  await app.pass(3000)
  expect(app.frame.contentDocument!.querySelector('.spinner')).toBeNull()
  arrive()
  await app.settle()
  const { mid } = app.city.members.at(-1)!
  // For arrays, `toMatchObject` also compares the length, so packets from a second claim would
  // fail here.
  expect(redPackets(app.city).filter((one) => one.mid === mid)).toMatchObject([{ title: '新邻居见面礼' }, { from: 0 }])
  expect(app.text()).not.toContain('第一顿午饭')
  // Without a festival, the app offers nothing for some time. End that pause.
  app.window.localStorage.removeItem('redPacketGetTime')
  // The count proves that the app asked again after the reload, and that the popup isn't missing
  // merely because of the pause.
  const asked = app.sent('&p=redpack&do=newRedPackInfo').length
  await app.reload()
  expect(app.sent('&p=redpack&do=newRedPackInfo')).toHaveLength(asked + 1)
  expect(app.text()).not.toContain('第一顿午饭')
})

test('the popup offers the red packets of each festival only once and then closes', async () => {
  // The first reply has no packets and points to 8 through `next`. The reply for 8 points to
  // itself, so the app has to recognise the end instead of asking for 8 again.
  const offers: Record<string, object> = {
    '': { switch: 1, list: [], next: 8 },
    8: { switch: 1, list: [{ id: 4, cut_money: 3, full_money: 0, title: '元宵' }, { id: 6 }], current: 8, next: 8 },
  }
  const app = await openApp(home, (city) => {
    const reply = (data: object) => Response.json({ errno: 0, data: { intervalmin: 180, ...data } })
    bare(city)
    city.replies.set('&p=redpack&do=newRedPackInfo', () => reply({ switch: 1, list: [] }))
    city.replies.set(festivals, ({ fields }) => reply(offers[fields.id]))
  })
  await app.see('无门槛')
  // The phone's clock is one day behind the city's.
  const cityTime = app.city.now() + 86_400_000
  app.city.now = () => cityTime
  await app.tap('立即领取')
  // One request claims both packets of the festival, with their ids 4 and 6 joined by a comma.
  expect(app.sent('&p=redpack&do=getRedPack')).toMatchObject([{ id: '4,6', red_pack_source: '3', festival_id: '8' }])
  await app.pass(1500)
  expect(app.text()).not.toContain('无门槛')
  expect(app.frame.contentDocument!.querySelector('.van-overlay')!.checkVisibility()).toBe(false)
  await app.leaveAndReturn()
  expect(app.sent(festivals).map(({ id }) => id)).toEqual(['', '8'])
  // The stored time has to follow the city's clock. Taken from the phone's clock, it would be
  // about a day too low.
  expect(app.readStorage('redPacketGetTime')).toBeGreaterThanOrEqual(cityTime)
})

test('a gift can be claimed only once, and only its sender can take it back', async () => {
  const app = await openApp(`${home}?isred=17001`, (city) => {
    bare(city)
    // Without a phone number the claim leads to a question about binding one. After the cancel,
    // the gift must still be claimable.
    city.members[0].mobile = ''
  })
  await app.tap('立即领取')
  await app.see('未绑定手机号')
  await app.tap('确定')
  await app.see('请确认授权绑定手机号')
  await app.tap('取消')
  app.city.members[0].mobile = '13800001001'
  app.loseResponse('&p=Order&do=getTransfer')
  await app.tap('立即领取')
  await app.see('立即查看')
  expect(redPackets(app.city).find(({ id }) => id === 24107)?.mid).toBe(1001)

  const late = await openApp(`${home}?isred=17003`, bare)
  await late.see('红包已经被转赠人取消了~')

  const slower = await openApp(`${home}?isred=17001`, bare)
  await slower.see('立即领取')
  // Another member gets the gift while this page still offers it, so the claim comes too late and
  // the offer has to go away.
  gifts(slower.city)[0].to = 1006
  for (const name of ['立即领取', '确定']) await slower.tap(name)
  expect(slower.text()).not.toContain('立即领取')

  const own = await openApp(`${home}?isred=17001`, (city) => {
    bare(city)
    gifts(city)[0].from = 1001
  })
  await own.tap('取消转赠 ›')
  await own.tap('确定')
  await own.see('取消成功')
  expect(gifts(own.city)[0].calledBack).toBe(true)
})

test("a friend's gift is still available after the sign-in", async () => {
  const app = await openApp(`${home}?isred=17001`, bare, { guest: true })
  for (const name of ['立即领取', '微信登陆', '允许']) await app.tap(name)
  await app.see('转赠红包')
})
