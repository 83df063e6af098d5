/*
 * Checks the merchant's forms for goods and dishes by tapping and typing in the opened app, then
 * comparing the simulated city with what should have been saved. app.city is the live data behind
 * the app, while a separate createCity() supplies ids and untouched starting values. Tests play a
 * buyer or a colleague by changing app.city directly. The order matters there: the form loads, the
 * data changes, and then the merchant saves. Lost, held or replaced replies simulate connection
 * and server trouble, and app.sent shows which requests went out.
 */
import { expect, test } from 'vitest'
import { createCity } from '../../../demo/areas.ts'
import type { City } from '../../../demo/city/city.ts'
import { getOptionStock } from '../../../demo/city/goods.ts'
import { pay, placeOrder } from '../../../demo/city/orders.ts'
import { setPrice } from '../../../demo/merchant/choices.ts'
import goodsActions from '../../../demo/merchant/goods'
import { menuSections } from '../../../demo/takeout/sections.ts'
import { openApp } from '../../../test/app'

const form = 'pages/subPages/createCommodity/index'
const saving = '&p=Store&do=saveGoods'
/** Opens a back-office page of a store, with the signed-in member as the store's owner. */
const atStore = (id: number, url: string, prepare: (city: City) => void = () => {}) =>
  openApp(
    url,
    (city) => {
      // The owner is set before prepare runs, so a test's own preparation works on a city that
      // already has this owner.
      city.store(id).owner = 1001
      prepare(city)
    },
    { storage: { checkStoreid: id } },
  )

/**
 * Places and pays an order directly in the city as member 1004, without touching the open page, so
 * a sale can happen while a form is open. It picks the first option of every spec; goods without
 * specs get an empty option list.
 */
function sellOne(city: City, id: number) {
  const [buyer, goods] = [city.member(1004), city.goods(id)]
  const options = goods.specs.map((spec) => spec.options[0].id)
  pay(city, placeOrder(city, buyer, { items: [{ goods, options, alone: true }] }), buyer, 'wechat')
}

test.each([
  ['rush', 105],
  ['groupon', 203],
  ['fightgroup', 301],
  ['bargain', 705],
])('saving %s goods without changes keeps their data, including sales made meanwhile', async (type, id) => {
  const app = await atStore(createCity().goods(id).store, `${form}?type=${type}&id=${id}`)
  sellOne(app.city, id)
  const shown = () => {
    // The form receives times in whole seconds and sends them back as milliseconds, so a fraction
    // of a second is lost on the way. Rounding down makes 5999 ms and 5000 ms compare as equal.
    // The clone keeps the earlier snapshot independent of later changes to the goods.
    const { form: _, starts, ends, ...goods } = app.city.goods(id)
    return structuredClone({ ...goods, starts: Math.floor(starts / 1000), ends: Math.floor(ends / 1000) })
  }
  // Taken after the sale but before the save, so the test fails if the form writes back the stock
  // it loaded earlier.
  const before = shown()
  await app.tap('提交')
  await app.see('保存成功')
  expect(shown()).toEqual(before)
})

test.each([
  ['goods', 203, `${form}?type=groupon&id=203`, '提交', '保存成功', '商品市场价'],
  ['a dish', 1201, 'pages/subPages2/management/addGoods/addGoods?id=1201', '确认修改', '修改成功', '市场价'],
])(
  'saving %s keeps the stock, price and sale status that changed while the form was open',
  async (_, id, url, save, says, field) => {
    const app = await atStore(createCity().goods(id).store, url)
    const goods = app.city.goods(id)
    // One real edit. Finding 99 in the city later proves that the save took effect and didn't just
    // leave everything alone.
    await app.type(field, '99')
    sellOne(app.city, id)
    // Read after the sale, so the expected stock is the reduced one and not the one the form was
    // opened with.
    const { stock } = goods
    await app.tap(save)
    await app.see(says)
    expect(goods).toMatchObject({ stock, oldPrice: 99, shelf: 'on' })

    await app.visit(`${url}&again=price`)
    await app.type(field, '98')
    // The price changes after the form has loaded. The save must keep 7.5 although the form still
    // holds the old price, and must still apply the typed 98.
    setPrice(goods, 7.5)
    await app.tap(save)
    await app.see(says)
    expect(goods).toMatchObject({ price: 7.5, oldPrice: 98 })

    for (const shelf of ['off', 'bin'] as const) {
      // Back on sale before the form opens, so that the change to off or bin happens while the
      // form is open.
      goods.shelf = 'on'
      await app.visit(`${url}&again=${shelf}`)
      // Waits until the form is there. If the status changed earlier, the form would load the new
      // value and the test would prove nothing.
      await app.see(save)
      goods.shelf = shelf
      await app.tap(save)
      await app.see(says)
      expect(goods.shelf).toBe(shelf)
    }
  },
)

test('going back during a submit cancels the submit and keeps the form open', async () => {
  const { store } = createCity().goods(203)
  // Another page is opened first, so there is one behind the form to go back to.
  const app = await atStore(store, 'pages/subPages/merchant/merchantOrder/merchantOrder')
  await app.visit(`${form}?type=groupon&id=203`)
  await app.type('商品市场价', '99')
  // Submitting loads the goods again before it saves. Holding that response leaves the submit
  // unfinished while the user goes back; letting it arrive afterwards must not trigger the save.
  const arrive = app.holdResponse('do=createGoods')
  await app.tap('提交')
  await app.goBack()
  arrive()
  expect([app.getFieldValue('商品市场价'), app.sent(saving)]).toEqual(['99', []])
  await app.tap('提交')
  await app.see('保存成功')
  expect(app.city.goods(203).oldPrice).toBe(99)
})

test('options stay unchanged if the server sends lists as objects and numbers as strings', async () => {
  // Converts recursively: { stock: 5, tag: ['a', 2] } becomes { stock: '5', tag: { 0: 'a', 1: '2'
  // } }. Null isn't treated as an object here and becomes the string 'null'.
  const loose = (value: unknown): unknown =>
    value && typeof value === 'object'
      ? Object.fromEntries(Object.entries(value).map(([key, part]) => [key, loose(part)]))
      : String(value)
  const { store, specs } = createCity().goods(203)
  const app = await atStore(store, `${form}?type=groupon&id=203`, ({ replies }) =>
    replies.set('&p=Store&do=createGoods', (fetchData) =>
      Response.json({ errno: 0, data: loose(goodsActions.store.createGoods(fetchData)) }),
    ),
  )
  await app.tap('提交')
  await app.see('保存成功')
  expect(app.city.goods(203)).toMatchObject({ specs, variants: {} })
})

test('new goods with options are created only once after a lost response', async () => {
  const app = await atStore(2, form)
  // Without a type in the URL the form asks twice: first with an empty type to learn which types
  // the store may create, then with the first of them, rush.
  expect(app.sent('&p=Store&do=createGoods').map(({ type }) => type)).toEqual(['', 'rush'])
  await app.tap('请输入商品名称')
  await app.type('请点击输入商品名称:', '手抄诗集')
  await app.tap('确定')
  await app.tap('提交')
  await app.see('请完善商品信息')
  // Typed the way people write prices, with a decimal comma and a currency sign. The request below
  // must contain 12.34.
  await app.type('抢购价', '12,34元')
  await app.type('商品市场价', '30')
  await app.type('商品库存', '1')

  // If the form for another goods type fails to load, the current form stays.
  app.city.replies.set('&p=Store&do=createGoods', () => Response.json({ errno: 1, message: '系统繁忙' }))
  await app.tap('抢购')
  await app.swipe('抢购', 0, -44)
  await app.tap('确认')
  await app.tap('确定')
  app.city.replies.clear()
  // The picker is found by its current label, so this tap also proves that the failed change left
  // the type at 抢购.
  await app.tap('抢购')
  await app.tap('确认')

  await app.tap('单规格')
  await app.tap('+ 添加规格')
  await app.tap('确定')
  await app.see('请填写规格名称')
  // The string has three characters, so this adds three options. Together with the group's own
  // name there are then four name fields.
  for (const _ of '123') await app.tap('+ 添加子规格')
  const names = () => [
    ...app.frame.contentDocument!.querySelectorAll<HTMLInputElement>('[placeholder="请输入规格名称"]'),
  ]
  for (const [at, name] of ['封面', '蓝', '蓝', '白'].entries()) {
    names()[at].value = name
    // Setting value from a script fires no event, so the input event has to be sent by hand for
    // the page to notice the text.
    names()[at].dispatchEvent(new Event('input'))
  }
  await app.settle()
  // Two options share the name 蓝. Deleting one of them must leave the other one and 白 in place.
  app.frame.contentDocument!.querySelectorAll<HTMLElement>('[aria-label="删除子规格"]')[1].click()
  await app.settle()
  expect(names().map(({ value }) => value)).toEqual(['封面', '蓝', '白'])
  await app.goBack()
  await app.see('多规格')
  await app.tap('价格，库存')
  // The fields alternate between price and stock: 12 and 1 for the first option, 15 and 4 for the
  // second.
  for (const [at, value] of ['12', '1', '15', '4'].entries()) {
    const field = app.frame.contentDocument!.querySelectorAll<HTMLInputElement>('[placeholder="请输入"]')[at]
    field.value = value
    field.dispatchEvent(new Event('input'))
  }
  await app.tap('确定')
  await app.tap('下架')
  await app.swipe('下架', 0, -44)
  await app.tap('确认')

  // The first submit reaches the server, but its answer is lost. The taps then close the message,
  // submit again and confirm the repeat.
  app.loseResponse('saveGoods')
  for (const name of ['提交', '确定', '提交', '再次提交']) await app.tap(name)
  await app.see('保存成功')
  expect(app.sent(saving)).toHaveLength(2)
  // The repeated request still has an empty id, so the id can't reveal that these goods exist
  // already.
  expect(app.sent(saving)[1]).toMatchObject({ type: 'rush', price: '12.34', optionstatus: '1', id: '', storeid: '2' })
  const made = app.city.goodsOnSale.filter(({ name }) => name === '手抄诗集')
  // Matching against a list with one entry also checks that there is exactly one. The stock is 1 +
  // 4 = 5 from the options, not the 1 typed for the goods as a whole.
  expect(made).toMatchObject([
    { price: 12.34, stock: 5, variants: { 1: { price: 12, stock: 1 }, 2: { price: 15, stock: 4 } } },
  ])

  await app.pass(1500)
  await app.see('12.00~15.00')
  await app.tap('更多操作', '手抄诗集')
  await app.tap('下架', '手抄诗集')
  await app.see('操作成功')
  expect(() => app.city.requireOnSale(made[0].id)).toThrow('已下架')
})

test('changing the goods type keeps the typed values, and a failed change keeps the current type', async () => {
  const app = await atStore(2, form)
  await app.type('商品库存', '12')
  await app.type('核销尾款', '5')
  const choose = async () => {
    await app.tap('抢购')
    // Scroll to the last goods type.
    await app.swipe('抢购', 0, -44 * 3)
    await app.tap('确认')
  }
  // Here the request itself fails, unlike an error reply from the server, so the app's retries
  // have to run out first.
  app.city.replies.set('&p=Store&do=createGoods', () => Promise.reject(new Error('no line')))
  await choose()
  await app.passAllRetries()
  app.city.replies.clear()
  // Replies work again during this minute. The abandoned change must not go through late and
  // switch the form.
  await app.pass(60_000)
  await app.see('抢购价')
  expect(app.getFieldValue('商品库存')).toBe('12')
  for (const name of ['单规格', '+ 添加规格', '+ 添加子规格']) await app.tap(name)
  for (const field of app.frame.contentDocument!.querySelectorAll<HTMLInputElement>('[placeholder="请输入规格名称"]')) {
    field.value = '封面'
    field.dispatchEvent(new Event('input'))
  }
  await app.tap('确定')
  await app.see('多规格')
  await choose()
  await app.see('底价')
  expect(app.getFieldValue('商品库存')).toBe('12')

  // Bargain goods have neither options nor 核销尾款 (final payment), so the values typed for the rush sale aren't sent.
  await app.tap('请输入商品名称')
  await app.type('请点击输入商品名称:', '手抄诗集')
  await app.tap('确定')
  await app.type('底价', '9')
  await app.type('商品市场价', '30')
  await app.tap('提交')
  await app.see('保存成功')
  expect(app.sent(saving)).toMatchObject([{ type: 'bargain', num: '12', optionstatus: '0' }])
  expect(app.sent(saving)[0]).not.toHaveProperty('retainage')
})

test("viewing the tiered prices doesn't change them, and an invalid stock prevents saving", async () => {
  const app = await atStore(createCity().goods(105).store, `${form}?type=rush&id=105`)
  const before = structuredClone(app.city.goods(105).tiers)
  await app.type('商品库存', '1年')
  await app.see('无法识别“1年”，请输入整数')
  // The first round types an invalid price and closes the dialog, which must discard it. The
  // second round therefore has to show 39.00 again, and confirms it unchanged.
  for (const close of ['关闭', '确定']) {
    await app.tap('阶梯价设置')
    expect(app.getFieldValue('请输入阶梯价格')).toBe('39.00')
    if (close === '关闭') await app.type('请输入阶梯价格', '五十')
    await app.tap(close)
  }
  await app.tap('提交')
  expect(app.sent(saving)).toEqual([])
  // 万 means ten thousand, so this is read as 10,000.
  await app.type('商品库存', '1万')
  await app.tap('提交')
  await app.see('保存成功')
  expect(app.city.goods(105)).toMatchObject({ stock: 10_000, tiers: before })
})

test("an invalid price tier is never saved, and a colleague's change to the tiers is kept", async () => {
  const app = await atStore(createCity().goods(105).store, `${form}?type=rush&id=105`)
  await app.tap('阶梯价设置')
  await app.type('请输入阶梯价格', '5')
  // Going back is refused twice in a row, so a second attempt can't slip past the check after the
  // first message is closed.
  for (let time = 0; time < 2; time++) {
    await app.goBack()
    await app.see('每一个价格需大于或等于上一个价格')
    await app.tap('确定')
  }
  const { tiers } = app.city.goods(105)
  tiers[1].price = 31
  // Copied after the colleague's change, so the saved tiers must contain 31 and not the typed 5.
  const before = structuredClone(tiers)
  await app.leaveAndReturn()
  for (const name of ['关闭', '提交']) await app.tap(name)
  await app.see('保存成功')
  expect(app.city.goods(105).tiers).toEqual(before)
})

test("a message says where to find new goods that aren't on sale yet", async () => {
  const app = await atStore(2, form)
  await app.tap('请输入商品名称')
  await app.type('请点击输入商品名称:', '手抄诗集')
  await app.tap('确定')
  for (const field of ['抢购价', '商品市场价', '商品库存']) await app.type(field, '30')
  // The server's default start time has changed by now. That must not count as a conflict.
  await app.pass(2000)
  await app.tap('提交')
  await app.pass(1500)
  await app.see('新商品在“已下架”里')
  await app.tap('已下架')
  await app.see('手抄诗集')
})

test('a group purchase needs at least two people and a time limit', async () => {
  // This server offers two types and lists them only when the request names none. The form
  // therefore starts with groupon, and one step in the picker leads to fightgroup.
  const app = await atStore(2, form, ({ replies }) =>
    replies.set('&p=Store&do=createGoods', ({ fields }) =>
      Response.json({ errno: 0, data: { goods: {}, type: fields.type ? '' : ['groupon', 'fightgroup'] } }),
    ),
  )
  await app.tap('团购')
  await app.swipe('团购', 0, -44)
  await app.tap('确认')
  await app.type('组团人数', '')
  await app.see('拼团人数最小为2')
  await app.tap('提交')
  await app.see('组团时间不能小于0')
  expect(app.sent(saving)).toEqual([])
})

test('a new dish keeps its name while the merchant adds the first menu category', async () => {
  const app = await atStore(1, 'pages/subPages2/management/addGoods/addGoods', (city) => {
    // Empties the list in place, so the form opens without a category to choose.
    menuSections(city).length = 0
  })
  await app.type('商品名称', '桂花汤圆')
  await app.tap('先添加分类')
  await app.see('暂无分类')
  await app.tap('添加分类')
  await app.type('分类名称', '甜汤')
  await app.see('在“编辑”里打开后顾客才看得到')
  await app.tap('确认')
  await app.see('操作成功')
  await app.goBack()
  await app.see('甜汤')
  expect(app.getFieldValue('商品名称')).toBe('桂花汤圆')
})

test('a dish with two sizes goes on sale only after its menu category is enabled', async () => {
  const app = await atStore(1, 'pages/subPages2/management/management')
  await app.tap('查看分类')
  await app.tap('添加分类')
  await app.type('分类名称', '夜宵')
  await app.tap('确认')
  await app.see('操作成功')
  await app.goBack()
  await app.tap('添加商品')
  for (const [field, text] of Object.entries({ 商品名称: '桂花汤圆', 价格: '9', 市场价: '12', 包装费: '0' }))
    await app.type(field, text)
  await app.tap('面')
  await app.swipe('面', 0, -44 * 3)
  await app.tap('确认')
  await app.tap('规格')
  for (const [name, stock] of [
    ['小碗', '1'],
    ['大碗', '3'],
  ]) {
    await app.tap('添加规格')
    // Confirming an empty size must show the message and leave the dialog open for the values
    // typed next.
    await app.tap('确 定')
    await app.see('请填写完整规格数据')
    await app.type('规格名称', name)
    await app.type('请输入销售价格', '9')
    await app.type('请输入规格市场价', '12')
    await app.type('单日库存', stock)
    await app.type('全部库存', '20')
    await app.tap('确 定')
  }
  await app.tap('关闭')
  app.loseResponse('saveDeliveryGoods')
  for (const name of ['确认添加', '确定', '确认添加', '再次提交']) await app.tap(name)
  // Anything in again would be a second copy made by the repeated request.
  const [dish, ...again] = app.city.allGoods.filter(({ name }) => name === '桂花汤圆')
  expect(again).toEqual([])
  expect(dish).toMatchObject({ section: '夜宵', shelf: 'on', variants: { 1: { perDay: 1 }, 2: { perDay: 3 } } })
  // The dish itself is on sale, but its new category isn't enabled yet, which keeps it away from
  // customers.
  expect(app.city.goodsOnSale).not.toContain(dish)

  await app.visit('pages/subPages2/management/foodclassify/foodclassify')
  await app.tap('编辑', '夜宵')
  await app.tap('分类开关')
  // Meanwhile a colleague changes the category's position.
  const section = menuSections(app.city).find(({ name }) => name === '夜宵')!
  section.sort = 7
  await app.tap('确认')
  await app.see('有变动，请核对后再提交')
  for (const name of ['确定', '确认']) await app.tap(name)
  await app.see('操作成功')
  // Confirming again after the conflict keeps both changes: the colleague's position 7 and the
  // merchant's switch.
  expect(section).toMatchObject({ sort: 7, on: true })
  await app.visit('pages/subPages2/businessCenter/foodList/foodList?id=1&storeid=1')
  await app.tap('选规格', '桂花汤圆')
  await app.tap('加入购物车')
  // The cart already holds one portion and the daily stock of this size is 1, so a second portion
  // is refused.
  await app.tap('增加')
  await app.see('今天只剩 1 份了')
})

test('a conflict message names the size, and its remaining stock or its deletion', async () => {
  const dish = createCity().goods(1201)
  const [{ title }] = dish.specs[0].options
  const app = await atStore(dish.store, 'pages/subPages2/management/addGoods/addGoods?id=1201')
  for (const name of ['规格', title]) await app.tap(name)
  await app.type('全部库存', '300')
  for (const name of ['确 定', '关闭']) await app.tap(name)
  const goods = app.city.goods(1201)
  // The sale changes the stock that the merchant has just overwritten with 300. With both sides
  // changed, the message must show the current stock beside the typed one.
  sellOne(app.city, 1201)
  await app.tap('确认修改')
  await app.see(`${title}：${getOptionStock(goods, [goods.specs[0].options[0].id])}（您填写的是300）`)
  await app.tap('确定')
  goods.specs[0].options.shift()
  await app.tap('确认修改')
  await app.see(`${title}：已被删除`)
  // A deleted size can't take the typed values, so the message must not promise that they will
  // apply.
  expect(app.text()).not.toContain('以您填写的为准')
})

test("editing a size keeps a colleague's new price, and reports a conflict if both changed it", async () => {
  const dish = createCity().goods(1201)
  const app = await atStore(dish.store, 'pages/subPages2/management/addGoods/addGoods?id=1201')
  const [size] = app.city.goods(1201).specs[0].options
  for (const name of ['规格', size.title]) await app.tap(name)
  await app.type('规格名称', '中碗')
  // The size's price is a base of 16 plus this extra: 4 gives 20.00, and 6 further down gives
  // 22.00. So far the merchant has edited just the name, so the new price may appear in the form.
  size.extra = 4
  await app.leaveAndReturn()
  expect(app.getFieldValue('请输入销售价格')).toBe('20.00')
  await app.type('请输入销售价格', '21')
  size.extra = 6
  await app.leaveAndReturn()
  await app.tap('确 定')
  await app.see('22.00（您填写的是21）')
  // After the conflict message is closed, confirming once more makes the merchant's 21 win over
  // the colleague's 22.
  for (const name of ['确定', '确 定', '关闭', '确认修改']) await app.tap(name)
  await app.see('修改成功')
  const { specs, variants } = app.city.goods(1201)
  expect([specs[0].options[0].title, variants[size.id].price]).toEqual(['中碗', 21])
})

test("an open description editor loads a colleague's changes when the user returns to the app", async () => {
  const app = await atStore(createCity().goods(203).store, `${form}?type=groupon&id=203`)
  await app.tap('商品详情富文本')
  app.city.goods(203).detail = '<p>周三休息</p>'
  await app.leaveAndReturn()
  await app.see('周三休息')
})

test("a new size of a dish isn't added twice when it is renamed after a lost response", async () => {
  const dish = createCity().goods(1201)
  const app = await atStore(dish.store, 'pages/subPages2/management/addGoods/addGoods?id=1201')
  for (const name of ['规格', '添加规格']) await app.tap(name)
  const size = { 规格名称: '特大', 请输入销售价格: '9', 请输入规格市场价: '12', 单日库存: '2', 全部库存: '20' }
  for (const [field, text] of Object.entries(size)) await app.type(field, text)
  app.loseResponse('saveDeliveryGoods')
  for (const name of ['确 定', '关闭', '确认修改', '确定', '规格', '特大']) await app.tap(name)
  // The server already stored the size as 特大. The rename must reach that same size instead of
  // adding another one beside it.
  await app.type('规格名称', '特大碗')
  await app.leaveAndReturn()
  for (const name of ['确 定', '关闭', '确认修改']) await app.tap(name)
  await app.see('修改成功')
  const names = (goods: typeof dish) => goods.specs[0].options.map(({ title }) => title)
  // The untouched city supplies the original sizes, so exactly one new name may follow them, and
  // the first name 特大 must be gone.
  expect(names(app.city.goods(1201))).toEqual([...names(dish), '特大碗'])
})

test("a new option of goods isn't added twice when it is renamed after a lost response", async () => {
  const before = createCity().goods(108)
  const app = await atStore(before.store, `${form}?type=rush&id=108`)
  for (const name of ['多规格', '+ 添加子规格']) await app.tap(name)
  await app.type('请输入规格名称', '包厢')
  for (const name of ['确定', '价格，库存']) await app.tap(name)
  for (const field of ['价格', '库存']) await app.type(field, '90')
  await app.tap('确定')
  app.loseResponse('saveGoods')
  for (const name of ['提交', '确定', '多规格']) await app.tap(name)
  // The option was saved under its first name before the response was lost, so this rename has to
  // be matched with the stored option.
  await app.type('请输入规格名称', '二楼包厢')
  for (const name of ['确定', '价格，库存']) await app.tap(name)
  for (const field of ['价格', '库存']) await app.type(field, '90')
  for (const name of ['确定', '提交']) await app.tap(name)
  await app.see('保存成功')
  const names = ({ specs }: typeof before) => specs[0].options.map(({ title }) => title)
  expect(names(app.city.goods(108))).toEqual([...names(before), '二楼包厢'])
})
