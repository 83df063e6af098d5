/*
 * Plays through publishing, editing, paying for and removing house listings in the running app,
 * against a demo city whose data the tests can read and change directly. A test opens a page by
 * its path, acts on visible labels, and then compares the requests sent with the listing that the
 * city holds. Failures are staged through `app.city.replies`, so a test that needs the normal
 * answers again must clear it first. Listings from `getListing` are the city's live objects:
 * writing to one plays the part of another user, and reading it later shows what a save has done.
 */
import { expect, test } from 'vitest'
import { getListing, listings } from '../../../../demo/houses/data.ts'
import { openApp } from '../../../../test/app'
import { listingForms, newListing, toListingRequest } from './listing'

const houses = 'pages/subPages2/houseproperty'
const day = 24 * 60 * 60_000
type App = Awaited<ReturnType<typeof openApp>>

/**
 * Expects an empty listing form on screen and fills in all that the tests share. Pictures and the
 * phone number are left to the caller, and nothing is submitted here.
 */
async function fillIn(app: App) {
  await app.tap('请选择小区')
  await app.type('请输入关键词', '拾光')
  // The first search fails as a lost connection would, with a rejected TypeError. The second tap
  // on the same button proves that the search page can still be used afterwards.
  app.city.replies.set('&p=house&do=apartmentList', () => Promise.reject(new TypeError('no answer')))
  await app.tap('搜索')
  // Clears every staged reply, including those that a caller may have set before `fillIn`.
  app.city.replies.clear()
  await app.tap('搜索')
  await app.tap('选择', '拾光苑')
  await app.type('请填写详细地址', '望湖路2号 3 单元')
  await app.type('请输入房源标题', '朝南小屋，窗下有树')
  await app.type('房屋户型室', '1')
  await app.type('付款方式押', '1')
  await app.type('付款方式付', '3')
  await app.type('期望租金', '1500元')
  // The unit is typed on purpose: the first test expects the saved size to be '18.125', without
  // '平米' and with all its decimals.
  await app.type('请填写建筑面积', '18.125平米')
  await app.type('请输入所在楼层', '-1')
}
/**
 * Finds listings by the title from `fillIn`. It returns an array, so comparing it with a
 * one-element array also proves that repeated submits left no duplicate.
 */
const mine = ({ city }: App) => listings(city).filter(({ form }) => form.title === '朝南小屋，窗下有树')

test('a rental listing can be edited before its payment, paid the next day and taken down', async () => {
  const app = await openApp(`${houses}/releaserental/releaserental?reltype=1`)
  await app.tap('发布信息(5)元')
  await app.see('请填写小区的名称')
  await fillIn(app)
  await app.tap('发布信息(5)元')
  await app.see('请上传封面图')
  // Spreading the string gives seven file names, '1' to '7', one more than the six pictures
  // allowed.
  await app.choose('上传图片', ...'1234567')
  await app.see('最多只能上传6张')
  // The gallery is full, so this picture becomes the cover.
  await app.choose('上传图片', 'cover.png')
  // Eleven digits, but not an accepted number. The submit that follows must therefore send
  // nothing.
  await app.type('请填写联系方式', '12345678901')
  await app.see('手机号格式不对请重新输入')
  await app.tap('发布信息(5)元')
  expect(app.sent('&p=house&do=releaseRenting')).toEqual([])
  await app.type('请填写联系方式', '13800001001')
  // The form can't know whether a lost request was saved, so the next submit has to warn the
  // member before it repeats the request.
  app.city.replies.set('&p=house&do=releaseRenting', () => Promise.reject(new TypeError('no answer')))
  await app.tap('发布信息(5)元')
  await app.tap('确定')
  await app.type('期望租金', '1400')
  await app.tap('发布信息(5)元')
  await app.see('可到房产管理核对')
  app.city.replies.clear()
  await app.tap('再次提交')
  await app.see('确认支付')

  // Going back from the payment returns to the filled form. Submitting again must update the
  // unpaid listing instead of adding a second one, so exactly one with the rent 1350 is expected.
  await app.goBack()
  await app.type('期望租金', '1350')
  await app.tap('发布信息(5)元')
  await app.see('确认支付')
  expect(mine(app)).toMatchObject([
    {
      state: 'unpaid',
      form: {
        rent: '1350',
        architecture_size: '18.125',
        current_floor: '-1',
        type: '1',
        elevator: '2',
        orientation: '0',
        lat: expect.stringMatching(/^30/),
        current_city: '331300',
      },
    },
  ])
  // Four taps submit or confirm (the lost one, the one that brings up the warning, '再次提交' and the
  // one after going back), but only three requests may go out.
  expect(app.sent('&p=house&do=releaseRenting')).toHaveLength(3)
  // The field must be absent altogether: `toHaveProperty` would also find an empty one.
  expect(app.sent('&p=house&do=releaseRenting')[0]).not.toHaveProperty('room_number')

  // A day passes, so the fee is paid later from the order list and not in the payment that the
  // form opened.
  await app.pass(day)
  await app.visit(`${houses}/roomtypeorder/roomtypeorder`)
  await app.tap('去支付', '朝南小屋')
  for (const name of ['微信支付', '确认支付', '支付']) await app.tap(name)
  await app.pass(60_000)
  const [{ id }] = mine(app)
  // Compares the plugin as well as the id, because `about` alone doesn't say which feature an
  // order belongs to. One order of 5 is expected, although the payment was opened more than once.
  expect(app.city.orders.filter(({ about, plugin }) => plugin === 'house' && about === id)).toMatchObject([
    { state: 'done', price: 5 },
  ])

  await app.visit(`${houses}/rentahouse/rentahouse`)
  await app.see('朝南小屋，窗下有树')
  await app.visit(`${houses}/secondeman/secondeman?newtype=0&typecu=3`)
  await app.tap('更多操作', '朝南小屋')
  await app.tap('下架')
  await app.see('未上架')
  await app.visit(`${houses}/rentahouse/rentahouse`)
  expect(app.text()).not.toContain('朝南小屋')
})

test('going back after the payment for a listing skips its form', async () => {
  const app = await openApp(`${houses}/houseproperty`)
  await app.tap('发布')
  // Starts from the houses' front page, so that going back once after the payment has to pass over
  // the form and land there.
  await app.tap('发布租房')
  await fillIn(app)
  // Six pictures fill the gallery exactly. Only then does the same upload label lead to the cover,
  // so the order of these two lines matters.
  await app.choose('上传图片', '1', '2', '3', '4', '5', '6')
  await app.choose('上传图片', 'cover.png')
  await app.tap('发布信息(5)元')
  for (const name of ['微信支付', '确认支付', '支付']) await app.tap(name)
  await app.see('支付成功')
  await app.goBack()
  await app.see('查看全部新房源')
  expect(app.text()).not.toContain('期望租金')
})

test('moving an unpaid listing updates its region, or clears it for a place without a region', async () => {
  const app = await openApp(`${houses}/releaserental/releaserental?reltype=1`, () => {}, {
    position: { lat: 30.2741, lng: 120.1551 },
  })
  const tap = async (...names: string[]) => {
    for (const name of names) await app.tap(name)
  }
  await fillIn(app)
  await app.choose('上传图片', '1', '2', '3', '4', '5', '6')
  await app.choose('上传图片', 'cover.png')
  await tap('定位', '梧桐超市', '确定')
  // Keeps the exact action of the region lookup, so that the same lookup can be answered
  // differently further down.
  const { action } = app.requests.find((one) => one.action.startsWith('&p=member&do=lng2areaid'))!
  await tap('定位', '明月小厨', '确定', '发布信息(5)元')
  await app.see('确认支付')
  expect(mine(app)).toMatchObject([{ form: { current_province: '330000', current_city: '331300' } }])
  await app.goBack()
  // Now the lookup succeeds but names no region. The form has to empty all three region fields, or
  // the listing would keep the region of the previous place.
  app.city.replies.set(action, () => Response.json({ errno: 0, data: {} }))
  await tap('定位', '梧桐超市', '确定', '发布信息(5)元')
  await app.see('确认支付')
  expect(mine(app)).toMatchObject([{ form: { current_province: '', current_city: '', current_area: '' } }])
})

// Each row holds the form's page, a saved listing, its type and the label of the phone field,
// which differs for new houses.
test.each([
  ['newhouserele/newhouserele', 20101, 1, '联系电话'],
  ['secondaryrelease/secondaryrelease', 20204, 2, '联系方式'],
  ['releaserental/releaserental', 20308, 3, '联系方式'],
])(
  'saving a listing in %s without changes keeps its data, even if its labels fail to load',
  async (form, id, type, phone) => {
    const app = await openApp(`${houses}/secondeman/secondeman`, (city) => {
      const home = getListing(city, id)
      Object.assign(home, { member: 1001, store: 0 })
      // The saved region differs from the regions of the home's position and of its community.
      Object.assign(home.form, {
        apartment_id: '20013',
        apartment_name: '一苇苑',
        current_area: '331304',
        mobile: '0571-020',
      })
    })
    // The first round saves under normal conditions. The second loses the labels and also empties
    // the position, so the form may neither drop codes it can't name nor fill in a position by
    // itself.
    for (const lost of ['', 'lost']) {
      if (lost) {
        app.city.replies.set('&p=house&do=labelList', () => Promise.reject(new TypeError('no answer')))
        Object.assign(getListing(app.city, id).form, { lat: '', lng: '' })
      }
      // Needs a copy: the save changes the live listing, which would otherwise be compared with
      // itself.
      const before = structuredClone(getListing(app.city, id))
      await app.visit(`${houses}/${form}?id=${id}&type=${type}`)
      await app.see('一苇苑')
      await app.type(phone, '0571-020')
      await app.tap('确认修改')
      await app.see('发布成功')
      expect(getListing(app.city, id)).toMatchObject(before)
    }
  },
)

test('saving a listing keeps the price that a colleague has changed meanwhile', async () => {
  const app = await openApp(`${houses}/secondaryrelease/secondaryrelease?id=20201&type=2`)
  const { form } = getListing(app.city, 20201)
  await app.type('请输入房源标题', '半山花园三房，新刷了墙')
  // Changes the price after the form has loaded it. The save must not send the old price back over
  // '358', though it does have to store the new title.
  form.price = '358'
  await app.tap('确认修改')
  await app.see('发布成功')
  expect(form).toMatchObject({ title: '半山花园三房，新刷了墙', price: '358' })
})

test('moving a listing to a city without districts clears its district', () => {
  // The region path has only two ids, province and city, so the request must carry an empty
  // district to overwrite a saved one.
  const sent = toListingRequest(listingForms[3], newListing(listingForms[3]), ['330000', '331400'], {})
  expect(sent).toMatchObject({ current_city: '331400', current_area: '' })
})

test("saving a project keeps a colleague's changes to its floor plans and pictures", async () => {
  const app = await openApp(`${houses}/newhouserele/newhouserele?id=20101&type=1`, (city) => {
    Object.assign(getListing(city, 20101), { member: 1001, store: 0 })
    getListing(city, 20101).form.example_images = '/pictures/one.png'
  })
  const { form } = getListing(app.city, 20101)
  // Parses anew on each call, because `house_model` is a JSON string that gets replaced as a
  // whole.
  const flats = () => JSON.parse(form.house_model)
  await app.type('户型室', '6')
  await app.choose(['上传图片', '规划图'], 'mine.png')
  const changed = flats()
  // The colleague edits the last floor plan, the same one whose room count the member has just
  // changed. Both changes must survive, so merging whole plans would not be enough.
  changed.at(-1).average_price = '12345'
  form.house_model = JSON.stringify(changed)
  form.example_images = '/pictures/one.png,/pictures/theirs.png'
  // The save reads the listing again before sending. If that fails, it must stop without a release
  // request and keep the typed '6' for another try.
  app.city.replies.set('&p=house&do=houseInfo', () => Promise.reject(new TypeError('no answer')))
  await app.tap('确认修改')
  await app.see('网络请求出错，请重试')
  app.city.replies.clear()
  expect(app.getFieldValue('户型室')).toBe('6')
  expect(app.sent('&p=house&do=releaseNewHouse')).toEqual([])
  await app.tap('确认修改')
  await app.see('发布成功')
  expect(flats().at(-1)).toMatchObject({ room: '6', average_price: '12345' })
  // One picture from the start, one from the colleague and one from this form make three.
  expect(form.example_images.split(',')).toHaveLength(3)
})

test('confirming the preselected building type sends it with the listing', async () => {
  const app = await openApp(`${houses}/newhouserele/newhouserele?id=20101&type=1`, (city) => {
    const home = getListing(city, 20101)
    Object.assign(home, { member: 1001, store: 0 })
    // With no saved type, the picker only suggests the single option. Confirming it without a
    // change must still store its id, sent as '7'.
    home.form.house_type = ''
    const data = { construction: [{ id: 7, title: '洋房' }] }
    city.replies.set('&p=house&do=labelList', () => Response.json({ errno: 0, data }))
  })
  for (const name of ['洋房', '确认', '确认修改']) await app.tap(name)
  expect(app.sent('&p=house&do=releaseNewHouse')).toMatchObject([{ house_type: '7' }])
})

test('a listing no longer shows as unpaid after its payment, and can be deleted', async () => {
  const app = await openApp(`${houses}/secondeman/secondeman?newtype=0`)
  const flat = '书店楼上的小单间，朝南'
  await app.tap('更多操作', flat)
  await app.tap('去付款')
  for (const name of ['微信支付', '确认支付', '支付']) await app.tap(name)
  await app.see('支付成功')
  await app.goBack()
  await app.see(flat)
  expect(app.text()).not.toContain('未支付')
  await app.tap('更多操作', flat)
  await app.tap('删除')
  await app.tap('租房')
  await app.tap('更多操作', '书店楼上，楼下就是咖啡')
  await app.tap('下架')
  // Each action must send the type of the tab it was used on: the first listing is deleted with
  // type 2, and the rental is taken down with type 3 and status 0.
  expect(app.sent('&p=house&do=del')).toMatchObject([{ id: '20225', type: '2' }])
  expect(app.sent('&p=house&do=setStatus')).toMatchObject([{ id: '20308', type: '3', status: '0' }])
})
