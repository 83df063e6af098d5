/*
 * With `languageStatus` 1, two of the four texts on the sample page appear in Korean, two in
 * Chinese.
 */
import { test } from 'vitest'
import { openApp } from '../../../test/app'

test('the texts of an empty list follow the language of the platform', async () => {
  const app = await openApp('', (city) => {
    city.platformInfor.languageStatus = 1
  })
  await app.visit('parts?name=Lists')
  for (const text of ['正在加载', '기록이 없습니다', '쇼핑하러 가기', '换个日子看看吧']) await app.see(text)
})
