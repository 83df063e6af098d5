/*
 * Drives the store registration, settings and renewal pages through visible text, then checks the
 * simulated city behind them. The callback given to `openApp` prepares the city's data, and
 * `app.sent` returns the recorded requests that match an action. Profiles taken from the city are
 * live objects, so a test that needs an old value reads or copies it before submitting. Review and
 * listing take time, which the tests skip with `app.pass`.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city.ts'
import { getStoreProfile, getStoreProfiles, type StoreProfile } from '../../../demo/stores/profiles.ts'
import { storeFormSections } from '../../../demo/stores/storeForm.ts'
import { getDeliveryTerms } from '../../../demo/takeout/shops.ts'
import { openApp } from '../../../test/app'

const form = 'pages/mainPages/Settled/Settled?merchatype=1'
const position = { lat: 30.2741, lng: 120.1551 }
const list = 'pages/mainPages/store/list'
/**
 * `atob` returns one character per byte. The bytes must go through `TextDecoder`, or UTF-8
 * characters longer than one byte would come out broken.
 */
const decoded = (base64: string) =>
  JSON.parse(new TextDecoder().decode(Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))))
/**
 * Relies on the store registered last being at the end of the profiles.
 */
const newest = (city: City) => getStoreProfiles(city).at(-1)!

test('a store is registered only once after a lost response, and is listed after payment', async () => {
  const app = await openApp(form, () => {}, { position })
  await app.type('请输入店铺名称', '巷尾豆花')
  await app.type('请输入姓名', '林夏')
  await app.type('请输入联系电话', '13800001001')
  await app.type('请输入店铺介绍文本', '石磨现磨\n<b>甜咸</b>都有')
  await app.tap('浙江省 青澜市 湖滨区')
  await app.tap('老港区')
  await app.tap('确认')
  await app.tap('请选择行业分类')
  await app.tap('面馆小吃')
  await app.tap('确定')

  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  // Opens the terms above the half-filled form. The chosen district must still be there after
  // going back.
  await app.tap('《商家入驻相关条款》')
  await app.goBack()
  await app.see('浙江省 青澜市 老港区')

  await app.tap('分段营业')
  for (const [row, hour] of [
    ['营业时间', '2时'],
    ['分段时间', '3时'],
  ]) {
    // Both times in a row start at 00:00, so `tapLast` picks the closing time. The results are
    // 00:00-02:00 and 00:00-03:00, as the store page shows later.
    await app.tapLast('00:00', row)
    await app.tap(hour)
    await app.tap('确认')
  }
  await app.choose('上传图片', '豆花.png')
  await app.tap('上传图片', '店铺LOGO(200X200)')

  await app.tap('下一步')
  await app.see('请先阅读《商家入职相关条款》')
  await app.pass(2000)
  await app.tap('阅读并同意')
  // The app can't tell whether the store was created, so it asks the merchant to check before
  // submitting again.
  app.loseResponse('&p=store&do=createStore')
  await app.tap('下一步')
  await app.see('请先到我的店铺核对')
  await app.tap('确定')
  await app.tap('下一步')
  // The second response arrives while the terms cover the form. Its message must appear there, and
  // the form underneath must still move on to payment.
  const arrive = app.holdResponse('&p=store&do=createStore')
  await app.tap('再次提交')
  await app.tap('《商家入驻相关条款》')
  arrive()
  await app.see('可到我的店铺查看')
  await app.goBack()
  await app.see('付费入驻')
  // Two submissions were sent, but the second must not create another store.
  expect(getStoreProfiles(app.city).filter(({ store }) => store.name === '巷尾豆花')).toHaveLength(1)
  // The payment step must survive a reload, because the store already exists by now.
  await app.reload()

  await app.tap('半年(180天/168.00)')
  await app.tap('提交申请')
  await app.tap('确认支付')
  await app.tap('支付')
  const { store } = newest(app.city)
  // `toContain` compares array items by identity. Payment alone doesn't list the store; it can be
  // found after the 61 seconds below.
  expect(app.city.stores).not.toContain(store)
  await app.pass(61_000)

  await app.visit(`${list}?cate_one=1&cate_two=101&search=豆花`)
  await app.tap('巷尾豆花')
  await app.see('营业时间：00:00-02:00，00:00-03:00')
  expect(app.text()).toContain('明月小厨')
  await app.tap('详情')
  // The introduction is plain text here: the line break stays and `<b>` is shown literally.
  await app.see('石磨现磨\n<b>甜咸</b>都有')
})

test('correcting a refused store keeps all fields that are hidden or unchanged', async () => {
  let profile!: StoreProfile
  const app = await openApp('pages/subPages/merchant/set/set?storeid=2', (city) => {
    profile = getStoreProfile(city, 2)
    Object.assign(profile, { state: 'refused' })
    Object.assign(profile.store, { logo: '', hours: '09:00-12:00 14:00-18:00' })
    // These values belong to the sections switched off below. The form doesn't show them, so
    // saving must not clear them.
    Object.assign(profile.form, { housekeeping: ['11', '22'], recruit_nature_id: '2' })
    Object.assign(profile.form, { recruit_switch: '1', recruit_adv: ['/pictures/scenes/tea.png'], hotellabel: ['3'] })
    Object.assign(storeFormSections(city), { recruit: 0, housekeep: 0, hotel: 0 })
  })
  // `profile` is the city's own object and changes on saving. Without a deep copy, the comparison
  // below would compare it with itself.
  const before = structuredClone(profile)
  await app.choose('上传图片', '招牌.png')
  await app.tap('上传图片', '店铺LOGO(200X200)')
  // `choose` has also filled the last picture field. Delete that picture.
  await app.tapLast('删除图片')
  await app.tap('提交')
  await app.see('修改成功')
  // Apart from the state and the newly uploaded logo, everything must equal the copy, including
  // both periods in `hours`.
  expect(profile).toMatchObject({ ...before, state: 'checking', store: { ...before.store, logo: profile.store.logo } })
  await app.pass(61_000)
  expect(profile.state).toBe('open')
})

test('a store has no delivery fee and no minimum order if their fields are empty', async () => {
  const app = await openApp('pages/subPages/merchant/set/set?storeid=1', (city) => {
    city.store(1).owner = 1001
    // As in a new store, the merchant has never entered a minimum order.
    getStoreProfile(city, 1).form.lowdeliverymoney = undefined
  })
  const store = app.city.store(1)
  // The minimum is 10 although its field is unset. Saving with that field empty makes it 0, just
  // as clearing the fee turns 3 into 0.
  expect(getDeliveryTerms(store)).toMatchObject({ freight: 3, least: 10 })
  await app.type('配送费', '')
  await app.tap('提交')
  await app.see('修改成功')
  expect(getDeliveryTerms(store)).toMatchObject({ freight: 0, least: 0 })
})

test("a merchant's own new logo causes no warning about changes by other users", async () => {
  const app = await openApp('pages/subPages/merchant/set/set?storeid=2')
  const { store } = getStoreProfile(app.city, 2)
  // Two addresses for one uploaded picture: the form saves `image`, while `img` is the other form
  // of it.
  const data = { img: '/pictures/logos/tea.png', image: 'images/tea.png' }
  app.city.replies.set('&do=uploadFiles', () => Response.json({ errno: 0, data }))
  await app.tap('删除图片', '店铺LOGO(200X200)')
  await app.choose(['上传图片', '店铺LOGO(200X200)'], '招牌.png')
  await app.tap('提交')
  await app.see('修改成功')
  expect(store.logo).toBe(data.image)
  // The stored logo now differs from the text that the form sent, but it is still the merchant's
  // own picture. The second save must go through without a warning.
  store.logo = data.img
  await app.goBack()
  await app.type('请输入店铺名称', '巷尾豆花')
  await app.tap('提交')
  await app.see('店长')
  expect(store.name).toBe('巷尾豆花')
})

test('repeated taps on the renewal button create only one order', async () => {
  // The notice page lies below the renewal page, so that going back has a known destination.
  const app = await openApp('pages/mainPages/noticeDetail/noticeDetail?id=1', () => {}, {
    storage: { checkStoreid: 2 },
  })
  await app.visit('pages/mainPages/Settled/Settled?page=2')
  const { ends } = getStoreProfile(app.city, 2)
  await app.tap('一年(365天/298.00)')
  // Clicks the element directly, because `app.tap` is awaited and would give the page time to
  // react between taps.
  const button = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '提交申请')!
  for (let tap = 0; tap < 4; tap++) button.click()
  await app.settle()
  await app.goBack()
  // One step back reaches the notice, so the four taps left just one page above it.
  await app.see(app.city.notices[0].title)
  expect(app.sent('&p=store&do=createChargeOrder')).toHaveLength(1)
  await app.visit('pages/mainPages/Settled/Settled?page=2')
  await app.tap('一年(365天/298.00)')
  await app.tap('提交申请')
  await app.tap('确认支付')
  await app.tap('支付')
  // `toMatchObject` also compares the array's length, so renewing again after going back must not
  // leave a second order.
  expect(app.city.orders.filter(({ plugin }) => plugin === 'store')).toMatchObject([{ price: 298, state: 'done' }])
  // The paid year is added to the old end date: 365 × 86,400,000 ms after `ends`, not after today.
  expect((getStoreProfile(app.city, 2).ends - ends) / 86_400_000).toBe(365)
})

test('the store form rejects invalid phone numbers and redemption passwords', async () => {
  const app = await openApp(form)
  await app.type('请输入店铺名称', '巷尾豆花')
  await app.type('请输入姓名', '林夏')
  for (const [number, fits] of [
    ['123456', false],
    ['0571——8866 1000', true],
    ['+86 138 0000 1001', true],
  ] as const) {
    await app.type('请输入联系电话', number)
    await app.tap('下一步')
    // An accepted number is recognized by the next complaint, about the missing address. Only the
    // phone error needs its dialog closed before the next round.
    await app.see(fits ? '详细地址不能为空' : '电话号码格式不正确')
    if (!fits) await app.tap('确定')
  }

  // Some cities have no districts.
  const cityList = [{ id: '330000', name: '浙江省', area: [{ id: '331300', name: '青澜市', dist: [] }] }]
  const own = await openApp(
    'pages/subPages/merchant/set/set?storeid=2',
    (city) => {
      city.store(2).areaid = 331300
    },
    { storage: { cityList } },
  )
  const { hours } = own.city.store(2)
  await own.tap('分段营业')
  // The first code fails on its characters. The second has allowed characters but is ten long, and
  // the third has exactly the nine allowed.
  for (const [code, told] of [
    ['a b-密_./9', '核销密码只能有字母'],
    ['abc_./7890', '最多9个字'],
    ['abc_./789', '修改成功'],
  ]) {
    await own.type('请输入核销密码', code)
    await own.tap('提交')
    await own.see(told)
  }
  // One request for three attempts: the refused codes never reach the server.
  expect(own.sent('&p=store&do=createStore')).toMatchObject([{ verkey: 'abc_./789', storeid: '2' }])
  expect(decoded(own.sent('&p=store&do=createStore')[0].cateidArray)).toEqual([{ onelevel: '2', twolevel: '201' }])
  // An unset second period doesn't make the store open all night.
  expect(own.city.store(2).hours).toBe(hours)
})
