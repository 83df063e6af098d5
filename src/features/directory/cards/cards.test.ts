/*
 * Follows business cards from creation and payment to likes, sharing and pinning. The tests act as
 * the owner or as a visitor and compare the page with the cards stored in the city. Several of
 * them drop a response, to check that a repeated action neither counts twice nor creates a second
 * card.
 */
import { expect, test } from 'vitest'
import { businessCards, cardSettings, getBusinessCard } from '../../../../demo/directory/cards.ts'
import { openApp } from '../../../../test/app'

const folder = 'pages/subPages/businesscard'

test('a business card hides the phone number until its owner makes it public', async () => {
  const page = `${folder}/carddetail/carddetail?cardid=6`
  const app = await openApp(page)
  await app.see('阿茉')
  expect(app.text()).not.toContain('13800001006')
  await app.tap('赞')
  await app.tap('收存')
  await app.see('已收存')
  await app.tapLast('转发')
  await app.tap('微信好友')
  // Choosing a friend only prepares the message. The share counts once it is really sent.
  expect(app.sent('&p=citycard&do=cardShare')).toEqual([])
  await app.tap('发送')
  expect(getBusinessCard(app.city, 6)).toMatchObject({ likes: 31, collected: 27, shares: 8 })

  app.switchMember(1006)
  await app.visit(`${folder}/carddetail/renewcarddetail`)
  await app.see('13800001006')
  // Sharing must still work if the texts for the shared message fail to load.
  app.loseResponse('Shareinfo')
  await app.tap('递名片')
  await app.tap('微信好友')
  await app.see('发送')
  // A cancelled message isn't a share, so the count at the end of the test is still 8.
  await app.tap('取消')
  await app.tap('编辑')
  await app.tap('公开手机号')
  await app.type('请填写公司', '阿茉花房')
  await app.type('请填写部门', '花艺')
  await app.tap('保存')
  await app.see('修改成功')
  await app.passAllRetries()

  app.switchMember(1001)
  await app.visit(page)
  await app.see('13800001006')
  await app.tap('打电话')
  // `outside` collects the addresses that the app hands over to the device, here the phone call.
  expect(app.outside).toEqual(['tel:13800001006'])
  expect(app.text()).toMatch(/31\s*点赞\s*27\s*收存\s*8\s*转发/)
})

test('a business card is created only once after a lost response', async () => {
  const app = await openApp(
    `${folder}/formcard/formcard`,
    (city) => {
      // Switches the form to the texts for schools, which is why the fields below ask for year and
      // major.
      cardSettings(city).schoolText = 1
    },
    { position: { lat: 30.2741, lng: 120.1551 } },
  )
  // Saves, waits for the message and then lets time pass, so that the message doesn't disturb the
  // next step.
  const save = async (message: string) => {
    await app.tap('保存')
    await app.see(message)
    await app.passAllRetries()
  }
  await app.type('请填写姓名', '欧阳上官雪')
  // The name has five characters, one more than allowed.
  await save('姓名应为1-4个字符')
  // Each row fills in one field and gives the message about the next one that is missing. This
  // fixes the order of the checks: with the name corrected, the form complains about the phone
  // number.
  for (const [field, text, next] of [
    ['请填写姓名', '林夏', '请输入正确手机号'],
    ['请填写电话', '13800001001', '请输入微信号'],
    ['请填写微信号', 'linxia', '公司名字不能为空'],
    ['请填写年级(选填)', '大三', '部门内容不能为空'],
    ['请填写专业(选填)', '设计', '职位内容不能为空'],
    ['请填写校内职务(选填)', '社长', '简介内容不能为空'],
    ['请简要介绍你自己(例如:获奖经历)', '画了四年湖', '请输入地址或直接定位'],
  ]) {
    await app.type(field, text)
    await save(next)
  }
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  await save('请选择入驻套餐')
  await app.tap('半年有效期180天(收费¥18)')
  await save('行业内容不能为空')
  await app.tap('请选择所属行业')
  await app.tap('设计')
  await app.tap('确认')

  // The city creates the card, but the app doesn't learn about it.
  app.loseResponse('&p=citycard&do=createCityCardApi')
  await app.tap('保存')
  await app.tap('确定')
  // Even with a changed text, the app must ask before it sends the card again.
  await app.type('请简要介绍你自己(例如:获奖经历)', '画了五年湖')
  await app.tap('保存')
  await app.tap('取消')
  await app.type('请简要介绍你自己(例如:获奖经历)', '画了四年湖')
  await app.tap('保存')
  await app.tap('再次提交')
  await app.see('确认支付')
  // The form for schools stores the year in `company`, so the card is found by it.
  const made = businessCards(app.city).filter(({ company }) => company === '大三')
  // The card was submitted twice, yet there is exactly one, still unpaid.
  expect(made).toMatchObject([{ state: 'unpaid', trade: 21, shows: '' }])
  await app.visit(`${folder}/formcard/editformcard?id=${made[0].id}`)
  await app.tap('保存')
  await app.see('确认支付')
  // Saving the unpaid card again leads back to its existing order instead of adding another.
  expect(app.city.orders.filter(({ about }) => about === made[0].id)).toHaveLength(1)
  await app.tap('确认支付')
  await app.tap('支付')
  await app.pass(61_000)
  expect(made[0].state).toBe('open')
})

test('a like for a business card counts only once after a lost response', async () => {
  const app = await openApp(`${folder}/carddetail/carddetail?cardid=6`)
  app.loseResponse('&p=citycard&do=cardFabulous')
  // Loading the card fails too, so the app can't find out whether the like has arrived.
  app.city.replies.set('&p=citycard&do=cardInfo', () => new Response('', { status: 504 }))
  await app.tap('赞')
  await app.passAllRetries()
  app.city.replies.clear()
  await app.tap('赞')
  await app.see('已赞')
  // The card had 30 likes, and two taps add only one.
  expect(getBusinessCard(app.city, 6).likes).toBe(31)
})

test("a package selected for pinning a business card isn't used for its renewal", async () => {
  const app = await openApp(`${folder}/carddetail/renewcarddetail`, (city) => {
    // Keeps the first eight cards and removes the others.
    businessCards(city).splice(8)
  })
  await app.tap('置顶')
  await app.tap('小置顶 3天(收费¥3)')
  await app.tap('关闭')
  await app.tap('续费')
  await app.tap('确认')
  await app.see('请选择套餐')
  // Renewal must ask for its own package, so nothing is sent with the one selected for pinning.
  expect(app.sent('&p=citycard&do=renewCityCard')).toEqual([])
})
