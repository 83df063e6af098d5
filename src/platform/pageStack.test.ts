/*
 * The tests run the whole app in a frame and use it as a visitor would: they tap, type, go back,
 * visit addresses and reload. Each test starts its own app with openApp, whose callback can change
 * the demo city's data. They then compare what is shown, the open addresses and the requests sent
 * with what the page stack should have left. Many results arrive late, so the tests wait with see
 * or expect.poll before the next step relies on them.
 */
import { expect, test, vi } from 'vitest'
import type { City } from '../../demo/city/city'
import { openApp } from '../../test/app'

const notice = (id: number) => `pages/mainPages/noticeDetail/noticeDetail?id=${id}`

test('twelve stacked pages keep their state and scroll position when the user goes back', async () => {
  const app = await openApp(notice(0), (city) => {
    // A browser limits scrollTop to the height that can be scrolled, so without this tall
    // paragraph the value 300 below might not hold.
    const long = '<p style="height: 1500px">很长的公告</p>'
    // Ids run from 0 to 11. The last notice links to id 12, which isn't in the list, so the loop
    // below stops tapping at 11.
    city.notices = Array.from({ length: 12 }, (_, id) => ({
      id: String(id),
      title: `公告${id}`,
      content: `<a href="${notice(id + 1)}">下一篇</a>${long}`,
      createtime: '2026-06-12',
    }))
  })
  // Covered pages stay in the document, so a plain .page-body selector would find the bottom page
  // first.
  const top = () => app.frame.contentDocument!.querySelector('.page:not(.covered) .page-body')!
  for (let id = 0; id < 12; id++) {
    await app.see(`公告${id}`)
    if (id < 11) await app.tap('下一篇')
    else top().scrollTop = 0
  }
  // Scrolls all twelve pages, including the covered ones, so each has a position to lose before
  // the way back starts.
  for (const page of app.frame.contentDocument!.querySelectorAll('.page-body')) page.scrollTop = 300

  // Notice 11 is on top, so the first step back uncovers notice 10, and eleven steps end at notice
  // 0.
  for (let id = 10; id >= 0; id--) {
    await app.goBack()
    // The line break ends the title. Without it, 公告1 would also be found in 公告10.
    expect(app.text()).toContain(`公告${id}\n`)
    expect(top().scrollTop).toBe(300)
  }
  // One request for each of the twelve notices: pages that were uncovered again did not load a
  // second time.
  expect(app.sent('&do=noticeDetail')).toHaveLength(12)
  expect(app.frame.contentDocument!.querySelectorAll('.page')).toHaveLength(1)
})

test('a page that was open before is rendered completely in its first frame', async () => {
  const posts = 'pages/mainPages/pocketIInformant/pocketIInformant'
  const app = await openApp(notice(1), (city) => {
    city.notice(1).content = `<a href="${notice(2)}">下一篇</a> <a href="${posts}">同城信息</a>`
  })
  // The first link leads to another page with the same component, the second to a different
  // component. Each is opened once and closed, so that its code is loaded before the click that
  // counts.
  for (const name of ['下一篇', '同城信息']) {
    await app.tap(name)
    await app.goBack()
    const links = [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('.page a')]
    // The click is sent straight to the link, so that only the promise steps below pass before the
    // check.
    links.find((link) => link.textContent === name)!.click()
    // These steps end before the browser draws the next frame.
    for (let step = 0; step < 50; step++) await null
    const pages = app.frame.contentDocument!.querySelectorAll('.page')
    // Both the page below and the new one must have finished, so the list has two entries.
    expect([...pages].map((page) => page.ariaBusy)).toEqual(['false', 'false'])
    await app.settle()
    await app.goBack()
  }
})

test('videos pause on a covered page, and cannot start there', async () => {
  const app = await openApp(notice(0), (city) => {
    const [content, createtime] = [`<a href="${notice(1)}">下一篇</a><video></video>`, '2026-06-12']
    city.notices = ['0', '1'].map((id) => ({ id, title: `公告${id}`, content, createtime }))
  })
  await app.see('下一篇')
  // Taken while only the first page is open, so it keeps pointing to that page's video after the
  // second notice covers it.
  const film = app.frame.contentDocument!.querySelector('video')!
  const pause = vi.spyOn(film, 'pause')
  // The video has no source to play, so the event alone stands for a start.
  const begin = () => film.dispatchEvent(new Event('play'))
  begin()
  expect(pause).toHaveBeenCalledTimes(0)
  await app.tap('下一篇')
  expect(pause).toHaveBeenCalledTimes(1)
  begin()
  // The count goes from 1 to 2 because a start on the covered page is answered with another pause.
  expect(pause).toHaveBeenCalledTimes(2)
})

test('an address opens the page that it names, and an unknown address opens the sign-in page', async () => {
  const terms = await openApp('pages/mainPages/agreement/agreement?agremType=user&type=2')
  await terms.see('只收集提供服务所必需的信息')

  // pageTitle prefers the platform's name to a title from pages.ts, so the names are emptied here
  // to let the page's title show.
  const nameless = await openApp('pages/subPages/feedback/feedback?id=20201&type=2', (city) => {
    city.platformInfor.name = ''
    city.words.sysname = ''
  })
  await nameless.see('提交反馈')
  expect(nameless.title()).toBe('房产反馈')

  // Paths are looked up exactly, so the capital A alone makes this address unknown.
  const unknown = await openApp('pages/mainPages/Agreement/agreement')
  await unknown.see('微信登陆')
})

test('going back works after a typed address and a reload, and closes an open picture first', async () => {
  const app = await openApp(notice(1), (city) => {
    city.notice(1).content = `<a href="${notice(2)}">下一篇</a>`
    city.notice(2).content = '<img alt="地图" src="/pictures/icons/logo.png">'
    for (const id of [1, 2, 3]) city.notice(id).title = `第${id}篇`
  })
  await app.tap('下一篇')
  await app.see('第2篇')
  await app.visit(`${notice(3)}`)
  await app.see('第3篇')
  await app.goBack()
  await app.see('第2篇')
  await app.reload()

  // False both when the viewer isn't in the document and when it is there but hidden.
  const picture = () => Boolean(app.frame.contentDocument!.querySelector('.van-image-preview')?.checkVisibility())
  await expect.poll(() => app.frame.contentDocument!.querySelector('[alt=地图]')).toBeTruthy()
  // The user taps twice while the picture viewer is still loading.
  app.frame.contentDocument!.querySelector<HTMLElement>('[alt=地图]')!.click()
  await app.tap('地图')
  await expect.poll(picture).toBe(true)
  await app.goBack()
  // The address is checked too: the step back must use itself up on the picture and leave notice 2
  // open.
  await expect.poll(async () => [picture(), await app.address()]).toEqual([false, notice(2)])
  await app.see('第2篇')
  // One more step must reach notice 1, so the double tap may not leave a second viewer to close,
  // and the reload must have kept the page below.
  await app.goBack()
  await app.see('第1篇')
})

test('going back on the first page closes an open picker, and then leaves the app', async () => {
  const app = await openApp('pages/subPages2/phoneBook/enterForm/enterForm')
  // The replaced function only counts calls, so the app stays open and can be checked after it
  // tried to leave.
  const left = vi.spyOn(app.window.history, 'back').mockImplementation(() => {})
  // Two rounds, because closeOverlay removes a closer when it runs it: a picker that opens again
  // needs a new one.
  for (const _ of 'ab') {
    await app.tap('请选择行业分类')
    await app.see('取消')
    await app.goBack()
    expect(app.text()).not.toContain('取消')
  }
  expect(left).not.toHaveBeenCalled()
  await app.goBack()
  await expect.poll(() => left.mock.calls.length).toBe(1)
})

const withoutPackets = (city: City) =>
  city.replies.set('&p=redpack&do=newRedPackInfo', () => Response.json({ errno: 0, data: {} }))

test('after a sign-in on the first page, going back from the home page leaves the app', async () => {
  // The empty address names no page, so the guest starts on the sign-in page.
  const app = await openApp('', withoutPackets, { guest: true })
  const left = vi.spyOn(app.window.history, 'back').mockImplementation(() => {})
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  await app.see('美食外卖')
  await app.goBack()
  await expect.poll(() => left.mock.calls.length).toBe(1)
  expect(app.text()).toContain('美食外卖')
})

test('after a sign-in, only the home page is left in the history', async () => {
  const app = await openApp('pages/mainPages/index/index', withoutPackets, { guest: true })
  await app.tap('我要开店')
  await app.see('微信登陆')
  expect(app.readStorage('currentPage')).toEqual({ route: 'pages/mainPages/Settled/Settled', options: {} })
  await app.tap('微信登陆')
  await app.tap('允许')
  await app.see('美食外卖')
  await expect.poll(app.addresses).toEqual(['pages/mainPages/index/index'])
})

/**
 * Shortens addresses to their last part but keeps a query, so pages/mainPages/index/index becomes
 * index.
 */
const open = async (app: Awaited<ReturnType<typeof openApp>>) =>
  (await app.addresses()).map((url) => url.split('/').at(-1))

test('going back from a page of the bottom menu ends at the home page', async () => {
  // A shared link also contains the sender's id.
  const app = await openApp('pages/mainPages/index/index?head_id=1002')
  for (const name of ['我的', '首页']) await app.tap(name)
  // The home page was opened anew in place of the one with head_id, whose query would show here.
  // isSame compares home pages by path only.
  expect(await open(app)).toEqual(['index'])
  await app.tap('我的')
  await app.reload()
  await app.goBack()
  await app.see('限时抢购')

  for (const name of ['同城信息', '我要发布', '首页']) await app.tap(name)
  // Home appears twice because replacePage only merges the new page with one directly below it,
  // and here that is pocketIInformant.
  expect(await open(app)).toEqual(['index', 'pocketIInformant', 'index'])
  await app.goBack()
  await app.see('我要发布')
  await app.goBack()
  await app.see('限时抢购')
  expect(await open(app)).toEqual(['index'])
})

test('going forward does not reopen a submitted form', async () => {
  const app = await openApp(notice(1), (city) => {
    city.notice(1).content = '<a href="pages/subPages2/blindDate/dynamics/edit">说说近况</a>'
  })
  await app.tap('说说近况')
  await app.type('请输入动态信息', '下雪了')
  await app.tap('发布')
  await app.see('审核中')
  // A negative count goes forward, to where the form would be if its history entry were still
  // reachable.
  await app.goBack(-1)
  expect([await open(app), app.text().includes('下雪了')]).toEqual([['myself'], true])
})

test('going back several pages cancels an open confirmation dialog', async () => {
  const app = await openApp('pages/mainPages/index/index')
  for (const name of ['我的', '设置', '注销']) await app.tap(name)
  await app.see('确认注销吗')
  // A single step would only close the dialog. Two steps leave the page, and the open question
  // must then count as a no.
  await app.goBack(2)
  await app.see('限时抢购')
  expect([await open(app), app.text().includes('确认注销吗')]).toEqual([['index'], false])
  // Leaving must not confirm the dialog, so no cancellation request may go out.
  expect(app.sent('&p=member&do=cancellation')).toEqual([])
})

test('going back one step closes an open picker, and two steps leave the form', async () => {
  const app = await openApp('pages/mainPages/index/index')
  const form = 'pages/subPages2/phoneBook/enterForm/enterForm'
  const state = async () => [app.getFieldValue('请输入店铺名称'), app.text().includes('取消'), await app.address()]
  for (const name of ['我的', '设置']) await app.tap(name)
  await app.visit(form)
  await app.type('请输入店铺名称', '南山茶馆')
  await app.tap('请选择行业分类')
  await app.see('取消')
  await app.goBack()
  await expect.poll(state).toEqual(['南山茶馆', false, form])

  await app.tap('请选择行业分类')
  // An unknown address must change nothing: the form and its open picker stay.
  await app.visit('pages/nowhere')
  await expect.poll(app.address).toBe(form)
  await app.see('取消')
  await app.goBack(2)
  // From the form, one step leads to the settings and the second to userCenter. The open picker
  // doesn't use up a step.
  await expect.poll(() => open(app)).toEqual(['index', 'userCenter'])
})

test('the browser asks before a reload if a form contains unsubmitted text', async () => {
  const app = await openApp('pages/subPages2/userInfo/userInfo')
  // dispatchEvent returns false once a listener has called preventDefault, which is how a page
  // asks the browser to warn. That works only on a cancelable event.
  const asks = () => !app.window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(asks()).toBe(false)
  await app.type('请输入姓名', '林小夏')
  expect(asks()).toBe(true)
  await app.tap('保存')
  // Saving sends the typed name, so the field no longer counts as unsent.
  expect(asks()).toBe(false)
})
