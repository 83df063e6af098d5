/*
 * Checks what the payment result page does with the server's answer about a trade: it moves on to
 * an ad, or it stays and shows amounts, taxi extras, offers to pin a job, or a coupon. Each test
 * opens the app against a demo city whose replies can be replaced per request, then reads the
 * page's text, its address and the requests sent. The first two tests and the prize check share a
 * helper that reaches the page through a link, so there is a page to go back to.
 */
import { expect, test } from 'vitest'
import { pay, placeOrder } from '../../../../demo/city/orders.ts'
import { openApp } from '../../../../test/app'

const result = 'pages/subPages/paySuccess/paySuccess'

/** Opens the page after a payment. `record` is the server's response. */
async function openResult(record: object, query = 'tid=T1') {
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    city.notices[0].content = `<a href="${result}?${query}">付好了</a>`
    city.replies.set('&p=pay&do=payOver', () => Response.json({ errno: 0, data: record }))
    city.replies.set('&p=taxipay&do=pay_adv', () => Response.json({ errno: 0, data: { adv: [] } }))
    const shops = { nickname: '好店', type: 'store', request_link: 'p=store&do=homeList' }
    const tabinfo = { id: 'options', data: { 1: shops }, style: [] }
    city.replies.set('&p=taxipay&do=tabInfo', () =>
      Response.json({ errno: 0, data: { tabtitle: '下车逛逛', tabinfo } }),
    )
  })
  const played: string[] = []
  // Has to be in place before the tap below opens the result page. The address is recorded on
  // play, not on creation, so a sound that is only prepared doesn't count.
  Object.assign(app.window, {
    Audio: class {
      address: string
      constructor(address: string) {
        this.address = address
      }
      play = async () => void played.push(this.address)
      pause() {}
    },
  })
  await app.tap('付好了')
  return Object.assign(app, { played })
}

test('a payment opens an existing ad, or the success page of a new ad', async () => {
  const paidExtra = await openResult({ plugin: 'pocket', gopocket: '1', tieziid: '8' })
  await expect.poll(paidExtra.address).toBe('pages/subPages/postDetails/postDetails?id=8')
  // A late response doesn't move a user who has already left the page.
  await paidExtra.goBack()
  // Keeps the answer back until `arrive()` is called, which happens after the user has left.
  const arrive = paidExtra.holdResponse('&p=pay&do=payOver')
  await paidExtra.tap('付好了')
  await paidExtra.goBack()
  arrive()
  // Leaves time for a wrong redirect to happen; an immediate check could miss it.
  await paidExtra.pass(1000)
  await paidExtra.see('付好了')
  const published = await openResult({ plugin: 'pocket', gopocket: 0, tieziid: '8' })
  await expect.poll(published.address).toBe('pagesA/successRelease/successRelease?id=8')
})

test("only a taxi payment plays the notice sound and shows the driver's lists", async () => {
  const app = await openResult({ plugin: 'taxipay', noticeurl: '/fare.mp3', masid: '3' })
  await expect.poll(() => app.played).toEqual(['/fare.mp3'])
  await app.see('周伯面馆')
  expect(app.text()).toContain('下车逛逛')
  // The same app gets another answer on its second visit, so `played` still holds the first sound
  // and must not grow.
  app.city.replies.set('&p=pay&do=payOver', () => Response.json({ errno: 0, data: { plugin: 'rush', price: '1.00' } }))
  await app.goBack()
  await app.tap('付好了')
  // Waits for the new content first, because the negative check below would also pass on a page
  // that is still empty.
  await app.see('实付')
  expect(app.played).toEqual(['/fare.mp3'])
  expect(app.text()).not.toContain('下车逛逛')
})

test('the result page shows no amounts for a prize, and offers to pin a new job to the top', async () => {
  const prize = await openResult(
    { balance: '0.00', integral: 0, price: '0.00', paytype: '抽奖' },
    'tid=1&draw=&callid=4',
  )
  expect(prize.text()).toContain('领取成功!')
  expect(prize.text()).not.toMatch(/实付|奖励/)

  const job = await openApp(`${result}?tid=1&plugin=recruit`, (city) => {
    city.replies.set('&p=pay&do=payOver', () =>
      Response.json({ errno: 0, data: { plugin: 'recruit', recruit_id: '6' } }),
    )
    // One address serves two steps: without `type` it lists the offers, with `type` it creates
    // order 70. Hence index 1 below is the request that orders 3 days for 9.00.
    city.replies.set('&p=recruit&do=recruitTop', ({ fields }) =>
      Response.json({ errno: 0, data: fields.type ? { orderid: '70', type: 'job' } : [{ day: '3', price: '9.00' }] }),
    )
  })
  await job.tap('置顶3天仅需9.00元')
  expect(job.sent('&p=recruit&do=recruitTop')[1]).toMatchObject({ recruit_id: '6', top_day: '3', top_price: '9.00' })
  expect(await job.address()).toContain('payment/payment?orderid=70&plugin=job')
})

test("a payment that the server doesn't know isn't shown as successful", async () => {
  const app = await openApp(`${result}?tid=nobody’s`)
  await app.see('没有找到这笔付款')
  await app.tap('确定')
  expect(app.text()).not.toMatch(/支付成功|实付/)
})

test("a store's coupon can be claimed on the result page", async () => {
  // The trade number exists only once the setup callback has run, so the app starts on another
  // page and visits the result afterwards.
  let trade = ''
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', (city) => {
    const [member] = city.members
    const goods = city.goodsOnSale.find((one) => one.store === 2 && one.price && !one.specs.length)!
    const order = pay(city, placeOrder(city, member, { items: [{ goods }] }), member, 'wechat')
    trade = order.trade
  })
  await app.visit(`${result}?tid=${trade}`)
  await app.tap('领取')
  await app.see('已领取')
  expect(app.city.orders.at(-1)).toMatchObject({ plugin: 'coupon', buyer: 1001, price: 0 })
})
