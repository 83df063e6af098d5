/*
 * Tests making posters and saving promotion pictures, including what remains after a failure
 * partway.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../test/app'

test('a poster keeps its background if another background fails to load', async () => {
  const app = await openApp('pages/mainPages/poster/poster?id=101&type=3')
  await app.tap('背景2')
  const chosen = () => app.frame.contentDocument!.querySelector('[aria-pressed="true"]')?.getAttribute('aria-label')
  await expect.poll(chosen).toBe('背景2')
  expect(app.sent('&do=Poster').map((one) => one.bg_img)).toEqual(['', '/pictures/posters/background-1.svg'])

  app.city.replies.set('&do=Poster', () => Response.json({ errno: 1, message: '海报服务繁忙' }))
  await app.tap('背景3')
  await app.tap('确定')
  // The failed change must leave the second background selected, and the saved file proves it:
  // `3-101-1` joins the type, the id and the background's index, which starts at 0.
  expect(chosen()).toBe('背景2')
  await app.tap('保存图片')
  await app.see('保存成功')
  expect(app.saved).toEqual(['3-101-1.svg'])
})

test('promotion pictures are saved one after another until one fails', async () => {
  const app = await openApp('pages/subPages/shareMaterials/index?id=301&type=6', (city) => {
    // Nothing answers at the last address, so saving that picture fails.
    const extension_img = ['/pictures/scenes/lake.png', '/pictures/scenes/tea.png', 'http://localhost:1/gone.png']
    city.replies.set('&p=goods&do=getGoodsExtensionInfo', () =>
      Response.json({ errno: 0, data: { extension_text: '三人成团', extension_img } }),
    )
  })
  // The page's type 6 is sent to this request as type 3.
  expect(app.sent('&p=goods&do=getGoodsExtensionInfo')).toMatchObject([{ id: '301', type: '3' }])
  await app.tap('保存到相册')
  await app.see('请先选择图片')

  await app.tap('图片3')
  await app.tap('图片2')
  await app.tap('保存到相册')
  await app.see('保存成功')
  // Pictures are saved in the order they were tapped. The poster comes first in the list, so '图片3'
  // is `tea.png`.
  expect(app.saved).toEqual(['tea.png', 'lake.png'])

  await app.pass(1500)
  await app.tap('全选')
  await app.tap('保存到相册')
  await app.see('图片没有保存成功')
  expect(app.saved.slice(2)).toEqual(['6-301-0.svg', 'lake.png', 'tea.png'])
})
