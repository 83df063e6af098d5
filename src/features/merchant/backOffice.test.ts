/*
 * Exercises the store owner's and clerk's pages in a running app: orders, shipping, redemption,
 * refunds, withdrawals and signing in to a computer. Tests prepare the demo city in the setup
 * callback of `openApp`, often with the two orders from `sells`, and then act through visible
 * texts. Several of them replace, delay or lose a server reply to check that money and parcels
 * aren't handled twice and that typed input survives. They compare the text on the page with the
 * requests sent and with the city's own state.
 */
import { expect, test } from 'vitest'
import { formatDate, toTimestamp } from '../../../demo/city/calendar.ts'
import type { City } from '../../../demo/city/city.ts'
import { pay, placeOrder } from '../../../demo/city/orders.ts'
import { clerks } from '../../../demo/city/staff.ts'
import { getCodes } from '../../../demo/orders/codes.ts'
import { getParcel } from '../../../demo/orders/parcels.ts'
import { requestReturn } from '../../../demo/orders/returns.ts'
import { createQrCodeFile, openApp } from '../../../test/app'

const merchant = 'pages/subPages/merchant'
/**
 * Folder and page share a name: `merchantHome` becomes
 * `pages/subPages/merchant/merchantHome/merchantHome`.
 */
const pageOf = (name: string) => `${merchant}/${name}/${name}`
/** Selects store 2, which the signed-in member owns. */
const bookshop = { storage: { checkStoreid: 2 } }

/** Adds two paid orders: a voucher and a parcel. */
function sells(city: City) {
  // The buyer, member 1004, is someone other than the signed-in merchant.
  const buyer = city.member(1004)
  const [coupon, books] = [city.goods(502), city.goods(306)]
  coupon.limit = 0
  const voucher = placeOrder(city, buyer, { id: 71, items: [{ goods: coupon, num: 2 }] })
  const parcel = placeOrder(city, buyer, {
    id: 72,
    items: [{ goods: books, alone: true }],
    address: buyer.addresses[0],
    alone: true,
  })
  for (const order of [voucher, parcel]) pay(city, order, buyer, 'wechat')
  // The voucher was bought twice, so `codes` has two entries. They are read after the payment.
  return { voucher, parcel, codes: getCodes(city, voucher).map(({ text }) => text) }
}

test("a redeemed voucher and a sent parcel appear in the store's records and income", async () => {
  // Assigned by the setup callback, which runs inside `openApp`, so it can be read only after that
  // call has been awaited.
  let sold!: ReturnType<typeof sells>
  const app = await openApp(
    pageOf('merchantHome'),
    (city) => {
      sold = sells(city)
    },
    bookshop,
  )
  const { voucher, parcel, codes } = sold
  const store = app.city.store(2)
  // The stand-in city ships no orders of a store that a user of the app runs.
  await app.pass(180_000)
  expect(parcel.state).toBe('toSend')

  await app.tap('订单核销')
  // Seven digits don't make a valid code. The form has to notice this itself, without a request.
  await app.type('请输入核销码', '1234567')
  await app.tap('核销')
  await app.see('请输入正确格式的核销码')
  expect(app.sent('&p=store&do=checkcodeCash')).toEqual([])
  const field = await app.type('请输入核销码', codes[0])
  await app.tap('核销')
  await app.see('核销成功')
  // The button stays locked: a double tap would report the code as invalid.
  expect(app.window.document.querySelector('form button')).toHaveProperty('disabled', true)
  // The lock ends after a second. Submitting the same code again then only brings up a message,
  // and the second code stays free.
  await app.pass(1000)
  await app.tap('核销')
  await app.tap('确定')
  expect(getCodes(app.city, voucher).map(({ state }) => state)).toEqual(['used', 'free'])
  // Scan the second code. Its QR code opens the page 自助核销 (self-service redemption), which asks clerks for no password.
  const usePage = `pages/mainPages/orderWrite/orderWrite?id=${codes[1]}&plugin=${voucher.plugin}`
  await app.choose('扫码验证', createQrCodeFile(usePage))
  for (const name of ['确认核销', '确定', '确定']) await app.tap(name)
  // The order moves on only when both of its codes are used.
  expect(voucher.state).toBe('toReview')
  // A tap on the field selects the old code, so the next code replaces it.
  field.dispatchEvent(new Event('click'))
  expect([field.selectionStart, field.selectionEnd]).toEqual([0, codes[0].length])

  await app.visit(pageOf('merchantRecord'))
  await app.see('扫码核销')
  await app.tap('所有类型')
  await app.tap('输码核销')
  await app.see(voucher.number)
  expect(app.sent('&p=store&do=verifList').at(-1)).toMatchObject({ type: '1', page: '1', storeid: '2' })

  await app.visit(pageOf('merchantOrderList'))
  await app.tap('待发货', '已过期')
  await app.tap('去发货', parcel.number)
  await app.type('请输入快递单号', 'HP900')
  await app.tap('确认发货')
  // No carrier was chosen by hand, so the alias HPKD shows that the form selected one itself. The
  // list must contain exactly this one shipment.
  expect(app.sent('&p=pay&do=sendGoods')).toEqual([
    expect.objectContaining({ orderid: '72', ordertype: 'order', expresssn: 'HP900', alias: 'HPKD', edit_flag: '0' }),
  ])
  expect([parcel.state, getParcel(app.city, parcel).number]).toEqual(['toReceive', 'HP900'])

  await app.visit(pageOf('merchantPayDetails'))
  await app.see(`+${parcel.price.toFixed(2)}`)
  // `store` is the city's live object, so its balance is read here, after the income has been
  // added.
  await app.see(store.balance.toFixed(2))
  await app.see(parcel.number)
})

test("after a lost response, a parcel missing from the reloaded list doesn't count as sent", async () => {
  let sold!: ReturnType<typeof sells>
  const app = await openApp(
    pageOf('merchantOrderList'),
    (city) => {
      sold = sells(city)
      // Answers the shipment with ten newer orders and a network error. The parcel is pushed out
      // of the reloaded list but was never sent, so its absence there proves nothing.
      city.replies.set('&p=pay&do=sendGoods', () => {
        const { parcel } = sold
        const paid = { ...parcel.paid!, time: city.now() + 1000 }
        for (let id = 80; id < 90; id++) city.orders.push({ ...parcel, id, paid })
        throw new TypeError('Failed to fetch')
      })
    },
    bookshop,
  )
  await app.tap('去发货', sold.parcel.number)
  await app.type('请输入快递单号', 'HP900')
  await app.tap('确认发货')
  // The app can't tell whether the shipment succeeded, so it asks the merchant to check and keeps
  // the typed number for another attempt.
  await app.see('请先看看是否成功')
  expect(app.getFieldValue('请输入快递单号')).toBe('HP900')
})

test("a late response for one parcel doesn't change the tracking number typed for another", async () => {
  const app = await openApp(
    pageOf('merchantOrderList'),
    (city) => {
      const { parcel } = sells(city)
      // A copy of the parcel under its own id and number gives the list two orders that can be
      // sent.
      city.orders.push({ ...parcel, id: 73, number: 'QL73' })
    },
    bookshop,
  )
  const { number } = app.city.order(72)
  // Holds the reply back until the returned function is called. Here the list of carriers
  // requested for the first parcel arrives after the form for the second has been filled in.
  const carriers = app.holdResponse('do=getComparisonTable')
  await app.tap('去发货', number)
  await app.tap('去发货', 'QL73')
  await app.type('请输入快递单号', 'HP73')
  carriers()
  const success = app.holdResponse('do=sendGoods')
  // Closes the form while its shipment is still under way, so another parcel's form can be opened
  // before the reply arrives.
  for (const name of ['确认发货', '取消']) await app.tap(name)
  expect(app.sent('&p=pay&do=sendGoods')).toMatchObject([{ orderid: '73', expresssn: 'HP73' }])
  await app.tap('去发货', number)
  await app.type('请输入快递单号', 'HP72')
  // The success belongs to order 73. Clearing the form on arrival would erase HP72, which was
  // typed for order 72.
  success()
  await app.see('操作成功')
  expect(app.getFieldValue('请输入快递单号')).toBe('HP72')
})

test("a refund, a shipment and a redemption aren't repeated after a lost response", async () => {
  let sold!: ReturnType<typeof sells>
  const app = await openApp(
    pageOf('merchantOrderList'),
    (city) => {
      // Two vouchers at 14.80 make 29.60, which tells the amount of the order apart from the
      // refund for one code.
      city.goods(502).price = 14.8
      sold = sells(city)
      // The first request for the carriers fails.
      city.replies.set('&p=pay&do=getComparisonTable', () => {
        // Removes itself, so only the first request fails and the next one gets the usual
        // carriers.
        city.replies.delete('&p=pay&do=getComparisonTable')
        return new Response('', { status: 504 })
      })
    },
    bookshop,
  )
  const { voucher, parcel, codes } = sold
  // The customer requests a refund for one of two codes. The store sees and refunds only that amount.
  requestReturn(app.city, voucher, { codes: [codes[0]], reason: '不想要了', detail: '' })
  // The city refunds the money, but the app never hears of it and has to ask the merchant to check
  // the order.
  app.loseResponse('&p=store&do=storeRefund')
  await app.tap('退款', voucher.number)
  await app.see('共¥29.60\n待使用，申请退 ¥14.80')
  await app.tap('确定')
  await app.see('请先到订单核对')
  await app.tap('确定')
  await app.see('已退 ¥14.80')
  // A second attempt needs an extra confirmation, since the first may have succeeded. After
  // cancelling, one code is returned and the other is still free.
  await app.tap('退款', voucher.number)
  await app.tap('确定')
  await app.see('仍要再次提交吗')
  await app.tap('取消')
  expect(getCodes(app.city, voucher).map(({ state }) => state)).toEqual(['returned', 'free'])

  app.loseResponse('&p=pay&do=sendGoods')
  await app.tap('去发货', parcel.number)
  await app.type('请输入快递单号', 'HP900')
  await app.tap('确认发货')
  // The order now offers to change the shipment, so the app found out from the reloaded list that
  // the parcel was sent. No second request was needed.
  await app.tap('修改物流', parcel.number)
  expect(app.sent('&p=pay&do=sendGoods')).toMatchObject([{ alias: 'HPKD' }])

  await app.visit(pageOf('merchantVerification'))
  app.loseResponse('&p=store&do=checkcodeCash')
  await app.type('请输入核销码', codes[1])
  await app.tap('核销')
  // A code works only once, so the clerk is sent to the records instead of being invited to try
  // again.
  await app.see('请先到核销记录核对')
})

test("sending or refunding an order keeps the list's customer filter and scroll position", async () => {
  const app = await openApp(
    `${pageOf('merchantOrderList')}?userid=1004`,
    (city) => {
      const buyer = city.member(1004)
      sells(city)
      // Enough stock for the 45 orders that follow.
      city.goods(306).stock = 99
      for (let id = 9000; id < 9045; id++) {
        const books = { goods: city.goods(306), alone: true }
        const order = placeOrder(city, buyer, { id, items: [books], address: buyer.addresses[0], alone: true })
        // Adding the id gives every order its own payment time, so their order in the list is
        // fixed: 9005 was paid just after 9004, next to it.
        pay(city, order, buyer, 'wechat').paid!.time += id
      }
    },
    bookshop,
  )
  const [sent, refunded] = [app.city.order(9005), app.city.order(9004)]
  const body = app.window.document.querySelector<HTMLElement>('.page-body')!
  // Each scroll to the bottom loads more orders until the wanted one appears, which places both
  // orders well below the first page.
  while (!app.text().includes(refunded.number)) {
    body.scrollTo(0, 99_999)
    await app.settle()
  }
  await app.tap('去发货', sent.number)
  const scrolled = body.scrollTop
  // Empties the record of requests, so that the checks below see only those caused by the
  // shipment.
  app.requests.length = 0
  await app.tap('确认发货')
  await app.see('修改物流')
  expect(body.scrollTop).toBe(scrolled)
  const asked = app.sent('&p=store&do=orderList')
  // Compares with a list of equal length that holds 1004 throughout, so a single request without
  // the customer filter fails.
  expect(asked.map(({ userid }) => userid)).toEqual(asked.map(() => '1004'))
  // Refreshing the list may take a few requests but not an unlimited number.
  expect(asked.length).toBeLessThan(5)

  const arrive = app.holdResponse('storeRefund')
  await app.tap('退款', refunded.number)
  await app.see(
    `${app.city.member(1004).nickname} ${app.city.goods(306).name}，共¥${refunded.price.toFixed(2)}\n待发货`,
  )
  await app.tap('确定')
  const buttons = [...app.window.document.querySelectorAll<HTMLButtonElement>('footer .button')]
  // While the refund is pending, exactly the two buttons of that order are locked. The other
  // orders can still be handled.
  expect(buttons.filter(({ disabled }) => disabled).map(({ innerText }) => innerText)).toEqual(['退款', '去发货'])
  arrive()
  await app.see('已退款')
  expect(app.text()).toContain(refunded.number)
})

test("a parcel can't be sent after a refund request, and its order shows the request", async () => {
  const app = await openApp(pageOf('merchantOrderList'), sells, bookshop)
  const parcel = app.city.order(72)
  // The request arrives after the list was loaded, so the page still offers to send the parcel and
  // learns of the refund only from the refusal.
  requestReturn(app.city, parcel, { reason: '不想要了', detail: '' })
  // Several orders may have a button 去发货, so it is picked by the order number. The buttons in the
  // form and the message need no such hint.
  for (const name of ['去发货', '确认发货', '确定']) await app.tap(name, name === '去发货' ? parcel.number : '')
  await app.see('退款中')
  expect(app.text()).not.toContain('填写发货信息')
})

test('the store list offers each store its next step, such as payment or verification', async () => {
  // Each row holds a status, the button expected for it and the page that this button opens. Rows
  // without a button offer no next step.
  const states = [
    ['0', '支付', 'Settled?page=2&storeid=1'],
    ['0', '支付', 'payment?orderid=5014&plugin=store'],
    ['1'],
    ['2'],
    ['3', '修改', 'set?storeid=5'],
    ['4', '认证', 'index?rzType=2'],
  ]
  const list = states.map(([status], at) => ({
    storeid: 1 + at,
    storename: `第${at}家`,
    status,
    orderid: at === 1 ? 5014 : '0',
  }))
  const app = await openApp(pageOf('merchantChangeShop'), (city) => {
    for (const store of city.stores.slice(0, 6)) store.owner = 1001
    city.replies.set('&p=store&do=userStoreList', () =>
      Response.json({ errno: 0, data: { list, set: { settled: 1 } } }),
    )
  })
  for (const [at, [status, button, page]] of states.entries()) {
    await app.tap(`第${at}家`)
    // Only an approved store can be entered, and entering selects it: the row at index 3 has store
    // id 1 + 3 = 4.
    if (status === '2') {
      expect(await app.address()).toContain('merchantHome')
      expect(app.readStorage('checkStoreid')).toBe(4)
      await app.goBack()
      await app.see('当前店铺')
    } else expect(await app.address()).toContain('merchantChangeShop')
    if (!button) continue
    await app.tap(button, `第${at}家`)
    expect(await app.address()).toContain(page)
    // Nothing is selected until store 4 has been entered. Changing store 5 leaves that selection
    // alone, whereas verifying store 6 selects it, because that page works on the selected store.
    expect(app.readStorage('checkStoreid')).toBe(at < 3 ? null : status === '4' ? 6 : 4)
    await app.goBack()
  }
  // The reply is built from this same array on every request, so emptying it makes the reload
  // return no stores.
  list.length = 0
  await app.reload()
  await app.see('暂无数据')
})

test('a member who has lost access to a store can switch to another store', async () => {
  const leaves = (city: City) => {
    // Storage still names store 2 as selected, but the member no longer owns it. The way to the
    // store list has to remain open.
    city.store(2).owner = 1002
  }
  const app = await openApp(pageOf('merchantUerCenter'), leaves, bookshop)
  await app.tap('确定')
  expect(app.text()).not.toContain('营业状态')
  await app.tap('切换店铺')
  expect(await app.address()).toContain('merchantChangeShop')
})

test('a browser tab keeps its store when another tab selects a different store', async () => {
  const app = await openApp(pageOf('merchantUerCenter'), () => {}, bookshop)
  // Writes to the shared storage as another tab would. After the reload this tab must still use
  // store 2, or its requests would act on the wrong store.
  app.window.localStorage.setItem('checkStoreid', '3')
  await app.reload()
  await app.tap('店员管理')
  expect(app.sent('&p=store&do=adminList')).toMatchObject([{ storeid: '2' }])
  await app.visit('pages/subPages/attestationCenter/index?rzType=2')
  expect(app.sent('&p=attestation&do=getInfo')).toMatchObject([{ sid: '2' }])
})

test('the sales chart keeps its selected period when other filters change', async () => {
  const app = await openApp(pageOf('merchantHome'), () => {}, bookshop)
  const asked = () => app.sent('&p=store&do=storeInfo')
  await app.tap('7日')
  await app.tap('自定义')
  await app.tap('取消')
  // One request comes from opening the page and one from 7日. Opening and cancelling the custom
  // period sends nothing and leaves 7日 in force.
  expect(asked().map(({ timetype }) => timetype)).toEqual(['1', '3'])
  await app.tap('自定义')
  await app.tap('确认')
  // The picker is confirmed unchanged, so the period starts and ends on today's date. The server
  // takes seconds, hence the division.
  const midnight = toTimestamp(formatDate(app.city.now())) / 1000
  const days = { timetype: '5', time: `${midnight},${midnight}` }
  expect(asked().at(-1)).toMatchObject({ ...days, type: '1' })
  await app.tap('支付金额', '全部业务')
  await app.tap('订单数量')
  await app.tap('确认')
  // The new type is sent along with the custom period, which must not fall back to a preset one.
  expect(asked().at(-1)).toMatchObject({ ...days, type: '2', plugin: '0' })
})

test('the delivery photo is kept when the server refuses to complete the order', async () => {
  const app = await openApp(
    pageOf('merchantOrderList'),
    (city) => {
      const buyer = city.member(1004)
      const order = placeOrder(city, buyer, {
        id: 73,
        items: [{ goods: city.goods(306), alone: true }],
        handover: 'rider',
        alone: true,
      })
      pay(city, order, buyer, 'wechat')
      // Turns the paid order into a city delivery that is on its way, the state in which the store
      // can complete it.
      order.plugin = 'citydelivery'
      order.waits = undefined
      order.state = 'toReceive'
      city.replies.set('&p=citydelivery&do=finishOrder', () => Response.json({ errno: 1, message: '请稍后再试' }))
    },
    bookshop,
  )
  await app.tap('完成', app.city.order(73).number)
  await app.choose('上传图片', 'door.png')
  // The first 确定 confirms the completion, the second closes the message with the refusal.
  for (const name of ['完成', '确定', '确定']) await app.tap(name)
  app.city.replies.clear()
  for (const name of ['完成', '确定']) await app.tap(name)
  const [refused, done] = app.sent('&p=citydelivery&do=finishOrder')
  // No photo was uploaded again, so equal requests mean that the form kept the first one.
  expect(done).toEqual(refused)
  expect(done.fishimg).toBeTruthy()
  expect(app.city.order(73).state).toBe('toReview')
})

test('a status tab restores the customer filter, and orders with the same id show their own forms', async () => {
  // Both orders have id 7 and differ only by plugin. A form looked up by id alone would show the
  // wrong answers for one of them.
  const orderlist = ['rush', 'citydelivery'].map((plugin) => ({
    id: 7,
    plugin,
    orderno: `NO-${plugin}`,
    status: 3,
    moinfoflag: 1,
    moinfo: [{ id: 'text', title: '口味', data: `给${plugin}的` }],
  }))
  const app = await openApp(
    `${pageOf('merchantOrderList')}?userid=1004`,
    (city) => {
      city.replies.set('&p=store&do=orderList', () => Response.json({ errno: 0, data: { orderlist, pagetotal: 1 } }))
    },
    bookshop,
  )
  await app.search('请输入订单号进行搜索', 'NO')
  await app.tap('全部')
  // Typed but not searched for, so the tab tapped next must not send it.
  await app.type('请输入订单号进行搜索', 'NO-1')
  await app.tap('已完成')
  await app.tap('查看表单', 'NO-rush')
  await app.see('给rush的')
  // `textContent` includes hidden text, so the other order's form may not even be present
  // invisibly.
  expect(app.window.document.body.textContent).not.toContain('给citydelivery的')
  const asked = app.sent('&p=store&do=orderList').map(({ status, userid, keyword }) => [status, userid, keyword])
  // Opening uses the customer from the address, a search replaces the customer by the keyword, and
  // each status tab drops the keyword and brings the customer back.
  expect(asked).toEqual([
    ['0', '1004', undefined],
    ['0', undefined, 'NO'],
    ['0', '1004', undefined],
    ['3', '1004', undefined],
  ])
})

test('a refused withdrawal keeps the form, and a successful withdrawal reduces the balance', async () => {
  const app = await openApp(pageOf('merchantPayDetails'), () => {}, bookshop)
  const store = app.city.store(2)
  const before = store.balance
  await app.tap('提现')
  // One more than the balance is refused in the form. The two requests counted at the end are both
  // for 100, so this amount was never sent.
  await app.type('请输入金额', String(before + 1))
  await app.tap('提交审核')
  await app.see(`本次余额提现最大为${before.toFixed(2)}`)
  await app.type('请输入金额', '100')
  app.city.replies.set('&p=store&do=cashApply', () => Response.json({ errno: 1, message: '通道维护中' }))
  await app.tap('提交审核')
  // The fee is shown before confirming: of 100, the merchant receives 99.40.
  await app.see('确认提现100元,实得99.40元')
  await app.tap('确定')
  await app.tap('确定')
  app.city.replies.clear()
  await app.tap('提交审核')
  await app.tap('确定')
  expect(app.sent('&p=store&do=cashApply').map(({ settlementmoney }) => settlementmoney)).toEqual(['100', '100'])
  await app.pass(1500)
  // The balance falls by the full 100, not by the 99.40 paid out.
  await app.see((before - 100).toFixed(2))
})

test("a clerk who may only redeem codes can't withdraw money", async () => {
  let code = ''
  const app = await openApp(
    pageOf('merchantVerification'),
    (city) => {
      code = sells(city).codes[0]
      // Takes the store from the member and makes them a clerk with role 2 instead. Otherwise
      // ownership would allow the withdrawal.
      city.store(2).owner = 1002
      clerks(city).push({ id: 1, store: 2, mid: 1001, name: '林夏', mobile: '', role: 2, on: true })
    },
    bookshop,
  )
  await app.type('请输入核销码', code)
  await app.tap('核销')
  await app.see('核销成功')
  await app.visit(pageOf('merchantUerCenter'))
  await app.tap('提现')
  await app.see('核销员没有这项权限')
  await app.tap('确定')
  await app.see('请联系店长，点击重试')
})

/** Taps the button `way` on the verification page and scans `code`. */
async function scan(app: Awaited<ReturnType<typeof openApp>>, way: string, code: string) {
  // Visits the page anew for each code, so a message or page left by the previous scan doesn't
  // interfere.
  await app.visit(pageOf('merchantVerification'))
  await app.choose(way, createQrCodeFile(code))
}

test('a back-office sign-in code works only with the scan button for signing in', async () => {
  const login = `${pageOf('storePcLogin')}?only_key=desk-9e27`
  const app = await openApp(login)
  await app.see('扫一扫电脑上的二维码')
  // Opening the address directly isn't a scan, so the page explains how to scan and offers nothing
  // to confirm.
  expect(app.text()).not.toContain('确认登录')
  const web = 'https://shop.invalid/'
  // Sign-in codes with and without a leading slash, a web address, and the same address wrapped in
  // the app's web view page. The scanner for vouchers has to refuse all four.
  for (const code of [login, `/${login}`, web, `pages/subPages/webview/webview?urlsrc=${encodeURIComponent(web)}`]) {
    await scan(app, '扫码验证', code)
    await app.see('这不是核销码')
    await app.tap('确定')
  }
  // Not even the status for a scanned code may have been reported to the computer.
  expect(app.sent('&p=store&do=storeLoginStatusChange')).toEqual([])
  await scan(app, '登录电脑后台', login)
  await app.see('确认登录')
})

test("the phone can confirm or refuse a computer's sign-in, and reports an expired QR code", async () => {
  const app = await openApp()
  const scanFor = (key: string) => scan(app, '登录电脑后台', `${pageOf('storePcLogin')}?only_key=${key}`)
  await scanFor('desk-4c81')
  await app.tap('确认登录')
  expect(await app.address()).toContain('mainPages/index/index')
  await scanFor('desk-9e27')
  await app.tap('取消')
  await scanFor('desk-0b53')
  await app.see('二维码已过期')
  // Two messages follow one another, and both have to be closed before the app returns to the home
  // page.
  for (const _ of ['told', 'told once more']) await app.tap('确定')
  expect(await app.address()).toContain('mainPages/index/index')
  // Every scan first reports 1. Confirming then adds 2 and refusing adds -2, while the expired
  // code ends after its 1.
  expect(app.sent('&p=store&do=storeLoginStatusChange').map(({ status }) => status)).toEqual(['1', '2', '1', '-2', '1'])
  expect(app.city.notice(23001).content).toMatch(/已登录.*已拒绝/)
})
