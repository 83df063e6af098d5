/*
 * Fills in and submits a form made by an operator, and checks what the app sends. The tests cover
 * required fields, limits on pictures, double taps, a failed load and a reload in the middle of
 * typing. They change the demo city's form or replies between steps to play the server's part.
 */
import { expect, test } from 'vitest'
import { getForm } from '../../../demo/platform/formRecords'
import { uploads } from '../../../demo/platform/uploads'
import { openApp } from '../../../test/app'

const form = 'pages/subPages2/merchantca/merchantca?id=1'

test('a form can be submitted only once and only with all required fields', async () => {
  const app = await openApp(form)
  await app.tap('提交')
  await app.see('请完善必填信息')
  await app.type('姓名', '林夏')
  // This choice is tapped again below, which clears it, so `jobs` ends with the other two. Of the
  // sizes S and L, only the last one counts.
  await app.tap('看管物品')
  await app.tap('引导观众')
  await app.tap('分发饮水')
  await app.tap('看管物品')
  await app.tap('S')
  await app.tap('L')
  await app.tap('确认')
  await app.tap('北京市-北京市-东城区')
  await app.tap('西城区')
  await app.tap('确认')
  await app.choose('上传图片', '1.png')
  // One picture is already there, so only two of these three fit. That makes three uploads.
  await app.choose('上传图片', '2.png', '3.png', '4.png')
  await app.see('最多上传3张图片')
  expect(app.sent('&do=uploadFiles')).toHaveLength(3)
  await app.tap('提交')
  // The portrait is still missing, so nothing may be sent.
  expect(app.sent('&p=Im&do=saveDiyformInfo')).toEqual([])
  await app.choose('上传图片', 'portrait.png')
  // The button is clicked directly so that the second click follows at once, before the first
  // request can have finished.
  const button = [...app.frame.contentDocument!.querySelectorAll('button')].find((one) => one.innerText === '提交')
  button?.click()
  button?.click()
  await app.see('友情提示')

  const sent = app.sent('&p=Im&do=saveDiyformInfo')
  expect(sent).toHaveLength(1)
  expect(sent[0]).toMatchObject({ formid: '31', diyformid: '1' })
  // `datas` is a JSON list. Keyed by field, the answers can be compared without regard to their
  // order.
  const answers = Object.fromEntries(JSON.parse(sent[0].datas).map((one: { key: string }) => [one.key, one]))
  expect(answers).toMatchObject({
    name: { id: 'text', data: '林夏', count: 0, title: '姓名' },
    shirt: { data: 'L' },
    jobs: { data: ['引导观众', '分发饮水'] },
    home: { data: ['北京市', '北京市', '西城区'] },
    works: { data: [...uploads(app.city).keys()].slice(0, 3), count: 10 },
  })
  await app.tap('确定')
  await app.see('美食外卖')
  expect(await app.addresses()).toEqual(['pages/mainPages/index/index'])
})

test('a form that failed to load can be loaded again', async () => {
  const app = await openApp(form, (city) => {
    city.replies.set('&p=Im&do=getDiyformInfo', () => Response.json({ errno: 1, message: '系统繁忙' }))
  })
  await app.tap('确定')
  expect(app.text()).not.toContain('提交')
  app.city.replies.clear()
  await app.tap('系统繁忙，点击重试')
  await app.see('湖滨音乐节志愿者报名')
})

test('entered values stay when the page reloads the form', async () => {
  const app = await openApp(form)
  await app.type('姓名', '林夏')
  // The new title proves that the reload took place, so the name typed before must have survived
  // it.
  getForm(app.city, 1).title = '志愿者报名（延期）'
  await app.leaveAndReturn()
  await app.see('志愿者报名（延期）')
  await app.tap('看管物品')
  await app.choose('上传图片', '1.png', '2.png', '3.png')
  await app.choose('上传图片', 'portrait.png')
  await app.tap('提交')
  expect(app.sent('&p=Im&do=saveDiyformInfo')[0].datas).toContain('"data":"林夏"')
})
