/*
 * Tests that the help page first asks for recommended questions only, and that a search drops this
 * filter.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('help starts with recommended questions, and a search loads further pages of its own results', async () => {
  const app = await openApp('pages/subPages/helpCenter/helpCenter')
  await app.see('怎么申请退款？')
  expect(app.text()).not.toContain('退款多久到账？')
  await app.search('请输入关键字进行搜索', '市集')
  await app.see('湖滨12月的市集怎么报名摆摊？')
  const asked = app.sent('&p=helper&do=problemList')
  expect(asked[0]).toMatchObject({ is_recommend: '1', type_id: '0', page: '1', page_index: '10' })
  // The search has already gone on to page 2, which must repeat the search word.
  expect(asked.at(-1)).toMatchObject({ is_recommend: '0', search: '市集', page: '2' })
  await app.tap('湖滨1月的市集怎么报名摆摊？')
  await app.see('到街道服务中心登记摊位')
})
