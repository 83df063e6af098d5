/*
 * Follows one transfer of points through the form: missing phone number, wrong payment password,
 * then success. The same form stays open throughout, so the later steps rely on the values typed
 * before.
 */
import { expect, test } from 'vitest'
import { getPersonalData } from '../../../demo/account/personal'
import { openApp } from '../../../test/app'

test('a transfer of points needs the payment password and charges the displayed fee', async () => {
  const app = await openApp('pages/subPages2/cleanCustom/cleanCustom', (city) => {
    getPersonalData(city, city.members[0]).payPassword = '123456'
  })
  const [giver, neighbour] = app.city.members
  // Points that arrive while the form is open don't block the transfer.
  giver.points += 3
  // Taken after the 3 extra points arrive, so the final comparison covers the transfer alone.
  const [before, theirs] = [giver.points, neighbour.points]
  await app.tap('确认转赠')
  await app.see('请输入转赠手机号')
  await app.tap('确定')
  await app.type('对方手机号码', neighbour.mobile)
  await app.type('转赠数量', '10')
  await app.see('手续费：0.3积分')
  await app.type('支付密码', '000000')
  for (const name of ['确认转赠', '确定']) await app.tap(name)
  await app.see('支付密码错误')
  await app.tap('确定')
  await app.type('支付密码', '123456')
  for (const name of ['确认转赠', '确定']) await app.tap(name)
  await app.see('操作成功')
  // The fee comes on top: the giver loses 10 + 0.3 = 10.3 points, and the neighbour receives the
  // full 10.
  expect([giver.points, neighbour.points]).toEqual([before - 10.3, theirs + 10])
  await app.pass(2000)
  expect(app.getFieldValue('支付密码')).toBe('')
})
