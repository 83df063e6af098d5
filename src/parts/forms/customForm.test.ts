/*
 * Follows forms from the server's settings to the JSON that is sent back. Most tests convert a
 * form with `toFormFields` and read the result of `collectAnswers`, and one carries answers over
 * to a reloaded form. Region fields take their choices from a shared list, which has to be stored
 * before a form is converted. The last test empties that list, so tests that need regions must
 * come before it.
 */
import { expect, test } from 'vitest'
import { storeRegions } from '@/app/regions'
import { type CustomForm, collectAnswers, keepAnswers, toFormFields } from './customForm'

/**
 * Two districts with the same name get the same id, as 鼓楼区 does in both cities.
 */
const district = (name: string) => ({ id: name.length + name.charCodeAt(0), name })
storeRegions([
  { id: 1, name: '江苏省', area: [{ id: 11, name: '南京市', dist: ['玄武区', '鼓楼区'].map(district) }] },
  { id: 2, name: '福建省', area: [{ id: 21, name: '福州市', dist: ['鼓楼区', '台江区'].map(district) }] },
])

/**
 * If a required answer is missing, there is no `datas`, and the result is an empty string instead
 * of a list.
 */
const answersOf = (form: CustomForm, ownKeys = false) =>
  JSON.parse(collectAnswers(toFormFields(form, ownKeys)).datas ?? '""')
/**
 * Each letter asks for one level, so "ca" asks for city and district. The flags are the texts
 * "true" and "false".
 */
const region = (levels: string) => ({
  province: String(levels.includes('p')),
  city: String(levels.includes('c')),
  area: String(levels.includes('a')),
})

test('each type of field returns the saved answer, or else its default', () => {
  // The offset fixes the moment, whatever time zone the test runs in.
  const stamp = Date.parse('2026-09-02T08:05:09+08:00') / 1000
  const time = '2026-09-02 08:05:09'
  const options = ['甲', '乙']
  // Each row has the kind, its settings, the answer without a saved value, a saved value, and what
  // becomes of it if it changes. For example, "pc" cuts three saved names to two, and "pa" skips
  // the city, so it offers nothing. Three empty names count as no answer, so the first regions are
  // used.
  for (const [id, data, untouched, value, saved = value] of [
    ['text', {}, '', '林夏'],
    ['select', { options }, '甲', '乙'],
    ['select', {}, '', '乙'],
    ['checkbox', { options }, [], ['乙', '甲']],
    ['checkbox', {}, [], ['乙'], []],
    ['time', { time_stamp: stamp }, time, '2026-01-01 10:00'],
    ['time', {}, '', '2026-01-01 10:00'],
    ['time', { datetime_local: '2026-09-02T08:05:00' }, '2026-09-02 08:05:00', '2026-01-01 10:00'],
    ['datetime', { start_time_stamp: String(stamp) }, [time, ''], ['', '2026-01-01 10:00'], [time, '2026-01-01 10:00']],
    ['img', { number: '1' }, [], ['/1.png', '/2.png'], ['/1.png']],
    ['img', { number: 2 }, [], ['/1.png', '/2.png', '/3.png']],
    ['city', region('p'), '江苏省', '福建省'],
    ['city', region('c'), '南京市', '福州市'],
    ['city', region('a'), '玄武区', '台江区'],
    ['city', region('pc'), ['江苏省', '南京市'], ['福建省', '福州市', '台江区'], ['福建省', '福州市']],
    ['city', region('ca'), ['南京市', '玄武区'], ['福州市', '台江区']],
    ['city', region('pca'), ['江苏省', '南京市', '玄武区'], ['', '', ''], ['江苏省', '南京市', '玄武区']],
    ['city', region('pa'), [], ['福建省'], []],
  ] as [string, object, unknown, string | string[], unknown?][]) {
    const what = `${id} ${JSON.stringify(data)}`
    expect(answersOf({ list: [{ id, data }] })[0].data, what).toEqual(untouched)
    expect(answersOf({ list: [{ id, data: { ...data, value } }] })[0].data, what).toEqual(saved)
  }
})

test('each answer is sent with its key and its position, which also counts skipped fields', () => {
  // The third and fourth answers that could be sent are missing here: a signature is an unknown
  // kind, and a picture field with the number 0 takes none. Both still count, so the last field
  // has the position 3. Being required doesn't matter for a field without an answer.
  const list = {
    3: { id: 'text', key: 'name', data: { title: '姓名', value: '林夏' } },
    5: { id: 'signature', data: { title: '签名', is_required: 1 } },
    7: { id: 'img', data: { title: '照片', number: 0 } },
    8: { id: 'text' },
  }
  expect(collectAnswers(toFormFields({ list })).datas).toBe(
    '[{"id":"text","data":"林夏","count":0,"key":"3","title":"姓名"},{"id":"text","data":"","count":3,"key":"8"}]',
  )
  // The last field has no key of its own, and JSON leaves out undefined values.
  expect(answersOf({ list }, true)).toEqual([
    { id: 'text', data: '林夏', count: 0, key: 'name', title: '姓名' },
    { id: 'text', data: '', count: 3 },
  ])
  expect(collectAnswers(toFormFields({}))).toEqual({ datas: '[]' })
})

test('a required field accepts a number as its saved answer', () => {
  const list = [{ id: 'text', data: { title: '年龄', is_required: 1, value: 28 } }]
  // As a number, 28 would have no length and would count as empty.
  expect(answersOf({ list })[0].data).toBe('28')
})

test('answers stay with their questions when the form reloads in a different order', () => {
  const text = (title: string, key?: string) => ({ id: 'text', key, data: { title } })
  const options = ['自己', '朋友', '孩子']
  const forWhom = (...options: string[]) => ({ id: 'select', data: { title: '给谁用', is_required: 1, options } })
  // The two fields titled 姓名 are told apart by their order, and the third is recognised by its
  // key, even under a new title.
  const first = toFormFields({ list: [text('姓名'), text('姓名'), text('备注', 'k7'), forWhom(...options)] })
  for (const [at, answer] of ['林夏', '阿茉', '轻拿轻放', '朋友'].entries()) first[at].answer = answer
  const now = (...choices: string[]) =>
    keepAnswers(
      toFormFields({ list: [text('电话'), text('姓名'), forWhom(...choices), text('留言', 'k7'), text('姓名')] }),
      first,
    )
  expect(now('家人', ...options).map(({ answer }) => answer)).toEqual(['', '林夏', '朋友', '轻拿轻放', '阿茉'])
  // 朋友 is no longer offered, so the answer is emptied, and the required field is reported by its
  // title.
  expect(collectAnswers(now('家人', '自己'))).toEqual({ missing: '给谁用' })
  // The preselected first option stays, too, even if the user hasn't touched it.
  const untouched = toFormFields({ list: [forWhom(...options)] })
  // Otherwise the new first option, 家人, would silently replace the one that the user saw.
  expect(keepAnswers(toFormFields({ list: [forWhom('家人', ...options)] }), untouched)[0].answer).toBe('自己')
})

test('a saved region stays even if the list of regions is not available', () => {
  storeRegions([])
  // Saved names are cut to the number of levels but not looked up in the list.
  const data = { ...region('pc'), value: ['福建省', '福州市'] }
  expect(answersOf({ list: [{ id: 'city', data }] })[0].data).toEqual(data.value)
})
