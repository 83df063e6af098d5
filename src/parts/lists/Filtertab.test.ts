/*
 * Runs the filter bar on the sample page with chosen filters and compares the events that it
 * reports with the taps. The page prints each event as a line, which told() shortens to a name and
 * an id, and since() cuts off what came before the taps. Several tests delay or refuse a reply to
 * check that only the latest choice counts. The others cover missing or oddly shaped data, panels
 * that open and close, and the requests that a new district causes.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

type App = Awaited<ReturnType<typeof openApp>>
/**
 * Taken from the signature of openApp, so this type follows it when the demo city changes.
 */
type Replies = Parameters<NonNullable<Parameters<typeof openApp>[1]>>[0]['replies']

/**
 * 小岛 has no districts, so the tests can select a city below which nothing is left to choose.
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

/**
 * The subscript names the entry of the same reply that holds the options of this tab. The status
 * is unknown because one test passes it as a string.
 */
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
 * An entry is either the list of options itself or, like area, the action that loads them. That
 * action is answered in openBar.
 */
const usual = {
  top: [tab('全城', 'area'), tab('分类', 'class'), tab('排序', 'orders')],
  area: 'do=districts',
  class: classes,
  orders,
}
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

/** The bar of a kind of list with these filters, in 湖滨区. */
async function openBar(kind: string, info: object, query = '', prepare: (replies: Replies) => void = () => {}) {
  // The reply is stored under the exact action that the bar will send, so the two classes have to
  // be in the key even when they are empty. The caller's prepare runs last and can therefore
  // replace any of the usual replies. The agent is set both in the demo city and in the storage,
  // so that both name 湖滨区.
  const app = await openApp(
    `parts?name=Filtertab&kind=${kind}${query}`,
    (city) => {
      Object.assign(city.agents[0], agencyData)
      const { cate_one = '', cate_two = '' } = Object.fromEntries(new URLSearchParams(query))
      city.replies.set(`&do=SelectInfo&type=${kind}&cate_one=${cate_one}&cate_two=${cate_two}`, () => ok(info))
      city.replies.set('&do=districts', () => ok({ name: '青澜市', list: districts }))
      city.replies.set('&do=industries', () => ok([{ id: 5, title: '餐饮' }]))
      prepare(city.replies)
    },
    { storage: { cityList, agencyData } },
  )
  await app.see('requestType')
  await app.settle()
  return app
}

/** What the bar has reported, each time with the id or value that it was about. */
const told = (app: App) =>
  [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('section section p')].map((line) => {
    // The first word is the event and the rest is JSON, which may contain spaces itself and is
    // joined again.
    const [event, ...rest] = line.innerText.split(' ')
    const what = rest.length ? JSON.parse(rest.join(' ')) : undefined
    // The first of these ids that exists is kept, so a record with val 2 after SelectOrders gives
    // SelectOrders 2. An event without a value gives just its name, because join turns undefined
    // into nothing and trim removes the space.
    return [event, what?.val ?? what?.cate_two ?? what?.cate_one ?? what?.id ?? what].join(' ').trim()
  })

/** What it has reported since, the opening and closing of panels aside. */
const since = (app: App, before: string[]) =>
  told(app)
    .slice(before.length)
    .filter((line) => !line.startsWith('Page'))

const isOpen = (app: App) => app.frame.contentDocument!.querySelector('[aria-expanded="true"]') !== null

test('each list starts with the choices that its filters begin with', async () => {
  const stores = await openBar('2', usual, '&cate_one=1&cate_two=11&title=面馆')
  // Ready comes last, when every starting choice has been reported.
  expect(told(stores)).toEqual([
    'SelectClassid 1',
    'SelectClassTwoid 11',
    'GetOrderId 1',
    'SelectOrders 1',
    'GetcityWork 331302',
    'SelectAreaid 331302',
    'Ready',
  ])
  expect(stores.text()).toMatch(/湖滨区\s+面馆\s+离我最近/)
  expect(stores.sent('&do=districts')).toMatchObject([{ city_id: '331302' }])

  const top = [tab('排序', 'sort'), tab('性别', 'gneder', '1'), tab('区域', 'area_id')]
  const members = await openBar('9', { top, sort: orders, gneder: [{ title: '不限', val: 1 }] })
  expect(told(members)).toEqual(['GetSortId 1', 'SelectSort 1', 'GetcityWork 331302', 'SelectGneder 1', 'Ready'])
  // Only white space may stand between the two titles, so 性别 has no tab there, although its first
  // option was reported.
  expect(members.text()).toMatch(/离我最近\s+湖滨区/)

  const people = await openBar('7', jobs)
  expect(told(people)).toEqual(['GetOrderId 1', 'SelectOrders 1', 'GetcityWork 331302', 'GetResumeList ,,', 'Ready'])
  expect(people.text()).toMatch(/湖滨区\s+全部\s+离我最近\s+更多/)
})

test('a list can start, and be narrowed by what is there, however little of the filters comes', async () => {
  const lost = await openBar('3', usual, '', (replies) => {
    replies.set('&do=SelectInfo&type=3&cate_one=&cate_two=', () => Response.json({ errno: 1, message: '请稍后再试' }))
  })
  expect(told(lost)).toEqual(['Ready'])

  // Lists may also come as objects with number keys, and a class may have null for its subclasses.
  const loose = {
    top: { 0: tab('分类', 'class'), 1: tab('排序', 'orders') },
    class: {
      5: { cate_one: 1, name: '美食', list: null },
      6: { cate_one: 2, name: '酒店', list: { 9: { cate_two: 21, name: '民宿' } } },
    },
  }
  const app = await openBar('2', loose)
  expect(told(app)).toEqual(['Ready'])
  await app.tap('分类')
  await app.tap('酒店')
  await app.tap('民宿')
  // The tab is now called 民宿, so this tap opens the panel again and reports nothing. 美食 has no
  // subclasses and is reported by itself.
  await app.tap('民宿')
  await app.tap('美食')
  expect(since(app, ['Ready'])).toEqual(['SelectClassid 2', 'SelectClassTwoid 21', 'SelectClassid 1'])
})

test('a name in the address cannot change what is asked for', async () => {
  const app = await openApp(`parts?name=Filtertab&cate_one=${encodeURIComponent('1&type=9')}`)
  await app.see('requestType')
  // The & and = of the value stay encoded. Unencoded, they would add a second type to the request.
  expect(app.sent('&do=SelectInfo&type=2&cate_one=1%26type%3D9&cate_two=')).toHaveLength(1)
})

test('another district brings its own classes, and none of a district that was left again', async () => {
  const app = await openBar('2', usual, '', (replies) => {
    replies.set('&p=store&do=cateList', async ({ fields }) => {
      // The reply for 331303 comes 60 ms late, so the one for 331304 overtakes it although it was
      // asked for later.
      if (fields.areaid === '331303') await new Promise((later) => setTimeout(later, 60))
      return fields.areaid === '331305' ? ok('', '无信息') : ok([{ id: fields.areaid, name: `${fields.areaid}的店` }])
    })
  })
  const start = told(app)
  await app.tap('湖滨区')
  await Promise.all([app.tap('老城区'), app.tap('港湾区')])
  // The late classes of 331303 are dropped without any report, and the class goes back to 0 along
  // with the new district.
  expect(since(app, start)).toEqual(['Selandeid 0', 'SelectAreaid 331304'])
  await app.tap('全部')
  expect(app.text()).toContain('331304的店')
  expect(app.text()).not.toContain('美食')

  const before = told(app)
  // The taps alternate between opening the tab under its current name and selecting. The last one
  // selects 青山区 a second time, which neither reports nor requests anything: the three requests are
  // for 331303, 331304 and 331305.
  await app.tap('港湾区')
  await app.tap('青山区')
  await app.tap('青山区')
  await app.tap('青山区')
  expect(since(app, before)).toEqual(['SelectAreaid 331305'])
  expect(app.sent('&p=store&do=cateList')).toHaveLength(3)
  expect(app.sent('&p=store&do=cateList').at(-1)).toMatchObject({ areaid: '331305', type: '1' })
})

test('a refused district leaves the one before it chosen, and the next tap counts', async () => {
  const app = await openBar('2', usual, '', (replies) => {
    replies.set('&p=store&do=cateList', async ({ fields }) => {
      if (fields.areaid === '331304') return Response.json({ errno: 1, message: '请稍后再试' })
      await new Promise((later) => setTimeout(later, 60))
      return ok('')
    })
  })
  const start = told(app)
  await app.tap('湖滨区')
  // 331304 is refused while 331303 is still on its way, so neither of the two taps may be
  // reported.
  await Promise.all([app.tap('老城区'), app.tap('港湾区')])
  await app.tap('确定')
  await app.tap('老城区')
  // The single report belongs to the tap after the message was closed.
  expect(since(app, start)).toEqual(['SelectAreaid 331303'])
})

test('a list that follows district and class is asked for once', async () => {
  const app = await openApp('pages/mainPages/index/diypage?type=13')
  await app.see('林夏')
  await app.tap('青澜市')
  const before = app.sent('&p=citycard&do=homeList').length
  await app.tap('湖滨区')
  // A new district can reset the class as well, but the two changes together may cause only one
  // request, for the first page.
  expect(app.sent('&p=citycard&do=homeList').slice(before)).toMatchObject([{ city_id: '331302', page: '1' }])
})

test('filters that did not come can be asked for again', async () => {
  const app = await openBar('3', usual, '', (replies) => {
    replies.set('&do=SelectInfo&type=3&cate_one=&cate_two=', () => Response.json({ errno: 1, message: '请稍后再试' }))
  })
  await app.tap('确定')
  // With the refusal gone, the demo city answers the retry itself.
  app.city.replies.clear()
  await app.tap('没有加载成功，点击重试')
  expect(told(app)).toContain('GetOrderId 1')
})

test('posts keep their classes where a district has none, other lists take those of the district', async () => {
  const posts = await openBar('1', usual, '', (replies) => replies.set('&p=pocket&do=classList', () => ok([])))
  const start = told(posts)
  await posts.tap('湖滨区')
  await posts.tap('老城区')
  // The empty reply still resets the selected class to 0, but the classes on offer stay, as the
  // text below shows.
  expect(since(posts, start)).toEqual(['Selectandeid 0', 'SelectAreaid 331303'])
  const fields = { areaid: '331303', is_two: '1', is_set: '0', is_ios: '0' }
  expect(posts.sent('&p=pocket&do=classList')).toMatchObject([fields])
  await posts.tap('全部')
  expect(posts.text()).toMatch(/全部\s+美食\s+酒店/)

  const cards = await openBar('4', usual, '', (replies) => {
    const law = { id: 7, title: '法律', list: [{ id: 71, title: '律师' }] }
    // The classes come inside a list field here and as a bare array for other districts. The bar
    // has to read both.
    replies.set('&p=pocket&do=classList', ({ fields }) => ok(fields.areaid === '331303' ? { list: [law] } : []))
  })
  const before = told(cards)
  await cards.tap('湖滨区')
  await cards.tap('老城区')
  await cards.tap('老城区')
  await cards.tap('全部')
  // Going back to all districts is an event without an id. It asks for no classes, since the one
  // request below is still that for 331303.
  expect(since(cards, before)).toEqual(['SelectClassid 0', 'SelectAreaid 331303', 'SelectAllarea'])
  expect(cards.sent('&p=pocket&do=classList')).toMatchObject([fields])
})

test('a panel stays until the last word, and tells when it goes by the mask or a district', async () => {
  const app = await openBar('7', jobs)
  const start = told(app)
  await app.tap('湖滨区')
  await app.tap('全国')
  await app.tap('澜江省')
  await app.tap('小岛')
  // 全国 and 小岛 were reported at once, yet the panel stays, as the user may still go on to another
  // region.
  expect(isOpen(app)).toBe(true)
  await app.tap('全澜江省')
  await app.tap('青澜市')
  await app.tap('湖滨区')
  expect(isOpen(app)).toBe(false)
  await app.tap('离我最近')
  await app.tap('人气最高')
  await app.tap('人气最高')
  await app.tap('关闭')
  // PageScrollHeight 1 marks an opened panel and 0 a closed one. The 0 follows the district and
  // the tap on 关闭, but not the choice of an order: SelectOrders 2 is followed directly by the next
  // 1.
  expect(told(app).slice(start.length)).toEqual([
    'PageScrollHeight 1',
    'GetcityWork',
    'GetcityWork 3314',
    'GetcityWork 33',
    'GetcityWork 331302',
    'PageScrollHeight 0',
    'PageScrollHeight 1',
    'SelectOrders 2',
    'PageScrollHeight 1',
    'PageScrollHeight 0',
  ])
})

test('industries narrow down level by level', async () => {
  const below: Record<string, string[]> = { 餐饮: ['厨师', '店长'], 教育: ['老师'], 厨师: ['主厨'] }
  const app = await openBar('7', jobs, '', (replies) => {
    replies.set('&do=industries', async ({ fields: { pid } }) => {
      // 餐饮 answers 60 ms late, after 教育 was tapped. Its 厨师 and 店长 must not appear under 教育.
      if (pid === '餐饮') await new Promise((later) => setTimeout(later, 60))
      // Without a pid the top level is meant. A title that is missing from the table has nothing
      // below it, and choosing such a title closes the panel.
      const names = pid ? (below[pid] ?? []) : ['餐饮', '教育']
      return ok(names.map((title) => ({ id: title, title })))
    })
  })
  const start = told(app)
  await app.tap('全部')
  await Promise.all([app.tap('餐饮'), app.tap('教育')])
  expect(app.text()).toContain('老师')
  expect(app.text()).not.toContain('厨师')
  await app.tap('餐饮')
  await app.tap('厨师')
  await app.tap('主厨')
  expect(isOpen(app)).toBe(false)
  // This opens the panel under the name of the last choice. 店长 then replaces 厨师 on the second
  // level and clears the third.
  await app.tap('主厨')
  await app.tap('店长')
  expect(isOpen(app)).toBe(false)
  expect(since(app, start)).toEqual([
    'GetResumeList 餐饮,,',
    'GetResumeList 教育,,',
    'GetResumeList 餐饮,,',
    'GetResumeList 餐饮,厨师,',
    'GetResumeList 餐饮,厨师,主厨',
    'GetResumeList 餐饮,店长,',
  ])
})

test('further filters: one choice a group, taken back by a second tap, sent as one record', async () => {
  const app = await openBar('7', jobs)
  const answer = async () => {
    await app.tap('确定')
    // The line is read as it stands, because told() would turn a record without an id into [object
    // Object].
    return [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('section section p')].at(-1)!.innerText
  }
  await app.tap('更多')
  await app.tap('3千以下')
  // Both options belong to the salary group, so this one replaces the first. Its two limits are
  // sent as separate fields, 5000 and 9000, and nothing is left of 0 and 3000.
  await app.tap('5千以上')
  expect(await answer()).toBe('Confirm {"job_type":2,"salary_min":5000,"salary_max":9000}')
  await app.tap('更多')
  await app.tap('兼职')
  expect(await answer()).toBe('Confirm {"salary_min":5000,"salary_max":9000}')
  await app.tap('更多')
  await app.tap('清除')
  // Clearing still sends a record, an empty one, so that the list learns that the filters are
  // gone.
  expect(await answer()).toBe('Confirm {}')
})
