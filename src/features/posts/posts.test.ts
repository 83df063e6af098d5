/*
 * Plays through the classifieds as a member would: a test opens an app of its own, taps and types,
 * and then checks the text shown, the requests sent or the data of the demo city behind it. Many
 * tests also act on that city directly, to make another member or the server change something
 * between two taps. Entries in `city.replies` replace the answer to an action, `loseResponse`
 * drops a response although the server has done the work, and `holdResponse` delays one until the
 * returned function is called.
 */
import { expect, test } from 'vitest'
import type { City } from '../../../demo/city/city'
import { pay } from '../../../demo/city/orders'
import { openPacket } from '../../../demo/posts/packets'
import { getPost, posts } from '../../../demo/posts/posts'
import { openApp } from '../../../test/app'

const square = 'pages/mainPages/pocketIInformant/pocketIInformant'
const page = 'pages/subPages/postDetails/postDetails'

test('a red packet for members who share an ad is paid out to the last cent', async () => {
  const app = await openApp(`${page}?id=4`)
  const { city } = app
  const post = getPost(city, 4)
  const before = city.members[0].balance
  await app.tap('点击抢红包')
  await app.tap('取消')
  await app.pass(3000)
  // Cancelling must not count as a share. The time passed above gives a late request the chance to
  // turn up before the list is checked.
  expect(app.sent('&p=pocket&do=shareNum')).toEqual([])
  await app.tap('点击抢红包')
  await app.tap('发送')
  await app.pass(2100)
  // The reader has shared the post, so the popup opens again without another share.
  await app.tap('关闭')
  await app.tap('点击抢红包')

  // After a refusal the red packet is still unopened, and the reader can try again.
  city.replies.set('&p=pocket&do=redDetail', () => Response.json({ errno: 1, message: '请稍后再试' }))
  await app.tap('開')
  await app.tap('确定')
  city.replies.clear()
  await app.tap('開')
  await app.see('恭喜获得')
  const won = city.members[0].balance - before
  expect(won).toBeGreaterThan(0)
  expect(app.text()).toContain(`¥${won.toFixed(2)}`)
  expect(app.text()).toContain('共6个红包，已被抢2份，还剩4份')

  // Four shares are left, and these four members take them. The packet is for members who share
  // the ad, and `openPacket` is called here without the app, so each is entered as a sharer first.
  for (const member of city.members.slice(4, 8)) {
    post.sharers.push(member.mid)
    openPacket(city, post, member)
  }
  // Adds whole cents, since sums of fractions such as 0.1 + 0.2 aren't exact. All six shares
  // together have to make 1200 cents, so 12 yuan.
  const given = post.packet!.taken.reduce((sum, { amount }) => sum + Math.round(amount * 100), 0)
  expect(given).toBe(1200)
  expect(() => openPacket(city, post, city.members[9])).toThrow('红包已经抢完')
})

test('a member who is too late for a red packet sees that it is fully claimed', async () => {
  const app = await openApp(`${page}?id=11`)
  await app.tap('点击抢红包')
  // Three members claim while the reader's popup is already open. The count below ends at 5 of 5,
  // so two shares were gone before and none is left for the tap.
  for (const member of app.city.members.slice(6, 9)) openPacket(app.city, getPost(app.city, 11), member)
  await app.tap('開')
  await app.see('红包已经抢完')
  await app.tap('确定')
  await app.see('共5个红包，已被抢5份')
  expect(app.text()).not.toContain('点击抢红包')
})

test('a like for a deleted ad shows only one error message', async () => {
  const app = await openApp(`${page}?id=7`)
  // Empties the demo's own array in place, so the ad is gone from the server while the page still
  // shows it.
  posts(app.city).splice(0)
  await app.tap('赞')
  await app.see('信息不存在或已删除')
  await app.tap('确定')
  expect(app.text()).not.toContain('信息不存在或已删除')
})

test("new likes and comments show both in the list and on the ad's page", async () => {
  const app = await openApp(square)
  await app.tap('一起玩', '浏览：')
  await app.see('最新发布')
  await app.see('3人')
  await app.tap('赞或评论', '周五晚上去灯塔')
  await app.tap('赞')
  // The reader already likes this ad, so the first tap takes the like back: 3 becomes 2. The like
  // on the ad's page makes it 3 again, and the list has to show that after going back.
  await app.see('2人')
  await app.tap('赞或评论', '周五晚上去灯塔')
  await app.tap('评论')
  await app.type('评论', '我带板凳')
  await app.tap('发送')
  await app.see('林夏: 我带板凳')
  await app.pass(1500)
  await app.tap('周五晚上去灯塔拍星轨，多带了一个三脚架。没有相机也行，手机我教你。风大，穿厚一点。')
  await app.see('全部评论(1)')
  await app.tap('赞')
  await app.tap('我要评论')
  await app.type('评论:', '几点出发')
  await app.tap('发送')
  await app.see('全部评论(2)')
  await app.goBack()
  await app.see('林夏: 几点出发')
  await app.see('3人')
  await app.tap('许星野', '周五晚上去灯塔')
  await app.see('在线聊')
})

test('an answer to a reply shows in the list of ads', async () => {
  const app = await openApp(square, (city) => {
    // Member 1005 (顾青) answers 1014 (梁婶), who wrote the comment. The reader's answer below has to
    // name 顾青, the author of the reply, and not the author of the comment.
    const replies = [{ id: 1, member: 1005, to: 1014, text: '几点？' }]
    getPost(city, 4).comments.push({ id: 1, member: 1014, text: '我带茶', time: 0, replies })
  })
  await app.tap('一起玩', '浏览：')
  await app.tap('顾青回复梁婶: 几点？')
  await app.type('回复顾青:', '八点')
  await app.tap('发送')
  await app.see('林夏回复顾青: 八点')
})

test("a number in the seller's remark is struck through, and 0 is left out", async () => {
  const app = await openApp(`${page}?id=2`)
  const struck = () => app.window.document.querySelector('s')?.textContent
  expect(struck()).toBe('120.00')
  getPost(app.city, 2).oldPrice = '可小刀'
  await app.reload()
  await app.see('可小刀')
  expect(struck()).toBeUndefined()
  getPost(app.city, 2).oldPrice = '0'
  await app.reload()
  await app.see('我想要')
  expect(app.window.document.querySelector('.sale')!.children).toHaveLength(1)
})

test('likes and favourites match the server after a lost response', async () => {
  const app = await openApp(`${page}?id=6`)
  const before = getPost(app.city, 6).likes.length
  await app.see(`${before}人`)
  app.loseResponse('&p=pocket&do=fabulous')
  app.loseResponse('&p=pocket&do=detail')
  await app.tap('赞')
  // Neither the like nor the detail of the ad was answered, yet the page has to show the like that
  // the server has counted.
  await app.see(`${before + 1}人`)
  await app.tap('赞')
  await app.see(`${before}人`)
  app.loseResponse('&p=pocket&do=fabulous')
  // The detail is held, so the page can't yet know whether this like arrived. The tap made in the
  // meantime must not take it back: the count ends at `before + 1` on the page and on the server.
  const arrive = app.holdResponse('&p=pocket&do=detail')
  await app.tap('赞')
  await app.pass(5000)
  await app.tap('赞')
  arrive()
  await app.see(`${before + 1}人`)
  expect(getPost(app.city, 6).likes).toHaveLength(before + 1)
  app.loseResponse('&p=pocket&do=collection')
  await app.tap('收藏')
  expect(app.window.document.querySelector('.bar-item[aria-pressed=true]')?.textContent).toContain('收藏')
})

test('ads can be filtered by subcategory and keyword while the filter options load', async () => {
  const app = await openApp('pagesA/econdaryClassification/econdaryClassification?id=1&title=闲置', (city) => {
    city.replies.set('&do=SelectInfo&type=1&cate_one=1&cate_two=', () => new Promise(() => {}))
  })
  await app.tap('家电')
  await app.search('请输入关键字进行搜索', '台灯')
  const [first, ...later] = app.sent('&p=pocket&do=infoList')
  expect(first).not.toHaveProperty('region_id')
  const region_id = String(app.city.agents[0].areaid)
  // `toMatchObject` compares the length of arrays, too: besides the first request there may be one
  // for the subcategory and one for the keyword, and the second has to keep `two_id`.
  expect(later).toMatchObject([
    { id: '1', two_id: '11', region_id, keyword: '' },
    { id: '1', two_id: '11', region_id, keyword: '台灯' },
  ])
})

test('ads can be sorted before the districts load, and no district is preselected', async () => {
  // The promise runs its function at once, so `arrive` is set before the page opens, and the
  // districts stay pending until the test calls it.
  let arrive!: () => void
  const late = new Promise<void>((done) => {
    arrive = done
  })
  const open = (city: City) =>
    city.replies.set('&do=areaList', async () => {
      await late
      return Response.json({
        errno: 0,
        data: { name: '青澜市', list: [{ id: '331300', name: '全青澜市', select: 1 }] },
      })
    })
  const url = 'pagesA/econdaryClassification/econdaryClassification?id=1&title=闲置'
  const app = await openApp(url, open, { storage: { agencyData: null } })
  await app.tap('最新发布')
  await app.tap('浏览最多')
  arrive()
  await app.tap('全城')
  await app.see('全青澜市')
  const asked = app.sent('&p=pocket&do=infoList')
  // Exactly two requests: the arrival of the districts, whose entry is marked with `select: 1`,
  // must not start a third.
  expect(asked).toMatchObject([{ sort: '0' }, { sort: '1', two_id: '0' }])
  expect(asked[1]).not.toHaveProperty('region_id')
})

test("comments can be edited, answered and deleted on the ad's page", async () => {
  const app = await openApp(`${page}?id=7`, (city) => {
    getPost(city, 7).comments.push({ id: 9, member: 1001, text: '伞面我去问', time: city.now(), replies: [] })
  })
  await app.tap('修改', '伞面我去问')
  await app.tap('发送')
  await app.see('请先进行修改')
  await app.type('评论:', '伞面找到了')
  // The new text is shown before the list has loaded again.
  app.city.replies.set('&p=pocket&do=commentList', () => new Promise(() => {}))
  await app.tap('发送')
  expect(app.text()).toContain('伞面找到了')
  expect(app.text()).not.toContain('发送')
  app.city.replies.clear()
  await app.pass(1500)
  await app.tap('回复', '伞骨我那儿有一箱。')
  await app.type('回复顾青:', '周日带来')
  await app.tap('发送')
  await app.see('林夏回复顾青: 周日带来')
  // Another member's new comment moves all others down the list.
  getPost(app.city, 7).comments.unshift({ id: 8, member: 1002, text: '算我一个', time: 0, replies: [] })
  // Deleting has to hit the comment itself and not its place in the list, where another one may
  // stand by now.
  await app.tap('删除', '伞面找到了')
  await app.tap('确定')
  await app.pass(2000)
  expect(app.text()).not.toContain('伞面找到了')
  expect(getPost(app.city, 7).comments.map(({ text }) => text)).toEqual(['算我一个', '我来。', '伞骨我那儿有一箱。'])
})

test('new and deleted comments match the server after a lost response', async () => {
  const app = await openApp(`${page}?id=7`)
  for (const [button, field, text, action] of [
    ['我要评论', '评论:', '伞面我去问', '&p=pocket&do=comment'],
    ['回复', '回复顾青:', '周日带来', '&p=pocket&do=reply'],
  ]) {
    app.loseResponse(action)
    await app.tap(button, button === '回复' ? '伞骨我那儿有一箱。' : undefined)
    await app.type(field, text)
    await app.tap('发送')
    await app.see('请先到评论核对')
    for (const name of ['确定', '关闭']) await app.tap(name)
    await app.see(text)
  }
  // The ad began with two comments, and a reply doesn't count: 2 + 1 is 3, and the deletion brings
  // it back to 2.
  await app.see('全部评论(3)')
  app.loseResponse('&p=pocket&do=changeComment')
  await app.tap('删除', '伞面我去问')
  await app.tap('确定')
  await app.see('全部评论(2)')
  expect(app.text()).not.toContain('伞面我去问')
})

test('a draft reply to one member never appears in the reply to another member', async () => {
  const app = await openApp(`${page}?id=7`)
  await app.tap('回复', '我来。')
  await app.type('回复梁婶:', '剪刀我带')
  // With a screen reader, the buttons behind the box can still be reached.
  const below = [...app.frame.contentDocument!.querySelectorAll('article')].find((one) =>
    one.innerText.includes('伞骨'),
  )
  below!.querySelector<HTMLElement>('.who button')!.click()
  await app.type('回复顾青:', '周日带来')
  await app.tap('发送')
  await app.see('林夏回复顾青: 周日带来')
  await app.tap('回复', '我来。')
  // The draft to 梁婶 has survived the reply to 顾青, and the only request sent carries the text and
  // member id of the latter.
  expect(app.getFieldValue('回复梁婶:')).toBe('剪刀我带')
  expect(app.sent('&p=pocket&do=reply')).toMatchObject([{ amid: '1005', text: '周日带来' }])
})

test('guests are asked to sign in before they write a comment', async () => {
  const app = await openApp(`${page}?id=1`, undefined, { guest: true })
  await app.tap('我要评论')
  await app.see('微信登陆')
  await app.tap('返回')
  await app.see('全部评论')
  expect(app.text()).not.toContain('发送')
})

test('text typed while a comment is being sent stays as the draft of the next comment', async () => {
  let answer!: (reply: Response) => void
  const app = await openApp(`${page}?id=7`, ({ replies }) => {
    // `answer` gets its value only when the request arrives, so it can be called only after the
    // tap on 发送.
    replies.set('&p=pocket&do=comment', () => new Promise<Response>((done) => (answer = done)))
  })
  await app.tap('我要评论')
  await app.type('评论:', '我来')
  await app.tap('发送')
  await app.type('评论:', '我来，几点？')
  answer(Response.json({ errno: 0, data: {} }))
  await app.see('评论成功')
  await app.pass(1500)
  // 我来 was sent while the field went on to 我来，几点？, so only the part behind the sent text stays.
  expect(app.getFieldValue('评论:')).toBe('，几点？')
  for (const name of ['关闭', '我要评论']) await app.tap(name)
  expect(app.getFieldValue('评论:')).toBe('，几点？')
})

test('members can pay to unlock an ad, and buy an item with the address they select', async () => {
  const shop = { id: 5, name: '林夏', mobile: '13800001001', areaid: 331302, place: '荷风路 21 号书店' }
  const prepare = ({ members }: City) => {
    members[0].addresses.push(shop)
    members[0].balance = 500
  }
  // An address that was chosen for another order isn't used here.
  const app = await openApp(`${page}?id=27001`, prepare, { storage: { addsti: shop } })
  await app.tapLast('付费解锁')
  await app.see('观看此视频需支付6.00元,是否继续?')
  await app.tap('确定')
  await app.tap('微信支付')
  await app.tap('确认支付')
  await app.tap('支付')
  await app.pass(1500)
  await app.see('全部评论')
  expect(app.text()).not.toContain('付费解锁')
  expect(getPost(app.city, 27001).opened).toEqual([1001])

  await app.visit(`${page}?id=2`)
  await app.see('我想要')
  expect(app.text()).not.toContain('荷风路')
  await app.tap('我想要')
  await app.tap('荷风路 18 号 3 幢 602 室', '收货地址')
  await app.tap('设为默认', '荷风路 21 号书店')
  await app.see('荷风路 21 号书店')
  getPost(app.city, 2).price = 95
  await app.tap('确定')
  await app.see('有变动，请核对后再提交\n¥95.00')
  // The last order is still the one for the unlock, with `payfor` 5; an order for the item would
  // have 7. The seller's new price must be shown before anything is ordered.
  expect(app.sent('&p=pocket&do=createOrder').at(-1)).not.toMatchObject({ payfor: '7' })
  await app.tap('确定')
  await app.tap('确定')
  const order = app.city.orders.at(-1)!
  expect([order.price, order.address?.place]).toEqual([95, '荷风路 21 号书店'])

  // The buyer can still read the post after its author has deleted it.
  pay(app.city, order, app.city.members[0], 'balance')
  const seller = app.switchMember(getPost(app.city, 2).member)
  await app.visit('pages/subPages/myPost/myPost')
  await app.tap('更多')
  await app.tap('删除')
  await app.tap('确定')
  await app.see('删除成功')
  app.switchMember(order.buyer)
  await app.visit(`${page}?id=2`)
  await app.see(seller.nickname)
})

test('the second layout of an ad shows Korean labels and leaves out some elements', async () => {
  const app = await openApp(`${page}?id=1`, (city) => {
    // A number, since the layout isn't recognised as the text "1".
    city.platformInfor.newpocket = 1
  })
  for (const text of ['전부댓글(3)', '댓글달기', '즐겨찾기', '연락전화']) await app.see(text)
  for (const text of ['已发布', '他的店铺', '在线聊']) expect(app.text()).not.toContain(text)
})

test('a reviewer must check an ad again if it has changed before the approval', async () => {
  const app = await openApp(`${page}?id=27004&examine=1`)
  const post = getPost(app.city, 27004)
  await app.see('送半盒纸')
  // The changes add up, as the ad is never set back. Each has to stop the approval by itself, and
  // the page has to take it in, or the approval at the end couldn't go through.
  for (const change of [
    { content: '还要吗?送半盒纸' },
    { content: '还要吗?日赚三千，加我微信' },
    { price: 999 },
    { answers: [{ kind: 'text', title: '成色', value: '坏的' }] },
    { pictures: ['/pictures/scenes/street.png'] },
  ]) {
    Object.assign(post, change)
    await app.tap('审核通过')
    await app.see('有变动，请核对后再提交')
    expect(post.state).toBe('waiting')
    await app.tap('确定')
  }
  // The server changes only the signature in the pictures' addresses.
  post.pictures = post.pictures.map((picture) => `${picture}?signed=2`)
  // Only the part behind the `?` is new, so the comparison has to leave it out, or an ad whose
  // pictures get a new signature could not be approved.
  await app.tap('审核通过')
  await app.see('操作成功')
  expect(post.state).toBe('shown')
})

// Each row names an address and the action whose refusal that page has to report; the address also
// fills the `%s` in the title.
test.each([
  ['pages/mainPages/sendInformation/sendInformation', 'getDisclaimer'],
  ['pagesA/econdaryClassification/econdaryClassification?id=1', 'homeInfo'],
])('%s says that the classifieds are closed, and leads to the home page', async (address, action) => {
  const app = await openApp(address, ({ replies }) =>
    replies.set(`&p=pocket&do=${action}`, () => Response.json({ errno: 1, message: '掌上信息已关闭' })),
  )
  await app.see('掌上信息已关闭')
  await app.tap('确定')
  await app.see('青澜吃货群')
})
