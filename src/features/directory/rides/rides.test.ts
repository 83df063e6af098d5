/*
 * Plays the life of a shared ride in the test app, from the form through payment to the lists of
 * the driver and of another member. The member is switched within a test, while both work on the
 * same simulated city. Checks cover the page text, the ride stored in the city and the JSON that
 * the form sends.
 */
import { expect, test } from 'vitest'
import { rides } from '../../../../demo/directory/rides.ts'
import { openApp } from '../../../../test/app'

const folder = 'pages/subPages2/hitchRide'
const position = { lat: 30.2741, lng: 120.1551 }

/**
 * The offset is part of the text, so the moment doesn't depend on the time zone of the computer.
 */
const morning = Date.parse('2027-03-10T08:00+08:00')

test('a driver publishes free seats, and another member finds the ride and sees its changes', async () => {
  const app = await openApp(
    `${folder}/index/index`,
    (city) => {
      // The clock stands at 08:00 when the page opens. Choosing 8:00 on the same day is therefore
      // already too late on submission, and the form asks for another time.
      city.now = () => morning
    },
    { position },
  )
  await app.tap('我是车主')
  await app.tap('车找人')
  await app.type('请填写空余位置', '3')
  await app.tap('请选择出发时间')
  await app.tap('8时')
  await app.tap('确认')
  await app.tap('定位', '出发地址')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.tap('定位', '终点地址')
  await app.tap('确定')
  await app.tap('请添加途经地点')
  await app.type('请输入途经地点', '荷风花市')
  await app.tap('确定')
  await app.tap('请添加标签信息')
  await app.tap('费用平摊')
  await app.tap('关闭')
  await app.type('请填写联系人姓名', '林夏')
  await app.tap('提交')
  await app.see('请完善发布信息')
  await app.type('请填写联系方式', '13800001001')
  await app.pass(2000)
  await app.tap('提交')
  await app.see('出发时间已经过了')
  await app.tap('确定')
  await app.tap('2027-03-10 08:00')
  await app.tap('11日')
  await app.tap('确认')
  await app.tap('提交')
  await app.tap('确认支付')
  await app.tap('支付')
  await app.pass(61_000)
  const [trip] = rides(app.city)
  // Transport 3 is a driver looking for passengers, so `count` holds the free seats.
  expect(trip).toMatchObject({ state: 'open', transport: 3, count: 3, via: ['荷风花市'], labels: [2], daily: false })

  app.switchMember(1013)
  await app.visit(`${folder}/index/index?`)
  await app.tap('点击定位出发地址')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.tap('搜索')
  await app.tap('小满花园')
  await app.tap('收藏')
  await app.see('收藏成功')

  app.switchMember(1001)
  await app.visit(`${folder}/hitchList/hitchList?flag=issue`)
  await app.tap('编辑', '2027-03-11 08:00')
  await app.tap('2027-03-11 08:00')
  await app.tap('12日')
  await app.tap('确认')
  await app.tap('提交')
  await app.see('2027-03-12 08:00')

  app.switchMember(1013)
  await app.visit(`${folder}/hitchList/hitchList?flag=collect`)
  await app.see('2027-03-12 08:00')
  // Moves the departure one minute into the past on the city's own record, so that the ride counts
  // as finished.
  trip.time = app.city.now() - 60_000
  await app.visit(`${folder}/hitchList/hitchList?flag=record`)
  await app.see('已完成')
})

test('the ride form shows and sends only the fields of the selected ride type', async () => {
  const app = await openApp(`${folder}/hitchSchedule/hitchSchedule?id=15213`, (city) => {
    // Both labels fit a goods ride. After the change to passengers only label 1 may be sent.
    rides(city).find(({ id }) => id === 15213)!.labels = [1, 6]
  })
  await app.see('准时出发 易碎轻放')
  await app.see('重量(kg)')
  expect(app.text()).not.toContain('班次')
  await app.tap('载货')
  await app.tap('载客')
  await app.tap('确认')
  await app.tap('提交')
  await app.see('请完善发布信息')
  await app.type('请输入乘车人数', '2')
  await app.tap('提交')
  // The form sends its fields as one JSON text, which must be parsed before the check. The weight
  // has to be missing, not just empty.
  const { data } = app.sent('&p=vehicle&do=editRoute').at(-1)!
  expect(JSON.parse(data)).toMatchObject({ type: 1, transport_type: 1, people: '2', label_id: [1] })
  expect(JSON.parse(data)).not.toHaveProperty('weight')
})

test('an unpaid ride opens its payment, and a deleted ride disappears from the list', async () => {
  const app = await openApp(`${folder}/hitchList/hitchList?flag=issue`, (city) => {
    rides(city).splice(0, 11)
  })
  await app.tap('删除', '待审核')
  await app.tap('确定')
  await app.see('删除成功')
  expect(app.text()).not.toContain('待审核')
  await app.tap('去支付')
  await app.see('确认支付')
  // Leaving the payment without paying must lead back to the list, with the ride still unpaid.
  await app.goBack()
  await app.see('待付款')
})
