/*
 * Runs the chat pages inside the whole app against a demo city that plays the server, and checks
 * what the member sees, which requests go out and what remains in the storage. A test opens a
 * page, replaces replies of the server through `city.replies` where it needs a refusal or a
 * failure, types and taps, and lets time pass so that polls happen. The callback given to
 * `openApp` prepares the city for the opening, while replies set later affect only later requests.
 * Two addresses show the same conversation, and tests that cover both run once for each.
 */
import { expect, test } from 'vitest'
import { sendMessage } from '../../../demo/chat/messages'
import type { City } from '../../../demo/city/city'
import { resumes } from '../../../demo/jobs/resumes'
import { openApp } from '../../../test/app'
import { appState } from '../../app/state'
import { textToHtml } from './emoji'

/**
 * Drafts and unsent messages are stored under a key that `useConversation` joins from these four
 * values. Both addresses below share the query, so they share the key too.
 */
const query = 'other_party_id=1003&other_party_type=1&type=1&id='
const rich = `pagesA/instantMessenger/instantMessenger?${query}`
const plain = `pages/subPages/homepage/chat/chat?${query}`

test('message text is escaped, and a duplicate emoji code shows the first emoji', () => {
  appState.imgPrefix = '/i/'
  // Strips the styled `div` that `textToHtml` puts around its result, so the expectations show
  // only the converted text.
  const inside = (text: string) => textToHtml(text).match(/^<div[^>]*>(.*)<\/div>$/)![1]
  // `ok` is at position 89 of the code list, counted from 0, so its file is 100 + 89 = 189. `[]`
  // fits the pattern but is no code, so it stays as typed.
  expect(inside('<b>[ok]&[]')).toBe('&lt;b&gt;<img src="/i/emoji/189.gif">&amp;[]')
  // `礼物` is at positions 77, 113 and 119, and the first one gives 177. `彩带` is at 118, and files
  // from position 100 on are PNGs. The pattern excludes parentheses, so `[a(b)]` stays as it is.
  expect(inside('[礼物][彩带][a(b)][汗]')).toBe(
    '<img src="/i/emoji/177.gif"><img src="/i/emoji/218.png">[a(b)]<img src="/i/emoji/117.gif">',
  )
})

test.each([rich, plain])('a double tap on the send button sends and shows the message only once: %s', async (page) => {
  const app = await openApp(page)
  await app.see('对了，杯子你那边够吗？')
  await app.type(page === rich ? '请输入内容...' : '请输入内容', '够的，<i>都洗好了</i>')
  const send = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '发送')!
  // Both clicks happen without a pause between them. The first one empties the draft, so
  // `sendText` returns early on the second.
  send.click()
  send.click()
  await app.see('够的，<i>都洗好了</i>')
  // Three poll intervals give the server's copy time to arrive. It must replace the local message,
  // not appear beside it.
  for (let times = 0; times < 3; times++) await app.pass(5000)
  expect(app.sent('&p=im&do=send')).toHaveLength(1)
  // Splitting at a text that occurs once gives two parts.
  expect(app.text().split('够的，')).toHaveLength(2)
  expect(app.frame.contentDocument!.querySelectorAll('article')).toHaveLength(4)
  for (const text of app.frame.contentDocument!.querySelectorAll('.rich')) {
    expect(getComputedStyle(text).color).not.toBe(getComputedStyle(text.parentElement!).backgroundColor)
  }
})

test('an open chat keeps polling after a lost response, and stops after a refusal', async () => {
  const app = await openApp(rich)
  const asked = () => app.sent('&p=im&do=get').length
  const answer = (reply?: () => Response) =>
    reply ? app.city.replies.set('&p=im&do=get', reply) : app.city.replies.delete('&p=im&do=get')
  const before = asked()
  // A throwing reply acts like a broken connection. That counts as lost, not refused, so the next
  // poll is still scheduled.
  answer(() => {
    throw new TypeError('Failed to fetch')
  })
  await app.pass(5000)
  answer()
  await app.pass(5000)
  // One poll was lost and one was answered, which makes two more requests than before.
  expect(asked()).toBe(before + 2)
  answer(() => Response.json({ errno: 1, message: '对方已关闭聊天', data: '' }))
  await app.pass(5000)
  await app.see('对方已关闭聊天')
  // Without the refusal, this time would be enough for four more polls. The count may grow only by
  // the refused request itself.
  await app.pass(20_000)
  expect(asked()).toBe(before + 3)
})

test('a refused message returns to the input field, an unconfirmed message stays in the chat', async () => {
  let refuse!: (reply: Response) => void
  const app = await openApp(plain, (city) => {
    // The first send stays open until the test calls `refuse`. Meanwhile the second message waits
    // in the queue of `deliver` and makes no request.
    city.replies.set('&p=im&do=send', () => new Promise<Response>((done) => (refuse = done)))
  })
  await app.type('请输入内容', '在吗')
  await app.tap('发送')
  await app.type('请输入内容', '周末呢')
  await app.tap('发送')
  await app.type('请输入内容', '晚上来？')
  refuse(Response.json({ errno: 1, message: '发送太频繁' }))
  await app.tap('确定')
  // The refused text comes first, then the text that waited behind it, then the current draft, one
  // per line.
  expect(app.getFieldValue('请输入内容')).toBe('在吗\n周末呢\n晚上来？')

  app.city.replies.clear()
  // Here the server stores the message and only the response gets lost. The poll that follows
  // finds the stored copy, so no error appears.
  app.loseResponse('&p=im&do=send')
  await app.tap('发送')
  await app.see('晚上来？')
  expect([app.getFieldValue('请输入内容'), app.text().includes('没有收到结果')]).toEqual(['', false])
  // The first message has arrived, so the same text counts as a new message.
  await app.type('请输入内容', '在吗\n周末呢\n晚上来？')
  await app.tap('发送')
  // The three requests are the refused one, the one with the lost response and the last one. The
  // text that waited behind the refusal was never sent by itself.
  expect(app.sent('&p=im&do=send')).toHaveLength(3)
})

/**
 * Unlike `loseResponse`, this replaces the server's handling of the request, so nothing is stored
 * in the city.
 */
const fail = () => {
  throw new TypeError('Failed to fetch')
}

test.each([rich, plain])('an unsent message stays in its chat until a tap sends it again: %s', async (page) => {
  const app = await openApp('pages/subPages/homepage/private/private', (city) => {
    // An equal text from the same member is already on the server. It must not pass for the
    // delivery of the new one: only messages with an id above `after` count.
    sendMessage(city, { member: 1001 }, { member: 1003 }, 0, '在吗', false)
  })
  const unsent = () =>
    app
      .text()
      .match(/在吗|还在吗|发送中|未发送/g)
      ?.join(' ')
  await app.visit(page)
  for (const action of ['get', 'send']) app.city.replies.set(`&p=im&do=${action}`, fail)
  for (const text of ['在吗', '还在吗']) {
    await app.type(page === rich ? '请输入内容...' : '请输入内容', text)
    await app.tap('发送')
  }
  expect(unsent()).toBe('在吗 在吗 未发送 还在吗 未发送')
  await app.goBack()
  await app.reload()
  app.city.replies.clear()
  await app.visit(page)
  await app.see('还在吗')
  // The reload clears the memory of the app, so the unsent messages must come back from the
  // storage.
  expect(unsent()).toBe('在吗 在吗 未发送 还在吗 未发送')
  await app.tap('未发送', '还在吗')
  await app.tap('未发送')
  // `还在吗` was sent again first, so the server lists it before the second `在吗`.
  expect(unsent()).toBe('在吗 还在吗 在吗')
  // Two failed attempts and two successful ones.
  expect(app.sent('&p=im&do=send')).toHaveLength(4)
})

test('a message whose response was lost is shown once and never sent again', async () => {
  const app = await openApp('pages/subPages/homepage/private/private')
  await app.visit(plain)
  // Holding the response lets the test leave the chat while the message is still on its way.
  const answer = app.holdResponse('&p=im&do=send')
  app.loseResponse('&p=im&do=send')
  // The text is sent as `1 &lt; 2`. To recognise the server's copy, the app compares the text
  // inside the HTML, not the markup.
  await app.type('请输入内容', '1 < 2')
  await app.tap('发送')
  await app.see('发送中')
  await app.goBack()
  app.city.replies.set('&p=im&do=get', fail)
  answer()
  await app.visit(plain)
  // Sending again first polls for a stored copy. This poll fails, so nothing is sent and the mark
  // returns.
  await app.tap('未发送')
  await app.see('未发送')
  app.city.replies.clear()
  // Now the poll finds the stored copy and removes the unsent message before another request could
  // go out.
  await app.tap('未发送')
  expect([app.text().split('1 < 2').length, app.text().includes('未发送')]).toEqual([2, false])
  expect(app.sent('&p=im&do=send')).toHaveLength(1)
})

test("a message that reached the server before a reload isn't kept as unsent", async () => {
  const app = await openApp(plain)
  // With polling broken, the app can't learn that the message arrived, so it still counts as
  // unsent at the reload.
  app.city.replies.set('&p=im&do=get', fail)
  app.loseResponse('&p=im&do=send')
  await app.type('请输入内容', '周六来')
  await app.tap('发送')
  await app.see('未发送')
  app.city.replies.clear()
  await app.reload()
  await app.see('周六来')
  // The first poll after the reload finds the copy. Once the list is empty, the storage entry is
  // gone too.
  expect([app.text().includes('未发送'), app.readStorage('unsent')]).toEqual([false, null])
})

test('sending a message keeps the unsent messages of another browser tab', async () => {
  const app = await openApp(plain)
  const other = { id: 'other', mid: 1001, to: 'somebody', type: 0, content: '在吗', busy: false }
  // Writes past the app, as another tab would, so the list in the app's memory doesn't contain
  // this message. Saving must not overwrite it.
  app.frame.contentWindow!.localStorage.setItem('unsent', JSON.stringify([other]))
  await app.type('请输入内容', '周六来')
  await app.tap('发送')
  expect(app.readStorage('unsent')).toEqual([other])
})

test('a sign-out deletes the unsent messages of the member', async () => {
  const app = await openApp(plain, (city) => city.replies.set('&p=im&do=send', fail))
  await app.type('请输入内容', '钥匙在花盆下面')
  await app.tap('发送')
  await app.see('未发送')
  await app.visit('pages/mainPages/userset/userset')
  await app.tap('退出登录')
  expect(app.readStorage('unsent')).toBeNull()
  for (const name of ['授权登录', '授权登录', '允许']) await app.tap(name)
  await app.visit(plain)
  await app.see('陈小满')
  expect(app.text()).not.toContain('钥匙')
})

test('unsent messages remain after an expired sign-in, even if the app restarts', async () => {
  const storage = { wechatOpenid: 'mine' }
  const app = await openApp(plain, (city) => city.replies.set('&p=im&do=send', fail), { storage })
  await app.type('请输入内容', '钥匙在花盆下面')
  await app.tap('发送')
  await app.see('未发送')
  // The server now expects another token than the one the app holds, which ends the sign-in
  // without a sign-out.
  Object.assign(app.city.members[0], { openid: 'mine', token: 'a newer one' })
  // The second start shows that the first one didn't drop the messages while nobody was signed in.
  for (let starts = 0; starts < 2; starts++) await app.reload()
  await app.visit('pages/mainPages/login/login')
  for (const name of ['微信登陆', '允许']) await app.tap(name)
  await app.visit(plain)
  await app.see('钥匙在花盆下面')
  expect(app.readStorage('unsent')).toMatchObject([{ mid: 1001 }])
})

test('text typed after the sign-in has expired remains after a new sign-in', async () => {
  const app = await openApp(rich, undefined, { storage: { wechatOpenid: 'mine' } })
  await app.type('请输入内容...', '周六来')
  Object.assign(app.city.members[0], { openid: 'mine', token: 'a newer one' })
  app.city.replies.set('&p=im&do=get', () => Response.json({ errno: 2 }))
  await app.pass(6000)
  app.city.replies.clear()
  // This change comes after the failed poll, so it must reach the draft storage as well to survive
  // the sign-in.
  await app.type('请输入内容...', '周六来，带上杯子')
  for (const name of ['发名片', '微信登陆', '允许']) await app.tap(name)
  expect(app.getFieldValue('请输入内容...')).toBe('周六来，带上杯子')
})

test('a business card that the server refuses is left out without an error', async () => {
  const prepare = (city: City) => {
    sendMessage(city, { member: 1003 }, { member: 1001 }, 3, '1', false)
    city.replies.set('&p=citycard&do=cardInfo', () =>
      Response.json({ errno: 1, message: '仅会员可见，请开通会员', tocard: 1 }),
    )
  }
  // The `null` entry in the stored list must not stop the chat from opening.
  const app = await openApp(rich, prepare, { storage: { unsent: [null] } })
  await app.see('对了，杯子你那边够吗？')
  // A business card that the server refuses shows no error message, even if it arrives right after a tap.
  await app.tap('表情')
  sendMessage(app.city, { member: 1003 }, { member: 1001 }, 3, '1', false)
  await app.pass(6000)
  // One request for each card message. The count proves that the app did ask, so the missing texts
  // below mean something.
  expect(app.requests.filter(({ action }) => action.includes('cardInfo'))).toHaveLength(2)
  expect([app.text().includes('会员'), app.text().includes('个人名片')]).toEqual([false, false])
})

test('a member without a business card is sent to the form that creates one', async () => {
  const app = await openApp(rich, (city) => {
    city.replies.set('&p=citycard&do=myCard', () => Response.json({ errno: 0, data: { list: [] } }))
  })
  for (const name of ['发名片', '确定']) await app.tap(name)
  expect(await app.address()).toContain('formcard/formcard')
})

test('a selected business card is sent, and an opened chat loses its unread badge', async () => {
  const app = await openApp('pages/subPages/homepage/private/private')
  await app.see('对了，杯子你那边够吗？')
  await app.tap('陈小满')
  await app.tap('发名片')
  await app.tap('选定了')
  await app.see('个人名片')
  // Form fields arrive as texts: `3` is the message type of a card, and `content` holds its id.
  expect(app.sent('&p=im&do=send')).toMatchObject([{ type: '3', receive_id: '1003', content: '1' }])
  await app.goBack()
  // Covered pages stay in the document, so the search is limited to the page on top.
  const row = [...app.frame.contentDocument!.querySelectorAll('.page:not(.covered) .card')].find((one) =>
    one.textContent!.includes('陈小满'),
  )!
  expect(row.querySelector('b')).toBeNull()
})

test('a resume that was created from the chat can be sent right after', async () => {
  const app = await openApp(rich)
  await app.tap('发简历')
  await app.see('您尚未创建简历')
  await app.tap('确定')
  // Stands in for filling in the form: the first resume of the city now belongs to the member. The
  // next tap must ask the server again.
  resumes(app.city)[0].mid = 1001
  await app.goBack()
  await app.tap('发简历')
  await app.tap('确定')
  await app.see('个人简历')
})

test('the newest message stays visible when cards load or the input field grows', async () => {
  const app = await openApp(rich, (city) => {
    // Cards load their content after the message list is shown, so the page grows after the first
    // scroll to the end.
    for (let card = 0; card < 8; card++) sendMessage(city, { member: 1001 }, { member: 1003 }, 3, '1', false)
    sendMessage(city, { member: 1003 }, { member: 1001 }, 0, '这么多名片！', false)
  })
  await app.see('个人名片')
  const newest = () => [...app.frame.contentDocument!.querySelectorAll('article')].at(-1)!.getBoundingClientRect()
  await expect.poll(() => newest().bottom).toBeLessThan(app.window.innerHeight)
  app.frame.style.height = '400px'
  await app.type('请输入内容...', '一\n二\n三\n四')
  const box = app.frame.contentDocument!.querySelector('form')!
  // The newest message must end at or above the upper edge of the input form, even with four lines
  // in a low window.
  await expect.poll(() => newest().bottom - box.getBoundingClientRect().top).toBeLessThanOrEqual(0)
})

test('pictures from other servers load only after a tap', async () => {
  // `is_my: 1` marks a message from the other side.
  const sent = { id: 1, type: 1, is_my: 1, content: 'https://spy.invalid/1.png' }
  const app = await openApp('pages/subPages/homepage/private/private', (city) => {
    city.member(1003).avatar = 'https://spy.invalid/2.png'
  })
  const shown = () => app.frame.contentDocument!.querySelector('img[src*="spy.invalid"]')
  await app.see('对了，杯子你那边够吗？')
  expect(shown()).toBeNull()
  await app.visit(rich)
  await app.see('对了，杯子你那边够吗？')
  expect(shown()).toBeNull()
  app.city.replies.set('&p=im&do=get', () => Response.json({ errno: 0, data: { list: [sent], total: 1 } }))
  await app.visit(`${rich}&`)
  await app.see('查看 spy.invalid 的图片')
  expect(shown()).toBeNull()
  // Watching starts before the tap, because a search afterwards could miss a picture that exists
  // only for a moment.
  const asked = new Promise((done) => {
    new MutationObserver(() => shown() && done(true)).observe(app.frame.contentDocument!, {
      childList: true,
      subtree: true,
    })
  })
  await app.tap('查看 spy.invalid 的图片')
  // The preview has opened. It closes at once, because the picture can't load.
  expect(await asked).toBe(true)
})

test('all messages that arrive between two polls appear in the correct order', async () => {
  const app = await openApp(rich)
  await app.see('对了，杯子你那边够吗？')
  // So many messages may fill several pages. `loadNew` then goes back page by page until it meets
  // a known id, and puts each older page in front.
  for (let number = 1; number <= 40; number++)
    sendMessage(app.city, { member: 1003 }, { member: 1001 }, 0, `第${number}句`, false)
  await app.pass(5000)
  await app.see('第40句')
  expect(app.text().match(/第\d+句/g)).toEqual(Array.from({ length: 40 }, (_, at) => `第${at + 1}句`))
})

test.each([rich, plain])('scrolling to the top of a chat loads the older messages: %s', async (page) => {
  const app = await openApp(page, (city) => {
    for (let number = 1; number <= 40; number++)
      sendMessage(city, { member: 1003 }, { member: 1001 }, 0, `第${number}句`, false)
  })
  await app.see('第40句')
  const body = app.window.document.querySelector('.page-body')!
  // The closing `句` matters: `第10句` doesn't contain `第1句`. The loop ends only when the very first
  // message is loaded.
  while (!app.text().includes('第1句')) {
    body.scrollTo(0, 0)
    await app.settle()
  }
})

test('the second picture is sent only after the response to the first', async () => {
  const answers: (() => void)[] = []
  // Builds a reply that stays pending until the test takes its function from `answers` and calls
  // it.
  const later = (reply: object) => () =>
    new Promise<Response>((done) => answers.push(() => done(Response.json({ errno: 0, ...reply }))))
  const app = await openApp('pages/subPages/homepage/private/private', (city) => {
    city.replies.set('&p=im&do=send', later({}))
  })
  await app.tap('陈小满')
  const answer = async () => {
    answers.shift()!()
    await app.settle()
  }
  const sent = () => app.sent('&p=im&do=send').length
  for (const name of ['1.png', '2.png']) await app.choose('发图片', name)
  // The second picture waits in the queue, because `deliver` starts a message only when the one
  // before has finished.
  expect(sent()).toBe(1)
  await answer()
  expect(sent()).toBe(2)
})

test('going back during a picture upload cancels the upload and keeps the typed text', async () => {
  const app = await openApp('pages/subPages/homepage/private/private', (city) => {
    // This promise never settles, so the upload is still running when the member goes back.
    city.replies.set('&do=uploadFiles', () => new Promise(() => {}))
  })
  await app.tap('陈小满')
  await app.type('请输入内容...', '晚上来？')
  await app.choose('发图片', '1.png')
  await app.see('上传中...')
  await app.goBack()
  // The field can still be read, so going back ended only the upload and left the chat open.
  expect([app.getFieldValue('请输入内容...'), app.text().includes('上传中...')]).toEqual(['晚上来？', false])
})

test('unsent pictures, cards and texts stay in the chat when new messages arrive', async () => {
  // The server hasn't said yet who the member is.
  const app = await openApp(rich, ({ replies }) => replies.set('&p=member&do=memberInfo', fail))
  const { city } = app
  await app.choose('发图片', '1.png')
  // The first picture has already been sent. From here on, sending, polling and loading cards all
  // fail.
  for (const action of ['&p=im&do=send', '&p=im&do=get', '&p=citycard&do=cardInfo']) city.replies.set(action, fail)
  await app.choose('发图片', '2.png')
  await app.tap('发名片')
  await app.tap('选定了')
  await app.type('请输入内容...', '看到了吗')
  await app.tap('发送')
  const unsent = () => app.text().match(/个人名片|看到了吗|未发送/g)
  // The first mark belongs to the picture, which has no text of its own.
  expect(unsent()).toEqual(['未发送', '个人名片', '未发送', '看到了吗', '未发送'])
  city.replies.clear()
  // The member's own picture arrives, but under another file name. Files are compared by the last
  // part of their address, so it must not remove the unsent picture.
  sendMessage(city, { member: 1001 }, { member: 1003 }, 1, '/another.png', false)
  await app.pass(5000)
  await app.pass(5000)
  expect(unsent()).toEqual(['未发送', '个人名片', '未发送', '看到了吗', '未发送'])
})

test('an unfinished message is kept as a draft for its own chat', async () => {
  const app = await openApp('pages/subPages/homepage/private/private')
  await app.tap('陈小满')
  await app.type('请输入内容...', '几点')
  await app.goBack()
  // Another party gives another storage key, so this chat starts without a draft.
  await app.visit(rich.replace('1003', '1004'))
  expect(app.getFieldValue('请输入内容...')).toBe('')
  await app.visit(rich)
  expect(app.getFieldValue('请输入内容...')).toBe('几点')
})

test('a refused chat redirects only once, and shows the reason when the member returns', async () => {
  const app = await openApp('pages/subPages/homepage/private/private', (city) => {
    // Every poll gets this refusal with an address, but only the first request may redirect. Later
    // ones are quiet.
    city.replies.set('&p=im&do=get', () =>
      Response.json({
        errno: 1,
        message: '对方已将您拉黑',
        data: { url: 'pages/mainPages/noticeDetail/noticeDetail?id=1' },
      }),
    )
  })
  await app.visit(rich)
  await app.tap('确定')
  await app.see(app.city.notices[0].title)
  await app.goBack()
  // Returning to the chat polls again. The refusal now appears in the chat itself and opens no
  // page.
  await app.see('对方已将您拉黑')
  await app.goBack()
  await app.see('周伯面馆')
})
