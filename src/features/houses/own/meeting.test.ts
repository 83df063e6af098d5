/*
 * Plays through viewings, feedback, registration of an agency and browsing history, on both the
 * member's and the agency's side. Replies set in `app.city.replies` replace the demo server's
 * answers until they are cleared, which lets a test fail one request and then repeat it. Results
 * are checked on the page, in the sent requests or in the city's records.
 */
import { expect, test } from 'vitest'
import { distance } from '../../../../demo/city/places.ts'
import { getStoreProfiles } from '../../../../demo/stores/profiles.ts'
import { openApp } from '../../../../test/app'

const houses = 'pages/subPages2/houseproperty'
/**
 * Rejects with a `TypeError`, as `fetch` does when the network fails.
 */
const noAnswer = () => Promise.reject(new TypeError('no answer'))

test('a viewing is booked only once after a lost response, and the agency can confirm it', async () => {
  const app = await openApp(`${houses}/secondhanddetails/secondhanddetails?house_id=20209&type=2`)
  const [resident, agent] = [app.city.members[0], app.city.member(20001)]
  // Lets the same browser go on as another member by moving the login token. The token must be
  // copied before it is cleared, and the reload makes the page start afresh with the new member.
  async function hand(from: typeof agent, to: typeof agent, page: string) {
    Object.assign(to, { token: from.token })
    from.token = undefined
    await app.visit(page)
    await app.reload()
  }
  // The two stays on the home add up across the visit to another page: 60 + 65 seconds are the
  // 2分钟5秒 that the agency sees later.
  await app.pass(60_000)
  await app.tap('查看详情')
  await app.goBack()
  await app.pass(65_000)
  await app.tap('预约看房')
  await app.type('请输入真实姓名', '林夏')
  await app.type('请输入手机号码', '13800001001')
  await app.tap('请选择时间')
  await app.tap('2029年')
  await app.tap('确认')
  await app.type('给商家留言备注', '下班后来')
  app.city.replies.set('&p=house&do=submitMakeAppointment', noAnswer)
  await app.tap('立即预约')
  await app.tap('确定')
  await app.tap('立即预约')
  await app.tap('取消')
  // After the unanswered request, a second tap asks before sending again. 取消 sends nothing, so
  // there is still one request.
  expect(app.sent('&p=house&do=submitMakeAppointment')).toHaveLength(1)
  app.city.replies.clear()
  await app.tap('立即预约')
  await app.tap('再次提交')
  await app.see('预约成功')

  await hand(resident, agent, `${houses}/browsetime/browsetime?sids=20001&type=2`)
  await app.see('停留2分钟5秒')
  await app.visit(`${houses}/mymake/mymake?id=20001`)
  await app.tap('同意', '下班后来')
  await app.see('同意成功')
  await hand(agent, resident, `${houses}/mymake/mymake`)
  expect(app.text()).toMatch(/已确认\n+半山花园四房，带两个车位/)
})

test('an agency can confirm and reject viewings on a later page of its list', async () => {
  const app = await openApp(`${houses}/mymake/mymake?id=20001`)
  const last = '首付最低多少'
  // Scrolling to the footer loads the next page of the list, which contains the booking in `last`.
  app.frame.contentDocument!.querySelector('.footer')!.scrollIntoView()
  await app.see(last)
  const before = app.text().match(/预约时间/g)!.length
  await app.tap('驳回', last)
  await app.type('请输入驳回原因...', '还没有定价')
  await app.tap('取消')
  await app.tap('驳回', '有没有学区名额')
  await app.tap('确认驳回')
  await app.see('驳回成功')
  await app.tap('同意', last)
  await app.see('同意成功')
  // Both answers must leave the loaded pages in place, so the number of bookings is unchanged.
  expect(app.text().match(/预约时间/g)).toHaveLength(before)
  // The reason typed for the first booking was cancelled and must not be sent with the rejection
  // of the other one, so it is empty.
  expect(app.sent('&p=house&do=pass')).toMatchObject([
    { status: '3', reason: '' },
    { status: '2', reason: '' },
  ])
  // The agency's list has no buttons for a booking that the member made.
  expect(app.text()).not.toContain('取消预约')
})

test("a problem with a home can be reported even if the home's summary first fails to load", async () => {
  const app = await openApp('pages/subPages/feedback/feedback?id=20210&type=2', ({ replies }) => {
    replies.set('&p=house&do=houseInfo', noAnswer)
  })
  await app.see('没有加载成功')
  // Typed before the retry: loading the summary must not clear what the user has already written.
  await app.type('请输入反馈标题', '楼层写错了')
  app.city.replies.clear()
  await app.tap('没有加载成功，点击重试')
  await app.see('安静的西北角')
  await app.type('请用500字以内提交您的反馈', '是四楼')
  await app.tap('提交反馈')
  expect(app.sent('&p=house&do=submitFeedback')).toMatchObject([{ title: '楼层写错了', house_id: '20210' }])
})

test('an agency registers with its position, even if the banner of the form fails to load', async () => {
  // The form must work even if the request for its banner fails.
  const position = { lat: 30.2741, lng: 120.1551 }
  const app = await openApp(
    `${houses}/merchantsettlement/merchantsettlement`,
    (city) => void city.replies.set('&p=store&do=storeSettled', () => Response.json({ errno: 1 })),
    { position },
  )
  await app.choose('上传图片', 'window.png')
  await app.type('请填写商家名称', '半山找房')
  await app.tap('提交信息')
  await app.see('请填写商家名称、店长、电话和地址')
  await app.tap('确定')
  await app.type('请填写店长姓名', '林夏')
  await app.type('请填写联系电话', '13800001001')
  // The order matters: open the map, pick a place, confirm it, and only then submit.
  for (const name of ['定位', '明月小厨', '确定', '提交信息']) await app.tap(name)
  await app.see('提交成功，请等待审核')
  const { form, store } = getStoreProfiles(app.city).find(({ store }) => store.name === '半山找房')!
  expect(form.housestatus).toBe('1')
  expect(distance(store, position)).toBeLessThan(1)
})

test('the browsing history groups homes by day and shows each day only once', async () => {
  const app = await openApp(`${houses}/browsinghistory/browsinghistory`)
  await app.tap('二手房')
  app.frame.contentDocument!.querySelector('.footer')!.scrollIntoView()
  await app.see('江景三房，听得见轮渡')
  const days = app.text().match(/^\d{4}-\d\d-\d\d$/gm)!
  // The set drops repeated days. Dates in this format sort by time as plain text, so the reversed
  // order is newest first, even across the page loaded by scrolling.
  expect(days).toEqual([...new Set(days)].sort().reverse())
  await app.tap('租房')
  await app.tap('学府旁一居，拎包入住')
  await app.see('待出租')
})
