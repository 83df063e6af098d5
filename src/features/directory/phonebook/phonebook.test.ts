/*
 * Plays whole visits to the phone book pages in a test app and calls a few of its helper functions
 * directly. Each visit taps and types by visible text, then compares three things: the page text,
 * the requests that were sent, and the records in the simulated city, which stands in for the
 * server. Tests change that city behind an open page, or make answers fail, to see how the page
 * recovers. The steps of a test build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { getFavouriteIds } from '../../../../demo/city/favourites.ts'
import { merchants } from '../../../../demo/directory/merchants.ts'
import { openApp } from '../../../../test/app'
import { type Entry, isComplete, newEntry } from './entry'
import { visibleNumbers } from './merchant'
import { toCategoryTree } from './phoneBook'

const book = 'pages/subPages2/phoneBook'
const position = { lat: 30.2741, lng: 120.1551 }

test("a customer pays only once to see and call a merchant's phone number", async () => {
  const app = await openApp(`${book}/phoneClass/phoneClass`, () => {}, { position })
  await app.tap('开锁 2')
  // `at(-1)` takes the latest request, because the list has been loaded before with other filters.
  expect(app.sent('&p=yellowpage&do=homeList').at(-1)).toMatchObject({ cate_one: '1', cate_two: '11', page: '1' })
  // Choosing a district must drop the category filter, so the next request carries two empty
  // category fields.
  for (const name of ['青澜市', '湖滨区']) await app.tap(name)
  expect(app.sent('&p=yellowpage&do=homeList').at(-1)).toMatchObject({ cate_one: '', cate_two: '' })
  await app.tap('老周开锁配钥匙')
  await app.see('138****0110')
  await app.tap('查看电话')
  await app.see('是否支付1.00元查看商家电话?')
  await app.tap('确定')
  await app.tap('确认支付')
  await app.tap('支付')
  // Opens the listing by its id instead of going back, so the paid state has to come from the
  // server. The button now calls at once, and the link holds the full number instead of
  // 138****0110.
  await app.visit(`${book}/logistics/logistics?id=15001`)
  await app.tap('打电话')
  expect(app.outside).toEqual(['tel:13857100110'])
  await app.tap('收藏')
  await app.see('已收藏')

  await app.pass(10_000)
  await app.visit(`${book}/yellowGoods/yellowGoods`)
  await app.tap('老周开锁配钥匙')
  await app.tap('打电话')
  expect(app.outside).toHaveLength(2)
  // Two calls were made, from two different pages, but there may be only one order for them.
  expect(app.city.orders.filter(({ plugin }) => plugin === 'yellowpage')).toHaveLength(1)

  // Changes the city's record directly. The page isn't told, so the listing can disappear only if
  // going back loads the list again.
  merchants(app.city).find(({ id }) => id === 15001)!.closed = true
  await app.goBack()
  expect(app.text()).not.toContain('老周开锁配钥匙')
})

test('a merchant can publish, close, reopen and renew a listing in the phone book', async () => {
  const app = await openApp(book.concat('/enterForm/enterForm'), () => {}, { position })
  await app.tap('提 交')
  await app.see('请完善资料')
  await app.type('请输入店铺名称', '巷口改衣')
  await app.type('请输入商户简介', '改裤脚，换拉链')
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.tap('请选择行业分类')
  await app.tap('洗衣裁缝')
  await app.tap('确认')
  await app.choose('上传图片', '招牌.png')
  // The second argument tells apart buttons that share a text: here the one for the logo and the
  // one for the album.
  await app.tap('上传图片', '店铺LOGO(200X200)')
  await app.tap('上传图片', '店铺相册(750X750)')
  await app.tap('免费体验30天')
  await app.tap('半年68元')
  await app.tap('确认')
  await app.pass(3000)
  await app.tap('提 交')
  await app.see('请至少完善一项联系方式')
  await app.type('请输入联系电话', '13800001001')
  await app.pass(3000)
  await app.tap('提 交')
  await app.see('请先同意协议')
  await app.tap('阅读并同意')

  // The city handles this request, but the page never gets the answer. The listing therefore
  // exists already when the form is submitted again, and the page asks before it sends a second
  // time.
  app.loseResponse('&p=yellowpage&do=pageSettlement')
  await app.tap('提 交')
  await app.tap('确定')
  await app.tap('提 交')
  await app.tap('再次提交')
  await app.see('确认支付')
  // A function, because the records have to be read afresh after each step.
  const made = () => merchants(app.city).filter(({ name }) => name === '巷口改衣')
  // The expected array has one element, so a second listing created by the repeated submission
  // would fail here. The same holds for the order below.
  expect(made()).toMatchObject([{ state: 'unpaid', mobile: '13800001001', trade: 14 }])
  expect(app.city.orders.filter(({ about }) => about === made()[0].id)).toMatchObject([{ price: 68, state: 'unpaid' }])

  await app.visit(`${book}/myGoods/myGoods`)
  await app.tap('付款', '巷口改衣')
  await app.tap('确认支付')
  await app.tap('支付')
  await app.pass(61_000)
  await app.visit(`${book}/phoneBook`)
  await app.see('巷口改衣')

  const list = `${book}/myGoods/myGoods`
  await app.visit(list)
  await app.tap('管理', '巷口改衣')
  await app.tap('下架')
  await app.see('已关闭')
  await app.visit(`${book}/phoneBook`)
  await app.search('请输入关键字进行搜索', '改衣')
  await app.see('暂无数据，快去逛逛吧~')
  await app.visit(list)
  await app.tap('管理', '巷口改衣')
  await app.tap('上架')
  // Keeps the old end time as a plain number before the renewal changes the record. The difference
  // in milliseconds, divided by 86,400,000 per day, must then be 180 days.
  const { ends } = made()[0]
  await app.tap('管理', '巷口改衣')
  await app.tap('续费')
  await app.tap('确认')
  await app.tap('确认支付')
  await app.tap('支付')
  expect((made()[0].ends - ends) / 86_400_000).toBe(180)
})

test('a listing keeps its category until another district is selected', async () => {
  const app = await openApp(`${book}/enterForm/enterForm?sid=2`)
  // Opens the district picker and confirms it without a change. The category must survive this, or
  // the submission below would be incomplete.
  for (const name of ['浙江省 青澜市 湖滨区', '确认']) await app.tap(name)
  await app.type('请输入商户简介', '二楼看得见湖')
  await app.tap('阅读并同意')
  await app.pass(3000)
  // The count shows that saving updates the listing of store 2 and doesn't add another one.
  const before = merchants(app.city).length
  await app.tap('提 交')
  await app.see('保存成功')
  expect(merchants(app.city)).toHaveLength(before)
  expect(merchants(app.city).find(({ store }) => store === 2)).toMatchObject({ about: '二楼看得见湖' })

  // Without an id the form starts empty. The newly selected district has no categories, which the
  // page has to say.
  await app.visit(`${book}/enterForm/enterForm`)
  await app.tap('浙江省 青澜市 湖滨区')
  await app.tap('盐渡县')
  await app.tap('确认')
  await app.see('当前地区暂无行业分类')
})

test('the category tree accepts objects, lists and empty values from the server', () => {
  const [home, lock] = [
    { id: 1, name: '生活' },
    { id: 11, name: '开锁' },
  ]
  const tree = [{ ...home, children: [lock] }]
  // Lists may arrive as objects with ids as keys. The key 1 in `childrens` links the child 11 to
  // its parent. A parent without an entry gets an empty list, and an empty text gives an empty
  // tree.
  expect(toCategoryTree({ parents: { 1: home }, childrens: { 1: { 11: lock } } })).toEqual(tree)
  expect(toCategoryTree({ parents: [home], childrens: [] })).toEqual([{ ...home, children: [] }])
  expect(toCategoryTree('')).toEqual([])
})

test('a listing can be saved in a city without districts', async () => {
  // Gives the ids 331300 and 331400. The second city is selected later, so the request must
  // contain 331400, with 0 for the district because `dist` is empty.
  const area = ['青澜市', '松屿市'].map((name, at) => ({ id: 331300 + at * 100, name, dist: [] }))
  const app = await openApp(
    `${book}/enterForm/enterForm?id=15011`,
    (city) => {
      merchants(city).find(({ id }) => id === 15011)!.areaid = 331300
      // A function, so that each retry gets a new response; the body of a response can be read
      // only once.
      city.replies.set('&p=yellowpage&do=area2cate', () => new Response('', { status: 504 }))
    },
    { storage: { cityList: [{ id: 330000, name: '浙江省', area }] } },
  )
  await app.tap('浙江省 青澜市')
  await app.tap('松屿市')
  await app.tap('确认')
  await app.passAllRetries()
  await app.tap('确定')
  // From here on the city answers normally again, so the tap on the retry text can load the
  // categories.
  app.city.replies.clear()
  await app.tap('没有加载成功，点击重试')
  await app.tap('请选择行业分类')
  await app.tap('确认')
  await app.tap('阅读并同意')
  await app.tap('提 交')
  await app.see('保存成功')
  expect(app.sent('&p=yellowpage&do=pageSettlement')).toMatchObject([
    { areaid: '331400', distid: '0', two_class: '11' },
  ])
})

test("a second tap after a lost response doesn't undo a change to a favourite or listing", async () => {
  const app = await openApp(`${book}/yellowGoods/yellowGoods`)
  const kept = () => getFavouriteIds(app.city, app.city.members[0], 'listing')
  // Loses the answer to a change and also lets the following reload of the list fail. The page
  // then can't know that its change was carried out and still shows the old button.
  const loseAll = (action: string, list: string) => {
    app.loseResponse(action)
    app.city.replies.set(`&p=yellowpage&do=${list}`, () => new Response('', { status: 504 }))
  }
  loseAll('pageCollect', 'myCollectList')
  for (const name of ['取消收藏', '确定']) await app.tap(name)
  await app.passAllRetries()
  expect(kept()).toEqual([])
  app.city.replies.clear()
  // The favourite is already gone from the city. The repeated tap has to end in the same state and
  // must not add it again.
  for (const name of ['取消收藏', '确定']) await app.tap(name)
  await app.see('暂无数据')
  await app.visit(`${book}/phoneBook`)
  await app.tap('取消收藏', '老周开锁配钥匙')
  await app.tap('确定')
  await app.see('取消收藏成功')
  expect(kept()).toEqual([])

  await app.visit(`${book}/myGoods/myGoods`)
  await app.tap('管理', '林夏画室')
  // Holds back the answer until `change` is called. The list may fail only after the tap has got
  // through, because the page looks up the current state before it sends a change, as the next
  // test shows.
  const change = app.holdResponse('changeStatus')
  await app.tap('下架')
  loseAll('changeStatus', 'myPageList&page=1')
  change()
  await app.passAllRetries()
  app.city.replies.clear()
  await app.tap('下架')
  await app.see('上架')
  const closed = () => merchants(app.city).find(({ name }) => name === '林夏画室')!.closed
  expect(closed()).toBe(true)

  // This time only the answer is lost. The list can still be loaded, so the page shows the new
  // state without a second tap.
  app.loseResponse('changeStatus')
  await app.tap('上架')
  await app.see('下架')
  expect(closed()).toBeFalsy()
})

test("closing a listing doesn't undo a change that was made elsewhere", async () => {
  const app = await openApp(`${book}/myGoods/myGoods`)
  await app.tap('管理', '林夏画室')
  merchants(app.city).find(({ name }) => name === '林夏画室')!.closed = true
  await app.tap('下架')
  await app.see('上架')
  // The listing is already closed when the button is tapped, so the page must show this and send
  // no change at all.
  expect(app.sent('&p=yellowpage&do=changeStatus&id=15011')).toEqual([])
})

test('phone and WeChat numbers are partly hidden until the customer has paid', () => {
  const numbers = (mobile: string, wechat_number = '') =>
    Object.values(visibleNumbers({ id: 1, mobile, wechat_number }))
  // Nothing after the eleventh character is shown. The mobile number keeps its first three and
  // last four digits; the WeChat name has twelve characters and loses its final 5. The landline
  // number below keeps five digits in front and, in the same way, loses its final 0.
  expect(numbers('13857100110', 'qinglan_1005')).toEqual(['138****0110', 'qin****_100'])
  expect(numbers('057186620120')).toEqual(['05718****012', ''])
  expect(visibleNumbers({ id: 1, mobile: '13857100110', showtel: '1' }).mobile).toBe('13857100110')
})

test("a new listing needs a package, an existing listing doesn't", () => {
  // Fills every field of a new entry with 1, so each check below that expects false has just one
  // empty field as its cause. The cast is needed because the values don't have the types of
  // `Entry`.
  const written = Object.fromEntries(Object.keys(newEntry).map((name) => [name, 1])) as unknown as Entry
  const entry = { ...written, thumbs: ['/a.png'], meralid: '' }
  expect(isComplete(entry)).toBe(true)
  expect(isComplete({ ...entry, pageid: '' })).toBe(false)
  expect(isComplete({ ...entry, thumbs: [] })).toBe(false)
})
