/*
 * Drives the company service pages as a member would, by tapping and typing, then checks the
 * visible text, the requests sent and the orders kept by the demo city. An entry in `city.replies`
 * replaces the demo's answer to a request, which lets a test change the services or break a
 * payment.
 */
import { expect, test } from 'vitest'
import { services } from '../../../demo/company/company.ts'
import { openApp } from '../../../test/app'

const found = 'pages/daiban/dblist/index?data=%E9%9D%92%E6%BE%9C%20'

test('a company service can be paid after the first payment was cancelled', async () => {
  const app = await openApp(found)
  // The name goes out percent-encoded just as it stood in the link, with the trailing space still
  // `%20`.
  expect(app.sent('&p=dating&do=getgsdata')[0].name).toBe('%E9%9D%92%E6%BE%9C%20')
  await app.tap('立即认证', '青澜半亩书店')
  await app.tap('提交')
  await app.see('请输入主体名称')
  await app.type('请输入主体名称', '青澜半亩书店')
  await app.type('请输入法人身份证号', '330000199001011234')
  await app.type('请输入企业信用代码/注册号', '92330000MA2BQ12L3T')
  await app.tap('提交')
  await app.see('请输入手机号')
  await app.type('请输入手机号', '13800001001')

  await app.tap('勾选即表示您已阅读并同意《服务协议》')
  await app.tap('提交')
  await app.see('请阅读服务协议并勾选')
  await app.tap('请完整阅读《服务协议》')
  await app.tap('同意')

  for (const name of ['提交', '确定', '取消']) await app.tap(name)
  expect(app.text()).toContain('手机号')
  // Another service now comes first in the list.
  const list = [{ id: 2, title: '注销代办', money: '800.00' }, ...services]
  // The paid service is no longer first after the reload, so a form that remembered its choice by
  // position would now order 注销代办 instead of 企业年报代办.
  app.city.replies.set('&p=dating&do=getxiangmu', () => Response.json({ errno: 0, data: { list } }))
  await app.leaveAndReturn()
  for (const name of ['提交', '确定', '支付']) await app.tap(name)
  await app.see('支付成功!')
  expect(app.sent('&p=pay&do=requestPay').map((one) => one.pay_type)).toEqual(['3', '3'])
  // The array must match in length too: two payment attempts, but a single company order.
  expect(app.city.orders.filter((order) => order.plugin === 'company')).toMatchObject([{ paid: { way: 'wechat' } }])
  await app.visit('pages/subPages/orderList/orderList')
  await app.see('企业年报代办：青澜半亩书店')
})

test('a payment without a response is shown as unconfirmed, and an order needs a service', async () => {
  const app = await openApp('pages/daiban/dborder/create', (city) => {
    // A rejected promise is what `fetch` gives on a network failure, which leaves open whether the
    // payment went through.
    city.replies.set('&p=pay&do=requestPay', () => Promise.reject(new TypeError('Failed to fetch')))
  })
  for (const name of ['主体名称', '法人身份证号', '企业信用代码/注册号', '手机号']) await app.type(`请输入${name}`, '1')
  for (const name of ['提交', '确定']) await app.tap(name)
  await app.see('没有收到支付结果')

  const none = await openApp('pages/daiban/dborder/create?id=7')
  expect(
    [...none.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '提交')!.disabled,
  ).toBe(true)
})
