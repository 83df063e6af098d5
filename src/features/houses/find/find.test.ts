/*
 * Drives the house lists, filters, map and start page through the app that `openApp` starts, and
 * checks both the text on screen and the requests that were sent. The callback given to `openApp`
 * prepares the demo city before the first page opens; later changes go through `app.city`.
 * Requests gather in the order of sending, so `at(-1)` is the latest one, while a match with a
 * whole list also proves how many were sent. The steps of a test build on each other and can't be
 * reordered.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../../demo/city/city.ts'
import { listings } from '../../../../demo/houses/data.ts'
import { openApp } from '../../../../test/app'

const houses = 'pages/subPages2/houseproperty'
const homes = '&p=house&do=oldHouseList'

test('going back from a home shows the filtered list unchanged', async () => {
  const app = await openApp(`${houses}/secondhandhouse/secondhandhouse`)
  // The city's name is on the page twice, first as the city and then as the head of the region
  // filter, so the last one opens the filter.
  await app.tapLast('青澜市')
  await app.tap('湖滨区')
  await app.tap('确认')
  await app.tap('价格')
  await app.type('最低价格(万元)', '300')
  await app.type('最高价格(万元)', '400')
  await app.tap('确认')
  await app.tap('更多')
  await app.tap('有')
  await app.tap('朝南')
  await app.tap('确认')
  // Typed prices are sent unchanged, because the unit for homes for sale is 1. 有 is the first lift
  // option and 朝南 has index 1 in `orientations`, so both give '1'. `order_type` comes from the
  // initial `sort` of `newFilter`.
  expect(app.sent(homes).at(-1)).toMatchObject({
    current_province: '330000',
    current_city: '331300',
    current_area: '331302',
    min_price: '300',
    max_price: '400',
    elevator: '1',
    orientation: '1',
    order_type: '1',
    page: '1',
  })
  // Must be taken after the last filter and before the home opens, since the text after going back
  // is compared with it.
  const before = app.text()

  await app.tap('学区三房，走路六分钟到二小')
  await app.see('376万')
  const url = `${houses}/secondhanddetails/secondhanddetails?house_id=20207&type=2`
  expect(app.sent('&p=house&do=share')).toMatchObject([{ house_id: '20207', type: '2', url }])
  // Set before the tap, so that the answer to this very request gets lost. The button must show
  // 已收藏 all the same.
  app.loseResponse('&p=house&do=collection')
  await app.tap('收藏')
  await app.see('已收藏')
  await app.pass(2000)
  await app.tap('免费致电')
  expect(app.outside).toEqual(['tel:0571-020-0021'])
  await app.tap('查看详情')
  await app.tap('二手房')
  await app.see('查看全部二手房')
  // The home is left twice: now for the page behind 查看详情, and later on the way back to the list.
  // Each time adds one `endConsult`, so the count goes from 1 to 2.
  expect(app.sent('&p=house&do=endConsult')).toHaveLength(1)
  await app.goBack()
  await app.goBack()
  expect(app.text()).toBe(before)
  expect(app.sent('&p=house&do=endConsult')).toHaveLength(2)
})

test('clearing a filter removes it from the request and keeps the other filters', async () => {
  const app = await openApp(`${houses}/anewhouse/anewhouse`)
  // A function, because the latest request has to be looked up anew after each step.
  const last = () => app.sent('&p=house&do=newHouseList').at(-1)!
  await app.tapLast('青澜市')
  await app.tap('老港区')
  await app.tap('确认')
  await app.see('码头壹号公馆')
  expect(app.text()).not.toContain('半山云邸')
  await app.tap('老港区')
  await app.tap('不限', '老港区')
  // Without a district, `region` has two ids and `regionFields` fills in '' for the third. The
  // city must stay.
  expect(last()).toMatchObject({ current_city: '331300', current_area: '' })
  await app.see('半山云邸')

  await app.tap('价格')
  await app.tap('40万以下')
  await app.tap('确认')
  // The first band runs from 0 to 40, times 10,000. The upper end is sent as '400000', but the
  // lower end 0 is sent as an empty text, not as '0'.
  expect(last()).toMatchObject({ min_price: '', max_price: '400000' })
  // The head of the panel now bears the name of the selected option, so this tap opens the panel
  // again.
  await app.tap('40万以下')
  await app.tap('不限条件')
  expect(last()).toMatchObject({ min_price: '', max_price: '' })
  // The panel has no selected option now, so confirming it sends no request.
  const questions = app.sent('&p=house&do=newHouseList').length
  await app.tap('不限')
  await app.tap('确认')
  expect(app.sent('&p=house&do=newHouseList')).toHaveLength(questions)

  await app.tap('房型')
  await app.tap('四室以上')
  await app.tap('确认')
  await app.tap('更多')
  await app.tap('50-70m²')
  await app.tap('无')
  await app.tap('确认')
  // 四室以上 is at index 4 and has the id 5. The size is sent as the lower end of its range, 50, and 无
  // is the second lift option.
  expect(last()).toMatchObject({ model_room: '5', architecture_size: '50', elevator: '2' })
  await app.tap('更多')
  await app.tap('清空条件')
  // 清空条件 clears just the groups of its own panel, so the number of rooms stays. The cleared fields
  // are still sent, as empty texts.
  expect(last()).toMatchObject({ model_room: '5', architecture_size: '', elevator: '' })
})

test("a map marker opens its home, and a position in another city doesn't move the map", async () => {
  const anotherCity = { lat: 31.2304, lng: 121.4737 }
  const app = await openApp(
    `${houses}/mapsearchroom/mapsearchroom`,
    (city) => {
      for (const home of listings(city)) if (home.id !== 20305) home.state = 'off'
      // Has to follow the loop, which switches this listing off. It is on the market but has no
      // latitude, so the map must also cope with a home that it can't place.
      listings(city)[0].state = 'on'
      listings(city)[0].form.lat = ''
    },
    { position: anotherCity },
  )
  await app.tap('6800元/月')
  await app.see('湖景三房，整租一年起')
  expect(app.sent('&p=house&do=houseInfo')).toMatchObject([{ house_id: '20305', type: '3' }])
  await app.goBack()
  await app.swipe('地图', 60, 60)
  await app.pass(1000)
  // Each field is a pair joined by a comma, the lower end first. The area must still enclose
  // 30.27, 120.15 after the swipe, although the reported position is about one degree further
  // north and east.
  const { latitude, longitude } = app.sent('&p=house&do=map').at(-1)!
  const [[south, north], [west, east]] = [latitude, longitude].map((pair) => pair.split(',').map(Number))
  expect([south < 30.27 && north > 30.27, west < 120.15 && east > 120.15]).toEqual([true, true])
})

test('homes with overlapping map markers share a marker that lists them', async () => {
  const app = await openApp(`${houses}/mapsearchroom/mapsearchroom`, (city) => {
    for (const home of listings(city)) if (home.id !== 20305) home.state = 'off'
    const here = listings(city).find(({ id }) => id === 20305)!
    // Far enough for a marker of its own at the first zoom level, near enough to merge after
    // zooming out. The copy with the rent 998 has the same position as the original and shares its
    // marker from the start.
    const lng = String(Number(here.form.lng) + 0.003)
    listings(city).push({ ...here, id: 20398, form: { ...here.form, rent: '998' } })
    listings(city).push({ ...here, id: 20399, form: { ...here.form, rent: '999', lng } })
  })
  const map = app.frame.contentDocument!.querySelector('.leaflet-container')!
  await app.see('6800元/月 +1')
  await app.see('999元/月')
  // A positive `deltaY` zooms out, which turns "+1" and a separate marker into "+2".
  map.dispatchEvent(new WheelEvent('wheel', { deltaY: 100, bubbles: true, cancelable: true }))
  await app.pass(1000)
  await app.tap('6800元/月 +2')
  await app.see('999元/月')
  await app.tap('租房', '998元/月')
  expect(app.sent('&p=house&do=houseInfo')).toMatchObject([{ house_id: '20398' }])
})

test('going back to a list of homes updates the rents and removes homes taken down', async () => {
  const app = await openApp(`${houses}/rentahouse/rentahouse`)
  await app.tap('湖景三房，整租一年起')
  // These are the city's own records, changed while the details are open. The list has already
  // loaded the old values, so it can only show the new ones by asking again.
  const [one, other] = listings(app.city).filter(({ kind, state }) => kind === 3 && state === 'on')
  one.form.rent = '1234'
  other.state = 'off'
  await app.goBack()
  await app.see('1234')
  expect(app.text()).not.toContain(other.form.title)
})

test('a members-only home offers the membership card, and opens for a member who has it', async () => {
  const storage = { myuse: { storeStatus: '1' } }
  const withoutCard = ({ members }: City) => {
    members[0].card = undefined
  }
  const app = await openApp(`${houses}/secondhandhouse/secondhandhouse`, withoutCard, { storage })
  await app.see('发布二手房')
  await app.tap('排序')
  await app.tap('总价从高到低')
  await app.tap('南枝里小楼，樟树就在窗前')
  await app.see('房源详细信息仅会员可查看,请开通会员')
  await app.tap('开通')
  expect(app.text()).not.toContain('房源描述')
  await app.goBack()
  // The card is added after the list has loaded, so the second tap on the same row must go by the
  // current membership.
  app.city.members[0].card = { ends: app.city.now() + 1e9 }
  await app.tap('南枝里小楼，樟树就在窗前')
  await app.see('房源描述')
})

test("HTML in a listing's fields never runs scripts, and missing fields don't break its page", async () => {
  // The app runs in a frame, so a script in it would set `hit` on the window of the test, which
  // the last line checks.
  const evil = '<img src=x onerror="parent.hit=1"><script>parent.hit=1</script>'
  const app = await openApp(`${houses}/rentahouse/rentahouse`, (city) => {
    const [written, bare] = listings(city).filter(({ kind }) => kind === 3)
    const { form } = written
    for (const field of ['title', 'address', 'name', 'room', 'rent', 'mobile', 'facilities_ids']) form[field] = evil
    // The description of a home to let arrives as escaped HTML, unlike the other fields, so the
    // tags are escaped here too.
    form.describe = `${evil}<a href="javascript:parent.hit=1">朝南</a>`.replaceAll('<', '&lt;').replaceAll('>', '&gt;')
    const { apartment_id, current_area } = bare.form
    bare.form = { title: '只有名字', apartment_id, current_area }
  })
  // The title can be found by its full text only if the tags are shown as plain characters.
  await app.tap(evil)
  await app.tap('朝南', '房源描述')
  await app.goBack()
  await app.tap('只有名字')
  await app.see('房源配套')
  expect(app.text()).not.toMatch(/undefined|null|NaN/)
  expect(window).not.toHaveProperty('hit')
})

test('the first tab of homes loads even if the response for the page itself is slow', async () => {
  let arrive = () => {}
  const tabs = {
    a: { name: '租', request_link: 'p=house&do=rentingList' },
    b: { name: '买', request_link: 'p=house&do=oldHouseList', orders: 4 },
  }
  // Holds the page's response until `arrive` is called. Before the request comes in, `arrive` does
  // nothing, so it must be called after the wait.
  const app = await openApp(`${houses}/houseproperty`, ({ replies }) =>
    replies.set('&do=HomePage', async () => {
      await new Promise<void>((done) => {
        arrive = done
      })
      return Response.json({ errno: 0, data: { page: { title: '安家' }, item: { t: { id: 'options2', data: tabs } } } })
    }),
  )
  await app.pass(3000)
  arrive()
  await app.see('查看全部新房源')
  expect(app.sent('&p=house&do=newHouseList')).toMatchObject([{ is_total: '1', sort: '', gneder: '1' }])
  await app.tap('租')
  expect(app.sent('&p=house&do=rentingList')).toHaveLength(1)
  await app.tap('买')
  await app.see('880万')
  // The tab's `orders` of 4 is sent as `sort`. The list before it was sent with an empty `sort`.
  expect(app.sent('&p=house&do=oldHouseList')).toMatchObject([{ is_total: '1', sort: '4', gneder: '0' }])
  await app.tap('查看全部二手房源')
  await app.goBack()
  await app.tap('发布')
  await app.tap('发布租房')
  expect(await app.address()).toBe(`${houses}/releaserental/releaserental?reltype=1`)
})

test("the region filter shows the city's name even if the city loads after the page", async () => {
  let answer = () => {}
  const late = ({ agents, replies }: City) => {
    const found = new Promise<Response>((done) => {
      answer = () => done(Response.json({ errno: 0, data: agents[0] }))
    })
    replies.set('&do=GetAid', () => found)
  }
  const app = await openApp(`${houses}/anewhouse/anewhouse`, late, { storage: { agencyData: { aid: '1' } } })
  // The flag `m` makes `^` and `$` match at each line, so only lines that consist of one of these
  // words count, in page order.
  const heads = () => app.text().match(/^(城市|区域|青澜市)$/gm)
  expect(heads()).toEqual(['城市', '区域'])
  answer()
  await app.settle()
  expect(heads()).toEqual(['青澜市', '青澜市'])
})
