/*
 * Runs the sample page of the filter bar in the whole app, drives it with taps and reads the JSON
 * that the page prints. `openBar` prepares the server's replies before the app starts, waits until
 * the page has settled and returns the app, from which `filter`, `said` and `isOpen` read the
 * result. Several tests hold or delay a reply to set the order in which answers arrive, because a
 * choice can be overtaken by a later one.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

type App = Awaited<ReturnType<typeof openApp>>
type Replies = Parameters<NonNullable<Parameters<typeof openApp>[1]>>[0]['replies']

/**
 * The ids are numbers here, while the agent's `areaid` is text. 小岛 has no districts, so the city
 * is the deepest choice there.
 */
const cityList = [
  {
    id: 33,
    name: '澜江省',
    area: [
      { id: 3313, name: '青澜市', dist: [{ id: 331302, name: '湖滨区' }] },
      { id: 3314, name: '小岛', dist: [] },
    ],
  },
]
const agencyData = { aid: '1', areaid: '331302', areaname: '湖滨区' }
const districts = [
  { id: '331302', name: '湖滨区', select: 1 },
  { id: '331303', name: '老城区' },
  { id: '331304', name: '港湾区' },
  { id: '331305', name: '青山区' },
]

const tab = (title: string, subscript: string, status: unknown = 1) => ({ title, subscript, status })
const orders = [
  { title: '离我最近', val: 1 },
  { title: '人气最高', val: 2 },
]
const classes = [
  { cate_one: 1, name: '美食', list: [{ cate_two: 11, name: '面馆' }] },
  { cate_one: 2, name: '酒店' },
]
/**
 * `area` holds the path of a further request instead of entries: `do=districts` is sent as
 * `&do=districts`, which `openBar` answers.
 */
const usual = {
  top: [tab('全城', 'area'), tab('分类', 'class'), tab('排序', 'orders')],
  area: 'do=districts',
  class: classes,
  orders,
}
/**
 * The bar shows the first three of these filters as tabs, and `job_type` and `salary` go under 更多.
 * A salary option carries two values, a minimum and a maximum.
 */
const jobs = {
  top: [
    tab('区域', 'nwe_area'),
    tab('职位', 'industry'),
    tab('排序', 'orders'),
    tab('性质', 'job_type'),
    tab('月薪', 'salary'),
  ],
  industry: 'do=industries',
  orders,
  job_type: [
    { title: '全职', val: 1 },
    { title: '兼职', val: 2 },
  ],
  salary: [
    { title: '3千以下', salary_min: 0, salary_max: 3000 },
    { title: '5千以上', salary_min: 5000, salary_max: 9000 },
  ],
}

const ok = (data: unknown, message = '') => Response.json({ errno: 0, message, data })

/** Opens the filter bar for a kind of list with these filters. The current district is 湖滨区. */
async function openBar(
  kind: string,
  info: object,
  query = '',
  prepare: (replies: Replies) => void = () => {},
  storage: object = { cityList },
) {
  const app = await openApp(
    `parts?name=ServerFilterBar&kind=${kind}${query}`,
    (city) => {
      Object.assign(city.agents[0], agencyData)
      const { cate_one = '', cate_two = '' } = Object.fromEntries(new URLSearchParams(query))
      // The key has to spell out the request, with an empty text for a category that `query`
      // lacks: `&cate_one=1` becomes `cate_one=1&cate_two=`. Otherwise `info` would not be served.
      city.replies.set(`&do=SelectInfo&type=${kind}&cate_one=${cate_one}&cate_two=${cate_two}`, () => ok(info))
      city.replies.set('&do=districts', () => ok({ name: '青澜市', list: districts }))
      city.replies.set('&do=industries', () => ok([{ id: 5, title: '餐饮' }]))
      // Runs last, so that a test can replace the replies set above under the same key.
      prepare(city.replies)
    },
    { storage: { agencyData, ...storage } },
  )
  await app.see('requestType')
  await app.settle()
  return app
}

/**
 * Returns the values on the sample page: the selected filters, the filters under 更多 (more), and a list of panels that
 * were opened or closed.
 */
const said = (app: App) =>
  [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('.page-content section p')].map((line) =>
    JSON.parse(line.innerText),
  )
const filter = (app: App) => said(app).at(-3)

const isOpen = (app: App) => app.frame.contentDocument!.querySelector('[aria-expanded="true"]') !== null

test('each list starts with the initial values of its filters', async () => {
  const stores = await openBar('2', usual, '&cate_one=1&cate_two=11&title=面馆')
  // The types show the sources: the categories are text from the address, `region` is a number
  // from `cityList`, and `area` is text like the ids in `districts`.
  expect(filter(stores)).toEqual({ cate_one: '1', cate_two: '11', sort: 1, region: 331302, area: '331302' })
  expect(stores.text()).toMatch(/湖滨区\s+面馆\s+离我最近/)
  expect(stores.sent('&do=districts')).toMatchObject([{ city_id: '331302' }])

  const top = [tab('排序', 'sort'), tab('性别', 'gneder', '1'), tab('区域', 'area_id')]
  const members = await openBar('9', { top, sort: orders, gneder: [{ title: '不限', val: 1 }] })
  expect(filter(members)).toEqual({ sort: 1, region: 331302, gneder: 1 })
  expect(members.text()).toMatch(/离我最近\s+湖滨区/)

  const people = await openBar('7', jobs)
  expect(filter(people)).toEqual({ sort: 1, region: 331302, industry: ['', '', ''] })
  expect(people.text()).toMatch(/湖滨区\s+全部\s+离我最近\s+更多/)
})

test("regions that load late select the agent's region, unless the user has already chosen", async () => {
  // Each case gives the expected region, then the taps. Without taps, the agent's 331302 is filled
  // in. After 全国 the region is an empty text, which counts as a choice and must not be
  // overwritten.
  for (const [region, ...taps] of [['331302'], ['', '区域', '全国']]) {
    const app = await openBar('7', jobs, '', undefined, { cityList: null })
    expect(filter(app)).not.toHaveProperty('region')
    for (const name of taps) await app.tap(name)
    await app.pass(3000)
    expect(filter(app)).toMatchObject({ region })
  }
})

test('a city that arrives after the districts is selected, unless the user is just selecting a district', async () => {
  // The first case has no taps and ends with the agent's 331302. In the second, 老城区 is tapped
  // before the city arrives, so 331303 has to survive.
  for (const [area, ...taps] of [['331302'], ['331303', '全城', '老城区']]) {
    let arrive!: (agent: Response) => void
    const held = new Promise<Response>((done) => (arrive = done))
    const prepare = (replies: Replies) => void replies.set('&do=GetAid', () => held)
    const app = await openBar('2', usual, '&aid=1', prepare, { agencyData: null })
    expect(app.text()).toContain('全城')
    const showCategories = app.holdResponse('do=cateList')
    for (const name of taps) await app.tap(name)
    arrive(ok(agencyData))
    await app.see('湖滨区')
    await app.settle()
    showCategories()
    await app.settle()
    expect(filter(app)).toMatchObject({ area })
    // The first request goes out before the agent is known and has no `city_id`. The agent's
    // arrival sends the second in both cases, but `useDistrictFilter` drops that reply if a
    // district is already marked.
    expect(app.sent('&do=districts').map(({ city_id }) => city_id)).toEqual([undefined, '331302'])
  }
})

test('the filter bar works even if filters are missing or incomplete', async () => {
  const lost = await openBar('3', usual, '', (replies) => {
    replies.set('&do=SelectInfo&type=3&cate_one=&cate_two=', () => Response.json({ errno: 1, message: '请稍后再试' }))
  })
  expect(filter(lost)).toEqual({})

  // Lists may come as objects with numbers as keys, and a `list` may be null. `orders` is missing,
  // so the sort filter has no first option to start with.
  const loose = {
    top: { 0: tab('分类', 'class'), 1: tab('排序', 'orders') },
    class: {
      5: { cate_one: 1, name: '美食', list: null },
      6: { cate_one: 2, name: '酒店', list: { 9: { cate_two: 21, name: '民宿' } } },
    },
  }
  const app = await openBar('2', loose)
  expect(filter(app)).toEqual({})
  const chosen = async (...names: string[]) => {
    for (const name of names) await app.tap(name)
    return filter(app)
  }
  // A category with subcategories takes effect only when a subcategory is selected or the panel closes.
  expect(await chosen('分类', '酒店')).toEqual({})
  expect(await chosen('民宿')).toEqual({ cate_one: 2, cate_two: 21 })
  // 民宿 is the tab's label by now and opens the panel. 酒店 clears the subcategory but has entries
  // below it, so the change waits for 关闭.
  expect(await chosen('民宿', '酒店', '关闭')).toEqual({ cate_one: 2, cate_two: '' })
  expect(await chosen('酒店', '美食')).toEqual({ cate_one: 1, cate_two: '' })
})

test("a category in the page's address cannot add parameters to the filter request", async () => {
  const app = await openApp(`parts?name=ServerFilterBar&cate_one=${encodeURIComponent('1&type=9')}`)
  await app.see('requestType')
  // The `&` and `=` inside the value have to arrive encoded. Unencoded, the request would carry a
  // second `type`, 9 beside 2.
  expect(app.sent('&do=SelectInfo&type=2&cate_one=1%26type%3D9&cate_two=')).toHaveLength(1)
})

test('a new district loads its own categories, and stale categories are ignored', async () => {
  const app = await openBar('2', usual, '&cate_one=1', (replies) => {
    replies.set('&p=store&do=cateList', async ({ fields }) => {
      // Delays the answer for 老城区, so that it comes in after the one for 港湾区, which is tapped
      // later.
      if (fields.areaid === '331303') await new Promise((later) => setTimeout(later, 60))
      return fields.areaid === '331305' ? ok('', '无信息') : ok([{ id: fields.areaid, name: `${fields.areaid}的店` }])
    })
  })
  await app.tap('湖滨区')
  await Promise.all([app.tap('老城区'), app.tap('港湾区')])
  expect(filter(app)).toMatchObject({ area: '331304', cate_one: '0', cate_two: '' })
  await app.tap('全部')
  expect(app.text()).toContain('331304的店')
  expect(app.text()).not.toContain('美食')
  await app.tap('331304的店')

  await app.tap('港湾区')
  await app.tap('青山区')
  // The tab and the entry both read 青山区 now: this tap opens the panel, and `tapLast` hits the
  // entry. That district is already selected, so no fourth request follows.
  await app.tap('青山区')
  await app.tapLast('青山区')
  // 青山区 has no categories, so those of 港湾区 stay, and with them the selected 331304.
  expect(filter(app)).toMatchObject({ area: '331305', cate_one: '331304' })
  expect(app.sent('&p=store&do=cateList')).toHaveLength(3)
  expect(app.sent('&p=store&do=cateList').at(-1)).toMatchObject({ areaid: '331305', type: '1' })
})

test('if the request for a new district is refused, the previous district stays selected', async () => {
  const app = await openBar('2', usual, '', (replies) => {
    replies.set('&p=store&do=cateList', ({ fields }) =>
      fields.areaid === '331304' ? Response.json({ errno: 1, message: '请稍后再试' }) : ok(''),
    )
  })
  await app.tap('湖滨区')
  const arrive = app.holdResponse('do=cateList')
  for (const name of ['老城区', '港湾区', '确定']) await app.tap(name)
  // The answer for 老城区 is let through after 港湾区 has been refused. The refusal has put the mark
  // back to 331302, so the late answer no longer matches the mark and is dropped.
  arrive()
  await app.settle()
  expect(filter(app)).toMatchObject({ area: '331302' })
  await app.tap('老城区')
  expect(filter(app)).toMatchObject({ area: '331303' })
})

test('selecting another district loads the list only once', async () => {
  const app = await openApp('pages/mainPages/index/diypage?type=13')
  await app.see('林夏')
  await app.tap('青澜市')
  const before = app.sent('&p=citycard&do=homeList').length
  await app.tap('湖滨区')
  // `toMatchObject` also compares the length of an array, so a second request for the list would
  // fail here.
  expect(app.sent('&p=citycard&do=homeList').slice(before)).toMatchObject([{ city_id: '331302', page: '1' }])
})

test('a refused list shows the reason and redirects, even if its filters are requested first', async () => {
  const app = await openApp('pages/subPages2/homemaking/homemakingMerchant/homemakingMerchant', ({ replies }) => {
    const refusal = { errno: 1, message: '服务商家已关闭', url: 'pages/mainPages/userCenter/userCenter' }
    replies.set('&p=housekeep&do=getNewStorelist', () => Response.json(refusal))
  })
  await app.see('友情提示')
  await app.tap('确定')
  await expect.poll(app.address).toContain('userCenter')
})

test('a tap on the error message loads the filters again', async () => {
  const app = await openBar('3', usual, '', (replies) => {
    replies.set('&do=SelectInfo&type=3&cate_one=&cate_two=', () => Response.json({ errno: 1, message: '请稍后再试' }))
  })
  // With these replies gone, the city's usual answers apply. Their sort value is the text '1',
  // where `orders` has a number.
  app.city.replies.clear()
  await app.tap('没有加载成功，点击重试')
  expect(filter(app)).toMatchObject({ sort: '1' })
})

test('districts and industries load automatically once the server responds again', async () => {
  // Builds a new response for each request, because a body can be read just once.
  const lost = () => new Response('', { status: 504 })
  const bar = { ...jobs, top: [tab('区域', 'area'), tab('职位', 'industry')], area: 'do=districts' }
  const app = await openBar('7', bar, '', (replies) => {
    for (const action of ['&do=districts', '&do=industries']) replies.set(action, lost)
  })
  // Uses up the retries of the failed requests first, so that the filters can load below only if
  // the bar asks again by itself.
  await app.passAllRetries()
  app.city.replies.set('&do=districts', () => ok({ name: '青澜市', list: districts }))
  app.city.replies.set('&do=industries', () => ok([{ id: 5, title: '餐饮' }]))
  await app.pass(8000)
  expect(filter(app)).toMatchObject({ area: '331302' })
  await app.tap('全部')
  await app.see('餐饮')
})

test('a district without categories of its own keeps the existing categories', async () => {
  const posts = await openBar('1', usual, '', (replies) => replies.set('&p=pocket&do=classList', () => ok([])))
  await posts.tap('湖滨区')
  await posts.tap('老城区')
  expect(filter(posts)).toMatchObject({ area: '331303', cate_one: '0' })
  const fields = { areaid: '331303', is_two: '1', is_set: '0', is_ios: '0' }
  expect(posts.sent('&p=pocket&do=classList')).toMatchObject([fields])
  await posts.tap('全部')
  expect(posts.text()).toMatch(/全部\s+美食\s+酒店/)

  const cards = await openBar('4', usual, '&cate_one=1&cate_two=11')
  await cards.tap('湖滨区')
  await cards.tap('老城区')
  expect(filter(cards)).toMatchObject({ area: '331303', cate_one: '0', cate_two: '' })
  await cards.tap('全部')
  expect(cards.text()).toMatch(/全部\s+美食\s+酒店/)
  await cards.tap('酒店')
  await cards.tap('老城区')
  // The category tab reads 酒店 by now, so 全部 is the entry for all districts. It clears the area and
  // leaves the category alone.
  await cards.tap('全部')
  expect(filter(cards)).toMatchObject({ area: '', cate_one: 2 })
  expect(cards.sent('&p=pocket&do=classList')).toEqual([])
})

test('the region panel stays open until a district is selected or the user closes it', async () => {
  const app = await openBar('7', jobs)
  await app.tap('湖滨区')
  // Each pair is a tap and the region expected after it. 澜江省 and 青澜市 just open the next level, so
  // the region remains empty and 33, while 全澜江省 selects 33 itself.
  for (const [name, region] of [
    ['全国', ''],
    ['澜江省', ''],
    ['小岛', 3314],
    ['全澜江省', 33],
    ['青澜市', 33],
  ]) {
    await app.tap(String(name))
    expect([name, filter(app).region, isOpen(app)]).toEqual([name, region, true])
  }
  await app.tap('湖滨区')
  expect([filter(app).region, isOpen(app)]).toEqual([331302, false])
  for (const name of ['离我最近', '人气最高', '人气最高', '关闭']) await app.tap(name)
  expect(filter(app)).toMatchObject({ sort: 2 })
  // Choosing 湖滨区 adds a false, but choosing 人气最高 adds nothing, which is why the third and fourth
  // entries are both true.
  expect(said(app).at(-1)).toEqual([true, false, true, true, false])
})

test('industries load and are selected level by level', async () => {
  const below: Record<string, string[]> = { 餐饮: ['厨师', '店长'], 教育: ['老师'], 厨师: ['主厨'] }
  const app = await openBar('7', jobs, '', (replies) => {
    replies.set('&do=industries', async ({ fields: { pid } }) => {
      if (pid === '餐饮') await new Promise((later) => setTimeout(later, 60))
      const names = pid ? (below[pid] ?? []) : ['餐饮', '教育']
      return ok(names.map((title) => ({ id: title, title })))
    })
  })
  await app.tap('全部')
  await Promise.all([app.tap('餐饮'), app.tap('教育')])
  expect(app.text()).toContain('老师')
  expect(app.text()).not.toContain('厨师')
  expect(filter(app).industry).toEqual(['教育', '', ''])
  await app.tap('餐饮')
  await app.tap('厨师')
  expect(filter(app).industry).toEqual(['餐饮', '厨师', ''])
  await app.tap('主厨')
  expect([filter(app).industry, isOpen(app)]).toEqual([['餐饮', '厨师', '主厨'], false])
  // 主厨 is the tab's label now and reopens the panel. 店长 has nothing below it, so choosing it
  // closes the panel and clears the third level.
  await app.tap('主厨')
  await app.tap('店长')
  expect([filter(app).industry, isOpen(app)]).toEqual([['餐饮', '店长', ''], false])
})

test('additional filters allow one option per group, and a second tap deselects it', async () => {
  const app = await openBar('7', jobs)
  const confirmed = async (...names: string[]) => {
    for (const name of ['更多', ...names, '确定']) await app.tap(name)
    return said(app).at(-2)
  }
  // 5千以上 replaces 3千以下, as both belong to `salary`. `job_type` 2 was selected before these taps,
  // which is why tapping 兼职 in the next step removes it.
  expect(await confirmed('3千以下', '5千以上')).toEqual({ job_type: 2, salary_min: 5000, salary_max: 9000 })
  expect(await confirmed('兼职')).toEqual({ salary_min: 5000, salary_max: 9000 })
  expect(await confirmed('清除')).toEqual({})
})
