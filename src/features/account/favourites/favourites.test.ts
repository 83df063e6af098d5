/*
 * Checks the list of favourites after removals, and the paging of search results. The first test
 * compares the names on the visible page with the favourites that the simulated server keeps, so a
 * skipped or leftover row shows up as a difference. The second expects each page of results to be
 * requested once and in order.
 */
import { expect, test } from 'vitest'
import { getFavouriteIds } from '../../../../demo/city/favourites'
import { openApp } from '../../../../test/app'

test('a removed favourite disappears from the list, and the next page skips no item', async () => {
  const app = await openApp('pages/subPages/mineCollection/mineCollection')
  const kept = () => getFavouriteIds(app.city, app.city.members[0], 'store').map((id) => app.city.store(id).name)
  // Pages below the visible one stay in the document, so the selector leaves out covered ones.
  const shown = () =>
    [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('.page:not(.covered) h3 button')].map(
      (name) => name.innerText,
    )
  const [first, second, third] = kept()
  await app.tap('取消收藏', first)
  await app.see('取消收藏成功')
  expect(shown()).not.toContain(first)
  // The server still carries out this removal, as the last check shows, but the app gets no
  // answer.
  app.loseResponse('&p=store&do=collection')
  await app.tap('取消收藏', third)
  expect(shown()).not.toContain(third)

  // This favourite is removed on its own page, so the list has to notice the change when the
  // member returns.
  await app.tap(second)
  await app.tap('取消收藏')
  await app.goBack()
  const body = app.frame.contentDocument!.querySelector('.page:not(.covered) .page-body')!
  body.scrollTo(0, body.scrollHeight)
  await app.see('没有更多数据了')
  expect(shown()).toEqual(kept())
  for (const name of [second, third]) expect(kept()).not.toContain(name)
})

test('a search for posts loads all pages of its results', async () => {
  const app = await openApp('pages/subPages/search/search', ({ replies }) => {
    const reply = (data: object) => () => Response.json({ errno: 0, data })
    replies.set('&do=Search', reply({ tabinfo: [{ name: '帖子', type: 4 }], list: [], total: 1 }))
    replies.set('&p=pocket&do=infoList', ({ fields }) =>
      reply({ list: [{ id: fields.page, content: `第${fields.page}页` }], total: 3 })(),
    )
  })
  await app.tap('湖边')
  await app.see('第3页')
  expect(app.sent('&p=pocket&do=infoList').map(({ keyword, page }) => keyword + page)).toEqual([
    '湖边1',
    '湖边2',
    '湖边3',
  ])
})
