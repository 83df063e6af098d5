/*
 * Opens pages under `parts` and checks the texts of empty lists, and where a tap on 立即去领取 leads.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('what the platform says of an empty list follows its language; without red packets, the way to them is shown', async () => {
  const app = await openApp('', (city) => {
    city.platformInfor.languageStatus = 1
  })
  await app.visit('parts?name=Lists')
  // Two of these texts are expected in Korean, the other two in Chinese.
  for (const text of ['正在加载', '기록이 없습니다', '쇼핑하러 가기', '换个日子看看吧']) await app.see(text)
  await app.visit('parts?name=Waiting')
  await app.tap('立即去领取')
  expect(app.window.location.hash).toBe('#/pages/subPages/redpacket/redsquare')
})
