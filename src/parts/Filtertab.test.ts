/*
 * Tests the filter bar in the running app, on the page that shows shared components. `openBar`
 * starts it in a known district, taps drive it, and `told` reads the reported events from the
 * paragraphs of the page. `since` leaves out what was reported before the taps. Some tests replace
 * server replies, and delay one so that an outdated answer arrives last.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../test/app'

type App = Awaited<ReturnType<typeof openApp>>
type Prepare = Parameters<typeof openApp>[1]

const cityList = [
  {
    id: '33',
    name: '澜江省',
    area: [
      { id: '3313', name: '青澜市', dist: [{ id: '331302', name: '湖滨区' }] },
      { id: '3314', name: '小岛', dist: [] },
    ],
  },
]
/**
 * The id must be that of 湖滨区 in `cityList`, because the tests expect it in the first reports.
 */
const agencyData = { aid: '1', areaid: '331302', areaname: '湖滨区' }

/** The bar of a kind of list, in the district 湖滨区. */
async function openBar(query: string, prepare: Prepare = () => {}) {
  const app = await openApp(
    `parts?name=Filtertab&${query}`,
    (city) => {
      // This comes before `prepare`, so that a test can still change the agent.
      Object.assign(city.agents[0], agencyData)
      prepare(city)
    },
    { storage: { cityList, agencyData } },
  )
  await app.see('requestType')
  await app.settle()
  return app
}

/** What the bar has reported, each time with the id or value that it was about. */
const told = (app: App) =>
  [...app.frame.contentDocument!.querySelectorAll('p')].map((line) => {
    // The event name ends at the first space. The rest is JSON and may contain spaces itself, so
    // it is joined again before parsing.
    const [event, ...rest] = line.innerText.split(' ')
    const what = rest.length ? JSON.parse(rest.join(' ')) : undefined
    // `??` keeps a 0, as in "Selandeid 0". A null or empty value leaves just the event name, as in
    // "GetcityWork" for 全国.
    return [event, what?.val ?? what?.cate_two ?? what?.id ?? what].join(' ').trim()
  })

/**
 * Works by count, so it relies on the page adding new lines at the end.
 */
const since = (app: App, before: string[]) => told(app).slice(before.length)
const isOpen = (app: App) => app.frame.contentDocument!.querySelector('[aria-expanded="true"]') !== null

test('each list starts with the choices that its filters begin with', async () => {
  const stores = await openBar('kind=2&cate_one=1&cate_two=102&title=面馆')
  expect(stores.sent('&do=SelectInfo&type=2&cate_one=1&cate_two=102')).toHaveLength(1)
  expect(told(stores)).toEqual([
    'SelectClassid 1',
    'SelectClassTwoid 102',
    'GetOrderId 1',
    'SelectOrders 1',
    'GetcityWork 331302',
    'SelectAreaid 331302',
  ])
  expect(stores.text()).toMatch(/湖滨区\s+面馆\s+离我最近/)

  // `arrayContaining` ignores order and further reports here, while the lists for kinds 2 and 9
  // must match exactly.
  const jobs = await openBar('kind=7')
  expect(told(jobs)).toEqual(
    expect.arrayContaining([
      'GetOrderId 1',
      'SelectOrders 1',
      'GetcityWork 331302',
      'SelectAreaid 331302',
      'GetResumeList ,,',
    ]),
  )
  const members = await openBar('kind=9')
  expect(told(members)).toEqual(['GetSortId 1', 'SelectSort 1', 'GetcityWork 331302', 'SelectGneder 1'])
})

test('a name in the address cannot change what is asked for', async () => {
  // The address delivers `1&type=9` as one value. The request has to encode it again, otherwise
  // `type=9` would become a parameter of its own.
  const app = await openBar(`kind=2&cate_one=${encodeURIComponent('1&type=9')}`)
  expect(app.sent('&do=SelectInfo&type=2&cate_one=1%26type%3D9&cate_two=')).toHaveLength(1)
})

test('another district brings its own classes, and none of a district that was left again', async () => {
  const app = await openBar('kind=2', (city) => {
    city.replies.set('&p=store&do=cateList', async ({ fields }) => {
      // 331303 answers 60 ms late, after 331304, which is tapped at the same time. Its classes
      // must not replace the newer ones, and it must not be reported.
      if (fields.areaid === '331303') await new Promise((later) => setTimeout(later, 60))
      // A district without classes: the data is an empty string here, not a list.
      if (fields.areaid === '331305') return Response.json({ errno: 0, message: '无信息', data: '' })
      return Response.json({ errno: 0, data: [{ id: fields.areaid, name: `${fields.areaid}的店` }] })
    })
  })
  const start = told(app)
  await app.tap('湖滨区')
  await Promise.all([app.tap('老城区'), app.tap('港湾区')])
  expect(since(app, start)).toEqual(['PageScrollHeight 1', 'Selandeid 0', 'SelectAreaid 331304'])
  await app.tap('全部')
  expect(app.text()).toContain('331304的店')
  expect(app.text()).not.toContain('美食')

  const before = told(app)
  await app.tap('港湾区')
  await app.tap('青山区')
  await app.tap('青山区')
  await app.tap('青山区')
  expect(since(app, before)).toEqual(['PageScrollHeight 1', 'SelectAreaid 331305', 'PageScrollHeight 1'])
  expect(app.sent('&p=store&do=cateList').at(-1)).toMatchObject({ areaid: '331305', type: '1' })
  // One request each for 331303, 331304 and 331305. Tapping 青山区 again adds none.
  expect(app.sent('&p=store&do=cateList')).toHaveLength(3)
})

test('posts keep their classes where a district has none of its own', async () => {
  const app = await openBar('kind=1', (city) => {
    // For posts, an empty answer leaves the former classes in place, so 二手 and 求职 are still
    // offered below.
    city.replies.set('&p=pocket&do=classList', () => Response.json({ errno: 0, data: [] }))
  })
  const start = told(app)
  await app.tap('湖滨区')
  await app.tap('老城区')
  // The event that resets the class has another name for each kind: `Selandeid` for 2,
  // `Selectandeid` for 1 and `SelectClassid` for 4. The spellings are part of what is checked.
  expect(since(app, start)).toEqual(['PageScrollHeight 1', 'Selectandeid 0', 'SelectAreaid 331303'])
  expect(app.sent('&p=pocket&do=classList')).toMatchObject([
    { areaid: '331303', is_two: '1', is_set: '0', is_ios: '0' },
  ])
  await app.tap('全部')
  expect(app.text()).toMatch(/全部\s+二手\s+求职/)
})

test('business cards are never offered the classes of posts', async () => {
  const app = await openBar('kind=4')
  const start = told(app)
  await app.tap('湖滨区')
  await app.tap('老城区')
  await app.tap('老城区')
  await app.tap('全部')
  expect(since(app, start).filter((line) => !line.startsWith('Page'))).toEqual([
    'SelectClassid 0',
    'SelectAreaid 331303',
    'SelectAllarea',
  ])
  expect(app.sent('&p=pocket&do=classList')).toEqual([])
})

test('a panel stays until the last word, and tells when it goes by the mask or a district', async () => {
  const app = await openBar('kind=7')
  const start = told(app)
  await app.tap('湖滨区')
  await app.tap('全国')
  await app.tap('澜江省')
  await app.tap('小岛')
  // 小岛 has no districts, but choosing it still leaves the panel open. Choosing the district 湖滨区
  // closes it.
  expect(isOpen(app)).toBe(true)
  await app.tap('全澜江省')
  await app.tap('青澜市')
  await app.tap('湖滨区')
  expect(isOpen(app)).toBe(false)
  await app.tap('最新发布')
  await app.tap('薪资最高')
  await app.tap('薪资最高')
  await app.tap('关闭')
  // Opening a panel reports 1, and closing it by a district or by 关闭 reports 0. Choosing an order
  // closes it without a 0, so two 1s surround "SelectOrders 2". Tapping 澜江省 or 青澜市 just shows the
  // next level and reports nothing.
  expect(since(app, start)).toEqual([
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
  const app = await openBar('kind=7', (city) => {
    city.replies.set('&p=recruit&do=industryList', async ({ fields }) => {
      // Each key is the id of a parent, and the empty key holds the top level. A name without a
      // key gets an empty list.
      const below: Record<string, string[]> = {
        '': ['餐饮', '教育'],
        餐饮: ['厨师', '店长'],
        教育: ['老师'],
        厨师: ['主厨'],
      }
      // The answer for 餐饮 arrives after that for 教育, which is tapped at the same time, and must
      // not show 厨师 under it.
      if (fields.pid === '餐饮') await new Promise((later) => setTimeout(later, 60))
      const names = below[fields.pid ?? ''] ?? []
      return Response.json({ errno: 0, data: names.map((title) => ({ id: title, title })) })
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
  // Nothing is below 主厨, so choosing it ends the selection and closes the panel.
  expect(isOpen(app)).toBe(false)
  await app.tap('主厨')
  await app.tap('店长')
  expect(isOpen(app)).toBe(false)
  expect(app.text()).toContain('店长')
  // The three places stand for the levels. Choosing 店长 instead of 厨师 also empties the third:
  // "餐饮,厨师,主厨" becomes "餐饮,店长,".
  expect(since(app, start).filter((line) => !line.startsWith('Page'))).toEqual([
    'GetResumeList 餐饮,,',
    'GetResumeList 教育,,',
    'GetResumeList 餐饮,,',
    'GetResumeList 餐饮,厨师,',
    'GetResumeList 餐饮,厨师,主厨',
    'GetResumeList 餐饮,店长,',
  ])
})

test('further filters: one choice a group, taken back by a second tap, sent as one record', async () => {
  const app = await openBar('kind=7')
  // Reads the raw line, because `told` would turn the whole record into "[object Object]".
  const answer = async () => {
    await app.tap('确定')
    return [...app.frame.contentDocument!.querySelectorAll('p')].at(-1)!.innerText
  }
  await app.tap('更多')
  await app.tap('3千以下')
  await app.tap('5千-8千')
  // 5千-8千 replaces 3千以下 from the same group. `job_type` is there without a tap, so 兼职 is selected
  // from the start.
  expect(await answer()).toBe('Confirm {"job_type":"2","salary_min":5000,"salary_max":8000}')
  await app.tap('更多')
  await app.tap('兼职')
  await app.tap('企业招聘')
  // The tap on 兼职 took it back, so its key is gone, while the salary is kept from the round
  // before.
  expect(await answer()).toBe('Confirm {"recruitment_type":"2","salary_min":5000,"salary_max":8000}')
  await app.tap('更多')
  await app.tap('清除')
  expect(await answer()).toBe('Confirm {}')
})
