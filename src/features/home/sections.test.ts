/*
 * Tests the sections of designed pages by serving a made-up page response and checking what the
 * app then shows or opens. Most tests go through `openSections`, which passes its sections on as
 * the `item` list of the page. The test about reminders builds a home page instead, whose sections
 * are requested one by one. Several checks measure positions, widths and computed styles, so they
 * depend on a real layout.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

const typed = 'pages/mainPages/index/diypage'

/** Moves the next section below the banner at the top of the page. */
const below = { id: 'blank', style: { height: 60 } }

/**
 * `platform` overrides single settings of the city, such as `houseinfo`, and leaves the others as
 * they are.
 */
const openSections = (item: object[], platform = {}) =>
  openApp(typed, (city) => {
    Object.assign(city.platformInfor, platform)
    city.replies.set('&do=HomePage', () => Response.json({ errno: 0, data: { adv: '', page: {}, item } }))
  })

test('notices take turns, and a long notice scrolls to its end first', async () => {
  /** Shows the notices for `seconds` and returns how long each was visible, except for the last one. */
  async function turns(seconds: number, ...titles: string[]) {
    const data = titles.map((title) => ({ title, link: '' }))
    const app = await openSections([below, { id: 'notice', data }])
    await app.see(titles[0])
    const { left, top, height } = app.window.document.querySelector('.line')!.getBoundingClientRect()
    const shown: { title: string; since: number }[] = []
    const now = () => app.city.now() / 1000
    // The notice is sampled about twice per second of the city's time. Measured durations are
    // therefore slightly inexact, and the checks below allow a second.
    for (const end = now() + seconds; now() < end; await app.pass(500)) {
      // It takes a few frames until the next notice is drawn.
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
      // Looks at a point 3 px inside the left edge of the line. The text of the whole page
      // couldn't tell which notice is in view if several are in the document.
      const title = app.window.document.elementFromPoint(left + 3, top + height / 2)!.textContent
      if (title !== shown.at(-1)?.title) shown.push({ title, since: now() })
    }
    expect(shown.map(({ title }) => title)).toEqual(titles)
    // A notice lasts until the next one starts. Starts at 0, 3 and 8 seconds give [3, 5], and the
    // last notice has no end to measure.
    return shown.slice(1).map(({ since }, at) => since - shown[at].since)
  }
  // A single notice has nothing to change to, so there is one entry in `shown` and no duration.
  expect(await turns(5, '一')).toEqual([])
  const [first, second] = await turns(10, '一', '二', '三')
  expect(Math.abs(first - 3)).toBeLessThan(1)
  expect(Math.abs(second - 5)).toBeLessThan(1)
  // The title has 5 × 12 = 60 characters. It must stay for more than 7 seconds, where a short
  // first notice stays for about 3.
  const [long] = await turns(11, '很长的公告'.repeat(12), '二')
  expect(long).toBeGreaterThan(7)
})

test('the platform settings decide whether a new service provider must choose an account type', async () => {
  const entry = 'pages/subPages2/homemaking/serviceIn/serviceIn'
  const settle = 'pages/mainPages/Settled/Settled'
  // `typed` as the expected address means that the page stays open and asks for the account type.
  // That happens for 0 and the empty setting, unless the link already contains `tim=1`. With '1'
  // the link opens directly, and '2' leads to `settle`.
  const cases: [houseinfo: unknown, link: string, opened: string][] = [
    [0, entry, typed],
    ['', entry, typed],
    ['1', `${entry}?type=1`, `${entry}?type=1`],
    ['2', entry, settle],
    [0, `${entry}?tim=1`, `${entry}?tim=1`],
  ]
  for (const [houseinfo, linkurl, opened] of cases) {
    const menu = { id: 'menu', style: [], data: { C1: { text: '师傅入驻', linkurl } } }
    const app = await openSections([below, menu], { houseinfo })
    await app.tap('师傅入驻')
    expect(await app.address()).toBe(opened)
    // The remaining steps apply only where the app has asked for the type.
    if (opened !== typed) continue
    await app.tap('选择个人入驻')
    expect(await app.address()).toBe(`${entry}?tim=1&type=`)
    await app.goBack()
    // The question must not still be open when the user comes back from the form.
    expect(app.text()).not.toContain('请选择您的身份')
  }
})

test('a company name with special characters reaches the search page unchanged', async () => {
  const app = await openSections([below, { id: 'search2' }])
  await app.tap('搜索')
  await app.see('请输入名称')
  await app.type('搜索公司名称去认证', '茶&酒 100%?')
  await app.tap('搜索')
  // Unencoded, the `&` would end the value after 茶, and `%?` isn't a valid escape sequence.
  expect(await app.address()).toBe(`pages/daiban/dblist/index?data=${encodeURIComponent('茶&酒 100%?')}`)
})

test('a reminder reloads the home page, but a like updates only its post', async () => {
  // Counts the page's responses and appears in the title, so the visible text tells how often the
  // page was loaded.
  let version = 0
  const app = await openApp('pages/mainPages/index/index', (city) => {
    const title = () => ({ id: 'title2', params: { mainText: `第${version}版` }, style: [] })
    const sale = { id: 104, goods_name: '面', status: '1', is_follow: 0 }
    const post = { id: 5, content: '找猫', is_fabulous: 0, fabulous_num: 1 }
    const sections: Record<string, () => object> = {
      title,
      rush: () => ({ id: 'rush_goods', data: [sale] }),
      posts: () => ({ id: 'Suprapalmar_posts2', data: [post] }),
    }
    city.replies.set('&do=newHomePage', () => {
      version++
      // The page names its sections only by key. Their contents come from `getItemParams`, once
      // per `item_key`.
      return Response.json({ errno: 0, data: { adv: '', page: {}, item: ['title', 'rush', 'posts'] } })
    })
    city.replies.set('&do=getItemParams', ({ fields }) =>
      Response.json({ errno: 0, data: sections[fields.item_key]() }),
    )
    for (const change of ['&p=rush&do=follow', '&p=pocket&do=fabulous'])
      city.replies.set(change, () => Response.json({ errno: 0, message: '好', data: '' }))
  })
  await app.see('第1版')
  await app.tap('提醒我')
  await app.pass(1500)
  await app.see('第2版')
  await app.tap('赞')
  await app.see('点赞成功')
  // The reminder's reload showed within the same 1.5 seconds, so a reload after the like would
  // have replaced 第2版 by now.
  await app.pass(1500)
  expect(app.text()).toContain('第2版')
})

test("a section with invalid data doesn't break the rest of the page", async () => {
  const firm = { id: 'recruit_enterprise', data: { C1: { storename: '<b>店</b>' }, C2: null } }
  const lists = { id: 'options', data: { C1: { nickname: '没有地址的' }, C2: '' } }
  const last = { id: 'title2', params: { mainText: '最后一栏' } }
  const app = await openSections([firm, firm, { id: 'nonsense', data: 5 }, lists, { id: 'dating_statistics' }, last])
  await app.see('最后一栏')
  // One match for each of the two equal sections: the `null` entry next to the company does no
  // harm, and the tags in its name appear as text instead of HTML.
  expect(app.text().match(/<b>店<\/b>/g)).toHaveLength(2)
  expect(app.text()).not.toContain('没有地址的')
})

test('sections with posts and statistics use the spacing that the operator has set', async () => {
  // Three different values reveal which field each box uses: 7 from `mardding` for the statistics,
  // 9 from `margin` around the posts and 0 from `padding` for the cards.
  const style = { mardding: 7, margin: '9', padding: 0 }
  const data = { C1: { id: 5, content: '找猫' } }
  const figures = ['suprapalmar_statistics', 'suprapalmar_statistics2'].map((id) => ({ id, style }))
  const feeds = ['', '2', '3'].map((layout) => ({ id: `Suprapalmar_posts${layout}`, style, data }))
  const app = await openSections([...figures, ...feeds])
  await app.see('找猫')
  const spaces = (selector: string) =>
    [...app.window.document.querySelectorAll(selector)].map((box) => app.window.getComputedStyle(box).padding)
  expect(spaces('.line, .tiles')).toEqual(['7px', '7px'])
  expect(spaces('.stack')).toEqual(['9px', '9px', '9px'])
  expect(spaces('.stack > .card')).toEqual(['0px', '0px', '0px'])
})

test("a long word on a button doesn't make the page wider than the screen", async () => {
  const params = {
    title: '余额',
    button_title: 'Geschenkgutscheineinlösung'.repeat(3),
    link: 'https://partner.example/?a=1',
  }
  const app = await openSections([below, { id: 'user_info', params, data: { nickname: '林夏', credit2: '302.40' } }])
  app.frame.style.width = '320px'
  await app.see('302.40')
  // `scrollWidth` grows with content that sticks out, so a value equal to the frame's 320 px means
  // that the button wraps or clips the word.
  expect(app.frame.contentDocument!.querySelector('.page-body')!.scrollWidth).toBe(320)
})
