import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test.each([
  ['pages/subPages/special/rushspeci/rushspeci', 'do=follow', ['提醒我'], '已关注', 1],
  ['pages/subPages/redpacket/redsquare', 'do=getRedPack', ['立即领取'], '已领取', 1],
  ['pages/subPages/coupon/coupon', 'do=planTransfer', ['转赠', '微信好友'], '取消转赠', 1],
  ['pages/subPages/orderList/orderList?type=0', 'do=cancelOrder', ['取消订单', '确定'], '取消订单', -1],
  ['pages/subPages/orderList/orderList?type=4', 'do=sureReceive', ['确认收货'], '确认收货', -1],
  ['pages/subPages/afterSale/index', 'do=revokeSaleAfter', ['撤销申请', '确定'], '撤销申请', -1],
] as const)('behind a lost answer the page says how things stand: %s', async (address, action, taps, line, more) => {
  const app = await openApp(address)
  const said = () =>
    app
      .text()
      .split('\n')
      .filter((one) => one.trim() === line).length
  await app.see(taps[0])
  const before = said()
  app.loseAnswer(action)
  for (const name of taps) await app.tapLast(name)
  await expect.poll(said).toBe(before + more)
})
