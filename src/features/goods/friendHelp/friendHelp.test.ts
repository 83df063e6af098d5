/*
 * Plays friend help from both sides in one app: a member asks for help, a friend helps and claims
 * a prize, and the member returns for the reward. The other tests pin down single rules with a
 * replaced server reply or a direct call of `currentTier`.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../../test/app'
import { currentTier } from './helpRequest'

const helpPage = 'pages/subPages/friendshelp/friendshelp'

test('both the member and the helping friend get a free reward, and only once', async () => {
  const app = await openApp(`${helpPage}?id=1`)
  await app.see('邀请2位好友助力')
  await app.tap('立即参与')
  await app.tap('邀请好友帮忙助力')
  await app.see('就差你了')
  await app.tap('取消')
  const address = await app.address()
  // The page below shows the new request, too.
  await app.goBack()
  await app.see('再邀2位好友助力')

  app.switchMember(1002)
  await app.visit(`${address}&i=1`)
  await app.tap('帮TA助力', '我也要参加')
  await app.pass(2000)
  await app.see('已助力')
  await app.tap('助力领取')
  await app.see('激活码在领奖记录里')
  await app.pass(1500)
  await app.tap('领奖记录')
  await app.see('激活码:MOON-')
  await app.goBack()
  await app.tap('我也要参加')
  await app.see('再邀2位好友助力')

  app.switchMember(1001)
  // Four minutes later, other members of the stand-in city have helped.
  const later = app.city.now() + 240_000
  // `later` is computed before the clock is replaced. A clock that called `app.city.now()` itself
  // would recurse without end.
  app.city.now = () => later
  await app.visit(`${address}&i=2`)
  await app.tap('4人')
  await app.tap('领取奖励')
  await app.see('奖品领取')
  await app.tap('立即领取')
  await expect.poll(app.address).toContain('paySuccess')
  expect(app.city.orders.at(-1)).toMatchObject({ buyer: 1001, price: 0, lines: [{ goods: 803 }] })
  await app.visit('pages/subPages/friendshelp/assistrecord/assistrecord')
  await app.tap('查看订单')
  await app.see('碎布头杯垫四片')
})

test('after a refusal, friend help opens another page only if the response names one', async () => {
  const app = await openApp(`${helpPage}?id=1&recordid=16301`)
  const address = await app.address()
  // Each call sets the refusal for the next taps. An empty `data` names no request, so the page
  // stays; a `recordid` in it moves the page on to that request.
  const refuse = (data: object | '') =>
    app.city.replies.set('&p=call&do=launchCall', () => Response.json({ errno: 1, message: '已参加', data }))
  refuse('')
  await app.tap('我也要参加')
  await app.tap('确定')
  expect(await app.address()).toBe(address)
  refuse({ recordid: 16302 })
  await app.tap('我也要参加')
  await app.tap('确定')
  await expect.poll(app.address).toBe(`${helpPage}?id=1&recordid=16302`)
})

test('members can join friend help as soon as it starts', async () => {
  const app = await openApp(`${helpPage}?id=1`, (city) => {
    const start_time = Math.floor(city.now() / 1000) + 60
    city.replies.set('&p=call&do=callInfo', () => {
      // `state` is worked out anew for each request, so it turns to 1 only in a reply fetched
      // after the start. The page must load again by itself within the 63 seconds, as the start is
      // at most 60 seconds ahead.
      const state = Number(city.now() >= start_time * 1000)
      return Response.json({ errno: 0, data: { callinfo: { id: 1, state, start_time, end_time: start_time + 600 } } })
    })
  })
  await app.see('开始倒计时')
  await app.pass(63_000)
  await app.tap('立即参与')
  expect(app.sent('&p=call&do=launchCall')).toHaveLength(1)
})

test('the help page shows the selected reward, or else the next available one', () => {
  const tiers = [2, 4, 7].map((usernum) => ({ usernum, getflag: Number(usernum === 2) }))
  // Tier 2 is already claimed. With 5 helpers, tier 4 is passed over although unclaimed, because 5
  // <= 4 fails, so tier 7 shows. With 8, no tier is left unless one is chosen.
  const cases: [helped: number, chosen?: number, shown?: number][] = [
    [0, undefined, 4],
    [4, undefined, 4],
    [5, undefined, 7],
    [8, undefined, undefined],
    [8, 4, 4],
  ]
  for (const [helped, chosen, shown] of cases) expect(currentTier(tiers, helped, chosen)?.usernum).toBe(shown)
})
