/*
 * Checks what the user sees, and what the caller gets, after each kind of server response: the
 * outcome, the dialogs, the open pages and the stored session. `fetch` is replaced by a stub that
 * notes the request in `sent` and answers with `reply`, so a test sets `reply`, sends an action
 * and then looks at the prompts, the page stack and storage. Most of this goes through `ask`,
 * which also accepts the dialogs that would otherwise hold up the outcome. The goods page is the
 * one open page when a test starts, unless the test opens others.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { openInitialPages } from '@/platform/history'
import { openPage, openPages, relaunch } from '@/platform/pageStack'
import { answerModal, prompts } from '@/platform/prompts'
import { type RecordKey, readStorage, writeStorage } from '@/platform/storage'
import { postAction, type ReplyEnvelope, sendRequest } from './requests'
import { signOut } from './session'
import { signInWithToken } from './signIn'
import { appState } from './state'
import { loadWords } from './words'

const areas = import.meta.glob('../features/*/pages.ts', { eager: true, import: 'default' })
openInitialPages(Object.values(areas).flat() as Parameters<typeof openInitialPages>[0], 'pages/mainPages/login/login')

const membership = 'pages/mainPages/memberCard/getMembership/getMembership'
const detail = 'pages/subPages/goods/index'
const home = 'pages/mainPages/index/index'
const sent: { url: string; fields: Record<string, string> }[] = []

/** The server's next response: an envelope, or a complete `Response`. */
let reply: Partial<ReplyEnvelope> | Response

// Storage, dialogs and pages start afresh here, but `appState` and `reply` keep their values from
// one test to the next. A test that changes `appState` in a way that others would notice has to
// restore it.
beforeEach(() => {
  localStorage.clear()
  sent.length = 0
  prompts.modals.length = 0
  relaunch('pages/mainPages/index/index')
  relaunch(detail)
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    sent.push({ url, fields: Object.fromEntries(init.body as URLSearchParams) as Record<string, string> })
    // An envelope is wrapped in a new `Response` for each request, so it can answer several. The
    // body of a ready-made `Response` can be read once, so a test has to assign a new one before
    // each request.
    return reply instanceof Response ? reply : Response.json(reply)
  })
})

/** Posts an action and confirms all dialogs. Returns the outcome, the texts of the dialogs and the open pages. */
async function ask(action: string) {
  const shown: string[] = []
  let became: string | undefined
  // Not awaited, because a refusal is settled only after its dialog has closed, and the loop below
  // is what closes it.
  void sendRequest(action).then((outcome) => {
    outcome.lost?.showMessage()
    became = Object.keys(outcome).join()
  })
  // `became` is compared with `undefined` because an empty outcome gives '', which also counts as
  // settled. The loop goes on while dialogs are open, since a lost response shows its dialog after
  // the outcome has arrived.
  while (became === undefined || prompts.modals.length) {
    const [modal] = prompts.modals
    if (modal) {
      // Parts that a dialog doesn't set are dropped, so a plain refusal reads "title|text", and an
      // offer also lists its two buttons.
      shown.push([modal.title, modal.text, modal.cancel, modal.confirm].filter(Boolean).join('|'))
      answerModal(true)
    }
    // A timer runs after the pending promise callbacks, so the response and the next dialog can
    // get through between two rounds. With fake timers this would wait forever, so tests that use
    // them call `postAction` directly.
    await new Promise((done) => setTimeout(done))
  }
  return { became, shown: shown.join(), pages: openPages.map((page) => page.url).join() }
}

test('each request contains the common fields, and encodes lists and records', async () => {
  reply = { errno: 0 }
  writeStorage('tavrel_user_token', 't1')
  appState.aid = '7'
  // Runs even if an expectation fails, so the agent's id can't leak into later tests.
  onTestFinished(() => {
    appState.aid = ''
  })
  writeStorage('dating_head_id', 'a&b')
  // Names that belong to the app or to the address of the action. The body must keep the app's own
  // `token` and `aid`, and leave out `i`, `p` and `do`.
  const never = { token: 'mine', aid: 3, i: 2, p: 'member', do: 'createTransfer' }
  // A list of plain values is joined with commas, a list of records becomes JSON, `undefined` is
  // left out, and `null` is sent as an empty text.
  await postAction('&do=X', { ...never, ids: [1, 2], rows: [{ id: 1 }], none: undefined, empty: null })
  // Only the digits of the agent's id are expected in the request: "1,2" arrives as "12".
  appState.aid = '1,2'
  await postAction('&p=dating&do=Y')
  expect(sent[0].fields).toEqual({
    wxapp_id: '1',
    aid: '7',
    token: 't1',
    source: '3',
    ids: '1,2',
    rows: '[{"id":1}]',
    empty: '',
  })
  expect(sent[1].fields.aid).toBe('12')
  // The inviter of the dating pages travels in the address, where its "&" has to be encoded, or it
  // would start another parameter.
  expect(sent[1].url).toMatch(/uniapp\.php\?i=1&p=dating&do=Y&dating_head_id=a%26b$/)
})

const said = (text: string, rest = '') => `友情提示|${text}${rest}`
const open = '|确认|开通'

// Each row has an action, the response, and what differs from the defaults: no outcome, no dialog,
// and the goods page still open. `became: 'refused'` marks rules with `toCaller`; the others
// handle the refusal themselves. In the row for `seeMemberInfo`, the follow-up request for the
// plans gets the same refusal, so `is_vip` is missing and the page of plans opens.
test.each<[string, Partial<ReplyEnvelope>, { became?: string; shown?: string; pages?: string }]>([
  ['&do=X', { errno: 0 }, { became: 'done' }],
  ['&do=X', { errno: '0' as never }, {}],
  ['&do=X', { errno: 0, relogin: '1' }, { became: 'forMembers' }],
  ['&do=X', { errno: 7 }, {}],
  ['&do=X', { errno: 1, message: '库存不足' }, { became: 'refused', shown: said('库存不足') }],
  [
    '&do=X',
    { errno: 1, message: '已结束', url: 'pages/subPages/coupon/coupon?a=1' },
    { became: 'refused', shown: said('已结束'), pages: 'pages/subPages/coupon/coupon?a=1' },
  ],
  // Operators type links by hand: some contain spaces, some open a web site or the current page.
  [
    '&do=X',
    { errno: 1, message: '已结束', url: ' pages/subPages/coupon/coupon ' },
    { became: 'refused', shown: said('已结束'), pages: 'pages/subPages/coupon/coupon' },
  ],
  [
    '&do=X',
    { errno: 1, message: '已结束', url: 'https://city.test/end' },
    {
      became: 'refused',
      shown: said('已结束'),
      pages: 'pages/subPages/webview/webview?urlsrc=https%3A%2F%2Fcity.test%2Fend',
    },
  ],
  ['&do=X', { errno: 1, message: '已结束', url: ` /${detail}` }, { became: 'refused', shown: said('已结束') }],
  ['&p=member&do=phoneDecrypt', { errno: 1, message: '失败' }, { became: 'refused' }],
  ['&do=X', { errno: 1, message: '已被绑定', mergeflag: 1 }, { became: 'refused' }],
  [
    '&do=X',
    { errno: 1, message: '请先绑定手机号' },
    { shown: '请先绑定手机号', pages: `${detail},pages/subPages2/cleanCustom/bindingPhone` },
  ],
  [
    '&do=X',
    { errno: 1, message: '此商品会员特供，请先开通会员' },
    { shown: '温馨提示|此商品会员特供，请先开通会员|取消', pages: `${detail},${membership}` },
  ],
  [
    '&do=X',
    { errno: 1, message: '请先设置配送地址', data: { url: 'pages/subPages/receivingAddress/receivingAddress' } },
    {
      shown: said('请先设置配送地址'),
      pages: `${detail},pages/subPages/receivingAddress/receivingAddress?types=ptpsdz`,
    },
  ],
  ['&do=X', { errno: 1, message: '会员可见', tocard: '1' }, { shown: said('会员可见', open), pages: membership }],
  ['&do=X', { errno: 1, message: '去', toperson: 1 }, { pages: 'pages/mainPages/userCenter/userCenter' }],
  [
    '&do=X',
    { errno: 1, message: '功能已关闭，无法进行此操作', data: { url: '/pages/mainPages/index/index' } },
    { shown: said('功能已关闭，无法进行此操作'), pages: 'pages/mainPages/index/index' },
  ],
  ['&p=distribution&do=applyCondition', { errno: 1, message: '没有资格' }, { became: 'refused' }],
  ['&p=distribution&do=disApply', { errno: 1, message: '没有资格' }, { became: 'refused', shown: said('没有资格') }],
  [
    '&p=distribution&do=index',
    { errno: 1, message: '还不是', data: { url: 'pages/subPages/dealer/apply/apply' } },
    { became: 'refused', pages: 'pages/subPages/dealer/apply/apply' },
  ],
  [
    '&p=distribution&do=index',
    { errno: 1, data: { url: 'pages/subPages/dealer/apply/apply', mustmobile: 1 } },
    { became: 'refused' },
  ],
  [
    '&p=dating&do=memberList',
    { errno: 1, message: '请完善资料', data: { is_perfect: '1' } },
    { shown: said('请完善资料'), pages: 'pages/subPages2/blindDate/form/userInfo' },
  ],
  [
    '&p=dating&do=seeMemberInfo',
    { errno: 1, message: '次数已用完' },
    { became: 'refused', shown: said('次数已用完'), pages: 'pages/subPages2/blindDate/member/open' },
  ],
])('%s shows the expected message and page after the response %o', async (action, envelope, expected) => {
  // The offer to bind a phone number depends on `flag074`. Without it, that refusal would fall to
  // the last rule, which returns it to the caller.
  writeStorage('TextSubstitution', { flag074: '1' })
  loadWords()
  reply = envelope
  expect(await ask(action)).toEqual({ became: '', shown: '', pages: detail, ...expected })
})

// Away from the page that sent the request, `lead` doesn't run. The membership offer therefore
// loses its two buttons and keeps the plain title, and a rule without a dialog shows nothing.
test.each<[string, Partial<ReplyEnvelope>, string]>([
  ['&do=X', { errno: 1, message: '已结束', url: membership }, said('已结束')],
  ['&do=X', { errno: 1, message: '会员可见', tocard: 1 }, said('会员可见')],
  ['&p=dating&do=memberList', { errno: 1, message: '请完善资料', data: { is_perfect: 1 } }, said('请完善资料')],
  ['&do=X', { errno: 1, toperson: 1 }, ''],
])('%s does not open a page after the response %o if another page is on top', async (action, envelope, shown) => {
  reply = envelope
  // `ask` sends the request before its first wait, so the request belongs to the goods page, and
  // the home page opens before the response is handled.
  const asked = ask(action)
  openPage(home)
  expect(await asked).toMatchObject({ shown, pages: `${detail},${home}` })
})

// The second value is the page expected on top of the one with typed text. Only the membership
// offer opens one, because the user has agreed to it.
test.each<[Partial<ReplyEnvelope>, string]>([
  [{ url: home }, ''],
  [{ toperson: 1 }, ''],
  [{ message: '功能已关闭，无法进行此操作', data: { url: home } }, ''],
  [{ tocard: 1 }, membership],
])('a page with typed text stays open after the refusal %o', async (envelope, above) => {
  const type = () => openPages.at(-1)!.typed.add(Object.assign(document.createElement('textarea'), { value: '出租' }))
  reply = { errno: 1, message: '发布已关闭', ...envelope }
  type()
  const pages = () => openPages.map(({ url }) => url)
  // The row with `toperson` has no dialog of its own. The message appears all the same, since the
  // user would otherwise not learn why nothing happened.
  expect((await ask('&do=X')).shown).toContain(reply.message)
  expect(pages()).toEqual([detail, above].filter(Boolean))
  if (above) return
  // Now the typed text is on a page further down. `follow` has to replace the top page instead of
  // relaunching, which would close the page with the text.
  openPage('pages/subPages/coupon/coupon')
  await ask('&do=X')
  expect(pages()[0]).toBe(detail)
})

test('two pages that redirect to each other do not trap the user in a loop', async () => {
  reply = { errno: 1, message: '已关闭', url: home }
  await ask('&do=X')
  reply = { errno: 1, message: '已关闭', url: detail }
  await ask('&do=Y')
  // The first refusal opened the home page, which is now in `ledTo` and untouched, so the second
  // refusal can't lead back to the goods page. A tap lifts that block.
  expect(openPages.map(({ url }) => url)).toEqual([home])
  openPages[0].touched = true
  await ask('&do=Y')
  expect(openPages.map(({ url }) => url)).toEqual([detail])
})

test('a dating member who already has a plan is not sent to the purchase page', async () => {
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json(url.includes('vipList') ? { errno: 0, data: { is_vip: 1 } } : { errno: 1, message: '已离开' }),
  )
  expect(await ask('&p=dating&do=seeMemberInfo')).toMatchObject({ became: 'refused', pages: detail })
})

test('the same refusal of several requests shows only one message', async () => {
  reply = { errno: 1, message: '店铺已打烊', url: home }
  const both = Promise.all([sendRequest('&do=one'), sendRequest('&do=two')])
  await expect.poll(() => prompts.modals).toHaveLength(1)
  answerModal(true)
  // Both callers get the refusal, although the user answered a single dialog.
  expect(await both).toMatchObject([{ refused: reply }, { refused: reply }])
  expect(prompts.modals).toHaveLength(0)
  expect(openPages.map((page) => page.path)).toEqual([home])

  // The home page above was opened by a refusal and would block the next one. Opening it anew
  // gives a page that isn't in `ledTo`.
  relaunch(home)
  // A message of `null` counts as empty. No dialog opens, but the page that the refusal names
  // still does.
  reply = { errno: 1, message: null as never, url: detail }
  expect(await ask('&do=X')).toEqual({ became: 'refused', shown: '', pages: detail })
})

test("a sign-out deletes the member's stored data, and a sign-in needs a token", async () => {
  reply = { errno: 0, data: { mid: 1 } }
  const platform = { agencyData: { aid: '7' }, cityList: [{ id: 1 }], head_id: '51' }
  const member = { checkStoreid: 3, orderInfos: { id: 4 }, userinfo: { mid: 2 }, tavrel_user_token: 'old' }
  for (const [key, value] of Object.entries({ ...platform, ...member })) writeStorage(key as RecordKey, value)
  signOut()
  expect(Object.keys(localStorage).sort()).toEqual(Object.keys(platform).sort())

  expect(await signInWithToken(undefined)).toBe(undefined)
  expect([readStorage('tavrel_user_token'), prompts.modals.pop()?.text]).toEqual([undefined, '网络请求出错'])
  expect(await signInWithToken('new')).toBe('new')
  expect(readStorage('userinfo')).toEqual({ mid: 1 })
  // Two requests, both with the new token: the attempt without a token sent none.
  expect(sent.map((one) => one.fields.token)).toEqual(['new', 'new'])
})

// The result tells the two cases apart: 'back' if the member is the one still in `appState`,
// otherwise the new token.
test.each([
  [1, ['会计']],
  [2, undefined],
])('a sign-in keeps the stored searches only if the same member returns: member %i', async (mid, kept) => {
  reply = { errno: 0, data: { mid } }
  writeStorage('workSeachList', ['会计'])
  appState.member = { mid: 1 } as typeof appState.member
  expect(await signInWithToken('new')).toBe(kept ? 'back' : 'new')
  expect([readStorage('userinfo'), readStorage('workSeachList')]).toEqual([{ mid }, kept])
})

test("an unreadable response opens a dialog, a missing response doesn't", async () => {
  reply = new Response('<h1>Bad gateway</h1>', { status: 502 })
  expect(await ask('&do=GetAid')).toMatchObject({ became: 'lost', shown: said('网络请求出错:&do=GetAid') })
  // Valid JSON, but a list instead of an envelope, so it counts as unreadable.
  reply = new Response('[]')
  expect(await ask('&do=X')).toMatchObject({ became: 'lost', shown: said('网络请求出错:&do=X') })
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no connection')))
  expect(await ask('&do=X')).toMatchObject({ became: 'lost', shown: '' })
})

test('an expired sign-in deletes the session, unless the member has signed in again since', async () => {
  for (const [action, late] of [
    ['&do=X', { errno: 2 }],
    ['&do=X', { errno: 5 }],
    ['&p=member&do=memberInfo', { errno: 0, data: { mid: 1 } }],
  ] as const) {
    writeStorage('tavrel_user_token', 'old')
    writeStorage('userinfo', { mid: 2 })
    reply = late
    const asked = postAction(action)
    // The token changes while the request is under way. The late response belongs to the old
    // session, so it may neither delete the new token nor overwrite `userinfo`.
    writeStorage('tavrel_user_token', 'new')
    await asked
    expect([readStorage('tavrel_user_token'), readStorage('userinfo'), openPages.length]).toEqual([
      'new',
      { mid: 2 },
      1,
    ])
  }
  reply = { errno: 2 }
  expect(await ask('&do=X')).toMatchObject({ became: 'forMembers', pages: detail })
  expect(readStorage('tavrel_user_token')).toBe(undefined)
})

test('several responses that require a new sign-in open only one sign-in page', async () => {
  vi.useFakeTimers()
  openPages[0].touched = true
  reply = { errno: 5 }
  await Promise.all([postAction('&do=X'), postAction('&do=Y')])
  vi.advanceTimersByTime(1100)
  await postAction('&do=X')
  expect(openPages.map((page) => page.path)).toEqual([detail, 'pages/mainPages/login/login'])
  relaunch(detail)
  openPages[0].touched = true
  // Once the sign-in page is gone and time has passed, another expired response has to open it
  // again.
  vi.advanceTimersByTime(1100)
  await postAction('&do=X')
  expect(openPages).toHaveLength(2)
  vi.useRealTimers()
})

test('a broken server causes only one error message, and quiet requests cause none', async () => {
  vi.stubGlobal('fetch', async () => new Response('<h1>502</h1>', { status: 502 }))
  // Neither dialog is answered here, so `postAction` must not wait for the user after a lost
  // response, or the loop would never end.
  for (const action of ['&do=one', '&do=two']) await postAction(action)
  expect(prompts.modals).toHaveLength(1)
  answerModal(true)
  await Promise.resolve()
  const { lost } = await sendRequest('&do=three', {}, { quiet: true })
  // For a quiet request, even an explicit call of `showMessage` opens no dialog.
  lost!.showMessage()
  reply = { errno: 1, message: '已结束', url: membership }
  vi.stubGlobal('fetch', async () => Response.json(reply))
  expect(await sendRequest('&do=four', {}, { quiet: true })).toMatchObject({ refused: reply })
  expect([prompts.modals, openPages.length]).toEqual([[], 1])
})
