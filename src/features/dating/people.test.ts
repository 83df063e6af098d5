/*
 * Tests how members find, unlock and like dating profiles, and what happens when their own profile
 * is rejected. The demo city can be changed before the app opens, in the callback of `openApp`, or
 * later through `app.city`. Checks compare what the page shows with what was requested and stored,
 * because a page could look right while sending the wrong filter or using up a plan twice.
 */
import { expect, test } from 'vitest'
import { findInteraction, getPerson, interactions, people } from '../../../demo/dating/data'
import { openApp } from '../../../test/app'

const dating = 'pages/subPages2/blindDate'
type App = Awaited<ReturnType<typeof openApp>>
/** Returns the fields of all requests for an action. The action may continue with parameters. */
const sent = (app: App, name: string) =>
  app.requests.filter(({ action }) => action.includes(`&do=${name}`)).map(({ fields }) => fields)

test('a member with a dating plan can unlock the hidden data of a profile permanently', async () => {
  const hidden = 13103
  // The link that members share from their own page.
  const app = await openApp(`${dating}/member/detail?id=${hidden}&is_self=true`)
  // The true values come from the demo data, so the test can prove that they are absent from the
  // page before the unlock.
  const { phone, weight } = getPerson(app.city, hidden).profile
  // Includes blurred text, which a user could copy.
  const there = () => app.frame.contentDocument!.querySelector('.page:not(.covered)')!.textContent
  await app.see('写代码，养猫')
  expect(there()).not.toContain(`${weight}Kg`)
  await app.tap('联系TA')
  expect(there()).toContain('解锁后可见')
  expect(there()).not.toContain(phone)
  expect(there()).not.toContain('复制')
  expect(app.sent('&p=dating&do=dynamicList')).toEqual([])

  await app.tapLast('查看资料')
  await app.see('开通会员后可以查看对方的资料')
  await app.tap('确定')
  await app.see('未开通')
  await app.tap('三次卡')
  await app.tap('立即支付')
  for (const name of ['余额支付', '确认支付', '确定']) await app.tap(name)
  await app.pass(2000)
  // Going back skips the cashier.
  await app.goBack()
  await app.see('剩余次数：3')

  await app.visit(`${dating}/member/detail?id=${hidden}`)
  await app.tapLast('查看资料')
  await app.see('私信')
  await app.tap('联系TA')
  await app.see(phone)

  await app.visit(`${dating}/personal`)
  // Three uses were bought and one profile was unlocked: 3 - 1 = 2.
  await app.see('剩余次数：2')
  await app.visit(`${dating}/member/detail?id=${hidden}`)
  // The page is opened anew here, so the weight is visible because the unlock was stored, not
  // because an earlier page remembered it.
  await app.see(`${weight}Kg`)
  await app.see('私信')
  expect(app.text()).not.toContain('查看资料')
})

test('unlocking a profile works despite a lost response, and empty contacts need no unlock', async () => {
  // Member 13101 gets a plan with three uses, while profile 13103 loses its contact details and
  // its vehicle. The row 车型 must then be missing altogether.
  const app = await openApp(`${dating}/member/detail?id=13103`, (city) => {
    getPerson(city, 13101).plan = { uses: 3 }
    Object.assign(getPerson(city, 13103).profile, { phone: '', wechat_number: '', qq_number: '', vehicle: '' })
  })
  expect(app.frame.contentDocument!.querySelector('dl')!.textContent).not.toContain('车型')
  await app.tap('联系TA')
  await app.see('暂无联系方式')
  // The profile isn't unlocked yet, but with no contact details there is nothing to hide.
  expect(app.frame.contentDocument!.querySelector('main .locked')).toBeNull()
  await app.tap('基础资料')
  app.loseResponse('seeMemberInfo')
  await app.tap('查看资料', '姓名')
  await app.see('私信')
  expect(app.text()).not.toContain('查看资料')
  // The server counted the unlock before its response was lost. A second attempt that was counted
  // again would leave 1.
  expect(getPerson(app.city, 13101).plan).toEqual({ uses: 2 })
})

test('adding a dating profile to the favourites succeeds even if the response is lost', async () => {
  const app = await openApp(`${dating}/member/detail?id=13103`)
  app.loseResponse('&do=collectionOperation')
  await app.tap('收藏(0)')
  await app.see('取消收藏(1)')
})

test('the member list combines its filters and starts with the filter from the link', async () => {
  const app = await openApp(`${dating}/member/all?get_type=2`)
  const asked = () => sent(app, 'homeList').at(-1)
  // `get_type` comes from the link, and the other filters go out with their defaults in the same
  // request.
  expect(asked()).toMatchObject({ get_type: '2', gneder: '0', sort: '1', is_total: '1' })
  await app.tap('不限')
  await app.tap('女')
  expect(asked()).toMatchObject({ get_type: '2', gneder: '2' })
  await app.see('夏知')
  expect(app.text()).not.toContain('许星野')
  const marked = () => app.frame.contentDocument!.querySelector('.filter [aria-current]')?.textContent.trim()
  // The filter from the link belongs to the dialog behind 更多, so that entry is marked although
  // nobody has opened it yet.
  expect(marked()).toBe('更多')
  await app.tap('更多')
  const pressed = app.frame.contentDocument!.querySelectorAll('[role=dialog] [aria-pressed=true]')
  expect([...pressed].map((one) => one.textContent)).toEqual(['已认证'])
  await app.tap('清除')
  // A cleared filter is left out of the request, not sent as an empty value.
  expect(asked()).not.toHaveProperty('get_type')
  expect(marked()).toBeUndefined()
  await app.search('输入用户昵称', '云朵')
  // The sex chosen earlier is still in the request, so 清除 in the dialog didn't touch it.
  expect(asked()).toMatchObject({ nickname: '云朵', gneder: '2' })
  expect(app.text()).not.toContain('夏知')
})

test('a swipe to the right likes a profile, and the last card is followed by the first', async () => {
  // Without earlier interactions and with two men left in the state to be shown, the stack has two
  // cards, and the first returns after two moves.
  const app = await openApp(`${dating}/recommend`, (city) => {
    interactions(city).length = 0
    const men = people(city).filter(({ profile }) => profile.gneder === 1)
    for (const { id } of men.slice(2)) getPerson(city, id).state = 'checking'
  })
  const onTop = () => app.frame.contentDocument!.querySelector('article.top b')?.textContent
  const liked = () => sent(app, 'collectionOperation')
  expect(onTop()).toBe('许星野')
  // A drag of 9 is too short to move the card; one of 40 is enough. To the left it skips the
  // profile without a request.
  await app.drag('许星野', 9, 0)
  expect(onTop()).toBe('许星野')
  await app.drag('许星野', -40, 0)
  expect(onTop()).toBe('顾青')
  expect(liked()).toEqual([])
  await app.tap('喜欢顾青')
  // `is_cancel` is "2" when a like is added.
  expect(liked()).toMatchObject([{ is_cancel: '2' }])
  expect(findInteraction(app.city, 'collected', 13101, 13104)).toBeDefined()
  expect(onTop()).toBe('许星野')
  await app.tap('跳过')
  await app.drag('顾青', 40, 0)
  expect(liked()).toHaveLength(2)
  // The key contains the id, so likes for 顾青 (13104) are refused while those for 许星野 still
  // succeed.
  app.city.replies.set('&p=dating&do=collectionOperation&id=13104', () =>
    Response.json({ errno: 1, message: '今天的喜欢已用完' }),
  )
  for (const name of ['许星野', '顾青']) {
    expect(onTop()).toBe(name)
    const card = app.frame.contentDocument!.querySelector('article.top button')!
    // This event doesn't bubble by default, so it has to be dispatched on the card's button
    // itself. The button is looked up in each round because the top card changes.
    card.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }))
    await app.settle()
  }
  await app.see('今天的喜欢已用完')
  for (const name of ['确定', '许星野']) await app.tap(name)
  await app.see('老港的路灯我都拍过')
})

test('a rejected dating profile opens its form only once', async () => {
  const app = await openApp(`${dating}/personal`, (city) => {
    Object.assign(people(city).find(({ mid }) => mid === 1001)!, { state: 'refused', reason: '请用本人照片' })
  })
  await app.see('个人信息审核被驳回')
  await app.tap('确定')
  await app.see('择偶标准')
  await app.goBack()
  // This tap needs the centre to be in front again after going back; a form that reopened would
  // cover it.
  await app.tap('我的动态')
  expect(app.text()).not.toContain('审核被驳回')
})
