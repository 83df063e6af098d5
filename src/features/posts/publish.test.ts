/*
 * Tests publishing and managing ads from the outside: each test opens the app at a page with
 * `openApp`, works it by its visible labels, and then checks the screen, the requests sent or the
 * demo data in `app.city`. That data is live: a callback prepares it for the page, and changing it
 * later plays an event that the open page hasn't heard of. An entry in `city.replies` answers one
 * kind of request in place of the demo.
 */
import { expect, test } from 'vitest'
import { getPost, posts } from '../../../demo/posts/posts'
import { openApp } from '../../../test/app'

type App = Awaited<ReturnType<typeof openApp>>

/**
 * Needs the cashier on the screen, so call it only after a step that leads there.
 */
async function pay(app: App) {
  for (const name of ['微信支付', '确认支付', '支付']) await app.tap(name)
  await app.pass(1500)
}

test('after a lost response, an ad is published again only if its author confirms', async () => {
  const app = await openApp('pages/mainPages/sendInformation/sendInformation')
  const { city } = app
  const lamps = () => posts(city).filter(({ content }) => content.includes('台灯'))
  await app.tap('闲置')
  await app.tap('家电')
  await app.type('内容描述', '绿罩子台灯，灯泡新换的')
  await app.choose('上传图片', 'lamp.png', 'shade.png')
  await app.tap('自提')
  await app.tap('否')
  await app.tap('是')
  await app.tap('确认')
  await app.tap('确 认 发 布(2.00元)')
  await app.see('请填写原价')
  await app.type('金额', '35')
  await app.type('其他备注', '90')

  // The author has already sold another lamp, with the same text.
  const sold = {
    ...getPost(city, 7),
    id: 700,
    content: '绿罩子台灯，灯泡新换的',
    pictures: ['old.png', 'shade.png'],
    price: 20,
  }
  posts(city).unshift(sold)
  // `sold` itself is the live record, so comparing it with itself later would prove nothing. The
  // copy shows whether republishing has altered the older ad.
  const before = structuredClone(sold)
  // Fails the way `fetch` does without a connection, with a TypeError. The request still counts in
  // `app.sent`, but the demo never saves the post.
  city.replies.set('&p=pocket&do=release', () => {
    throw new TypeError('no answer')
  })
  await app.tap('确 认 发 布(2.00元)')
  await app.see('可能已经成功，请先到我的帖子核对')
  await app.tap('确定')
  await app.tap('确 认 发 布(2.00元)')
  await app.tap('取消')
  // The one request is the lost one: neither the tap without the original price nor the cancelled
  // retry has sent anything.
  expect(app.sent('&p=pocket&do=release')).toHaveLength(1)
  // A post with another text isn't a duplicate.
  await app.type('内容描述', '红罩子台灯')
  await app.tap('确 认 发 布(2.00元)')
  await app.tap('确定')
  expect(app.sent('&p=pocket&do=release')).toHaveLength(2)
  await app.type('内容描述', '绿罩子台灯，灯泡新换的')
  // From here on the demo answers again, so the next attempt really creates a post.
  city.replies.clear()
  await app.tap('确 认 发 布(2.00元)')
  await app.tap('再次提交')
  // For arrays, `toMatchObject` also compares the length. Exactly two lamps means that neither
  // lost request has left a post behind, the one with the red lamp included.
  expect(lamps()).toMatchObject([
    { state: 'unpaid', cate: 11, price: 35, oldPrice: '90', labels: ['自提'], pictures: { length: 2 } },
    before,
  ])

  // Going back from the cashier and publishing again leads to the same order.
  await app.goBack()
  await app.tap('确 认 发 布(2.00元)')
  await pay(app)
  await app.see('发布成功!')
  expect(lamps()).toMatchObject([{ state: 'shown' }, before])
  // A second order for the same post would let the author pay twice.
  expect(city.orders.filter(({ about }) => about === lamps()[0].id)).toHaveLength(1)

  // The form has closed: otherwise the next text would replace the published post.
  await app.goBack()
  await app.see('闲置')
  expect(app.text()).not.toContain('确 认 发 布')
})

test('an ad paid with points is published at once, and going back skips its form', async () => {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', ({ members }) => {
    members[0].points = 120
  })
  // Opened on top of the notice, so that going back has a page to land on once the form is gone.
  await app.visit('pages/subPages/postRelease/postRelease?onetype=2&type=2')
  await app.type('内容描述', '湖边朝南小屋，可短租')
  await app.tap('积分发布(50.00)')
  await app.see('发布成功!')
  // 120 points less the price of 50 leaves 70.
  expect(app.city.members[0].points).toBe(70)
  await app.goBack()
  await app.see(app.city.notices[0].title)
})

test('a changed price in points is shown before payment, and the form keeps its text', async () => {
  const app = await openApp('pages/subPages/postRelease/postRelease?onetype=2&type=2')
  await app.type('内容描述', '湖边朝南小屋，可短租')
  await app.type('联系人', '房东阿夏')
  const { points } = app.city.members[0]
  const data = { set: { linkinfo: 1 }, credit: '500.00', usecredit: 1, user: { nickname: '林夏' } }
  // Set only after the form has loaded with 50.00, so the new price first appears when the form
  // asks again on submitting. The nickname in this answer differs from the typed contact, which
  // would reveal a reload that overwrites the form.
  app.city.replies.set('&p=pocket&do=preparation', () => Response.json({ errno: 0, data }))
  await app.tap('积分发布(50.00)')
  await app.see('有变动，请核对后再提交\n积分发布(500.00)')
  await app.tap('确定')
  await app.see('积分发布(500.00)')
  expect([app.getFieldValue('联系人'), app.city.members[0].points]).toEqual(['房东阿夏', points])
})

test('publishing an unpaid ad takes the points only once, even if the response is lost', async () => {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', ({ members }) => {
    members[0].points = 120
  })
  await app.visit('pages/subPages/postRelease/postRelease?onetype=2&type=2')
  await app.type('内容描述', '湖边朝南小屋，可短租')
  await app.tap('付费发布(5.00元)')
  await app.see('确认支付')
  // Leaves the cashier without paying, so the ad exists but is still unpaid when the author
  // switches to points.
  await app.goBack()
  app.loseResponse('do=release')
  await app.tap('积分发布(50.00)')
  await app.see('可能已经成功，请先到我的帖子核对')
  await app.tap('确定')
  // The post is published and the form has closed, so nobody can pay for it again.
  await app.see(app.city.notices[0].title)
  // The demo did take the 50 points although its answer was lost: 120 becomes 70. A second charge
  // would leave 20.
  expect(app.city.members[0].points).toBe(70)
})

test('authors can pin, refresh, edit and delete their ads', async () => {
  const app = await openApp('pages/subPages/myPost/myPost', (city) => {
    const [own, other] = [getPost(city, 7), getPost(city, 12)]
    Object.assign(own, { contact: '阿夏', packet: undefined, time: city.now() - 3600_000 })
    Object.assign(other, { member: 1001, state: 'refused', reason: '请写清楚在哪儿捡到的' })
  })
  const { city } = app
  const own = getPost(city, 7)
  await app.see('驳回理由：请写清楚在哪儿捡到的')

  await app.tap('置顶', '显示中')
  await app.tap('置顶3天(收费8.00元)')
  await pay(app)
  expect(own.top).toBe(true)
  await app.visit('pages/subPages/myPost/myPost')
  await app.tap('发红包')
  await app.tap('普通红包')
  await app.tap('分享领取')
  await app.tap('20.00元红包分10个')
  await pay(app)
  expect(own.packet).toMatchObject({ total: 20, num: 10, equal: true, toSharers: true })

  await app.visit('pages/subPages/myPost/myPost')
  await app.tap('更多', '显示中')
  await app.tap('刷新')
  await app.see('本次刷新需支付1.00元,是否继续?')
  await app.tap('取消')
  await app.tap('编辑')
  await app.type('内容描述', '伞面也会补了')
  await app.tap('确 认 修 改')
  await app.see('发布成功!')
  expect(own).toMatchObject({ content: '伞面也会补了', contact: '阿夏', state: 'shown' })

  await app.visit('pages/subPages/myPost/myPost')
  await app.tap('更多', '未通过')
  await app.tap('删除')
  // Must come before the confirming tap, or the list's answer could arrive unheld. The test then
  // lets time pass before releasing it, so the success message has to show even after a slow
  // reload.
  const arrive = app.holdResponse('userList')
  await app.tap('确定')
  await app.pass(5000)
  arrive()
  await app.see('删除成功')
  expect(app.text()).not.toContain('驳回理由')
  expect(posts(city).some(({ id }) => id === 12)).toBe(false)
})

test('deleting an ad with an expired sign-in shows the sign-in, not a network error', async () => {
  const app = await openApp('pages/subPages/myPost/myPost')
  // Changed after the page has opened, so the token that the app still holds no longer matches.
  app.city.members[0].token = 'a newer one'
  for (const name of ['更多', '删除', '确定']) await app.tap(name)
  await app.see('微信登陆')
  expect(app.text()).not.toContain('网络请求出错')
})

test('a changed price for pinning an ad is shown before the payment', async () => {
  // The handler below reads this object at each request, so changing its price later changes the
  // next answer while the page still shows the old one.
  const offer: { day: number; price: number | string } = { day: 1, price: 0 }
  const data = { set: { is_openTop: 1 }, list: [offer] }
  const app = await openApp('pages/subPages/myPost/myPost', (city) => {
    city.replies.set('&p=pocket&do=extension', () => Response.json({ errno: 0, data }))
  })
  await app.tap('置顶', '显示中')
  offer.price = '3.00'
  await app.tap('置顶1天(收费0元)')
  await app.see('有变动，请核对后再提交')
  await app.tap('确定')
  await app.tap('置顶1天(收费3.00元)')
  await app.see('确认支付')
})

// The text "0.00" is truthy in JavaScript, so a plain truth check would take it for a price to
// pay.
test('pinning an ad skips the cashier if the price is "0.00"', async () => {
  const data = { set: { is_openTop: 0 }, list: [{ day: 1, price: '0.00' }] }
  for (const page of ['pages/subPages/myPost/myPost', 'pagesA/successRelease/successRelease?id=7']) {
    const app = await openApp(page, ({ replies }) => {
      replies.set('&p=pocket&do=extension', () => Response.json({ errno: 0, data }))
      replies.set('&p=pocket&do=createOrder', () => Response.json({ errno: 0, data: { orderid: 0 } }))
    })
    if (page.includes('myPost')) await app.tap('置顶', '显示中')
    await app.tap('置顶1天(收费0.00元)')
    await app.see('置顶成功')
  }
})

test("an ad that is refreshed for free moves to the top of its author's list", async () => {
  const app = await openApp('pages/subPages/myPost/myPost', (city) => {
    getPost(city, 12).member = 1001
    city.replies.set('&p=pocket&do=refreshPocket', async () => Response.json({ errno: 0, data: { prcie: '0.00' } }))
  })
  const contents = () => [...app.frame.contentDocument!.querySelectorAll('article')].map((one) => one.textContent!)
  const [first, ...others] = contents()
  await app.tapLast('更多')
  await app.tap('刷新')
  await app.see('刷新成功')
  // `pop` runs before the spread and shortens `others`: with A, B, C on the page, the expected
  // order is C, A, B.
  expect(contents()).toEqual([others.pop(), first, ...others])
})

test("a late GPS position doesn't replace the place that the author has selected", async () => {
  const here = { lat: 30.2741, lng: 120.1551 }
  const app = await openApp(
    'pages/mainPages/noticeDetail/noticeDetail?id=1',
    ({ replies }) =>
      void replies.set('&p=pocket&do=preparation', () =>
        Response.json({ errno: 0, data: { set: { locastatus: '2' } } }),
      ),
    { position: here },
  )
  const { geolocation } = app.window.navigator
  const atOnce = geolocation.getCurrentPosition
  let find: undefined | (() => void)
  // Keeps the answer back until the test calls `find`, which then reports a position away from
  // `here`.
  geolocation.getCurrentPosition = (found) => {
    find = () => found({ coords: { latitude: 30.4, longitude: 120.4 } } as GeolocationPosition)
  }
  await app.visit('pages/subPages/postRelease/postRelease?onetype=2&type=2')
  await expect.poll(() => find).toBeDefined()
  // Restored before the author picks a place, so that only the form's first request stays
  // unanswered.
  geolocation.getCurrentPosition = atOnce
  await app.type('内容描述', '湖边朝南小屋')
  await app.tap('不显示位置')
  for (const name of ['定位', '明月小厨', '确定']) await app.tap(name)
  find!()
  await app.settle()
  await app.tap('确 认 发 布')
  const [{ address, lat }] = app.sent('&p=pocket&do=release')
  // With one digit, `closeTo` allows a difference below 0.05. The late latitude 30.4 is about
  // 0.126 away from 30.2741 and would fail.
  expect([address, Number(lat)]).toEqual(['明月小厨', expect.closeTo(here.lat, 1)])
})

test("an ad can't be deleted or get a new price after its item was sold", async () => {
  const app = await openApp('pages/subPages/myPost/myPost', (city) => {
    getPost(city, 2).member = 1001
  })
  const { city } = app
  const post = getPost(city, 2)
  const buy = () => {
    city.orders.push({ ...city.orders[0], id: 77, buyer: 1004, address: city.members[3].addresses[0] })
    post.sold = 77
  }
  await app.tap('更多', '别人不要的收音机')
  await app.tap('删除')
  // The sale falls between opening the question and confirming it, when the page still believes
  // that the ad can be deleted.
  buy()
  await app.tap('确定')
  await app.see('刚刚有人买下了')
  await app.tap('确定')
  await app.see('收货地址')
  expect([post.state, app.sent('&p=pocket&do=delete')]).toEqual(['shown', []])

  post.sold = undefined
  await app.visit('pages/subPages/postRelease/postRelease?id=2')
  await app.type('内容描述', '收音机，八成新')
  await app.type('请输入具体金额', '90')
  buy()
  await app.tap('确 认 修 改')
  // The edit is still sent, but as sold and with the price of the sale, 80.00, instead of the
  // typed 90.
  expect(app.sent('&p=pocket&do=release')).toMatchObject([{ transferstatus: '2', transfermoney: '80.00' }])
})
