/*
 * Checks three parts of the platform through `callAction`: finding the city, storing uploads and
 * merging accounts. Each test creates its own city, so the uploads and balances of one don't reach
 * the next. Later steps within a test build on earlier ones, above all in the upload test, where
 * the files stored first are the ones that must disappear at the end.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { roundToCents } from '../city/money.ts'
import { uploads } from './uploads.ts'

test("the server finds the user's city by area id, name or position", async () => {
  const city = createCity()
  // `aid` 2 wins over a position in another city, and `areaid` wins over a position too.
  const cases: [Record<string, string>, name: string, status: number][] = [
    [{}, '青澜市', 0],
    [{ aid: '2' }, '松屿市', 0],
    [{ lat: '30.26', lng: '120.19', aid: '2' }, '松屿市', 0],
    [{ lat: '30.26', lng: '120.19', aid: '3' }, '青澜市', 0],
    [{ lat: '29.85', lng: '121.30' }, '松屿市', 0],
    [{ lat: '52.5', lng: '13.4' }, '青澜市', 0],
    [{ lat: '29.2', lng: '119.4' }, '云渡市', 1],
    [{ areaid: '331402', lat: '30.26', lng: '120.19' }, '松屿市', 0],
    [{ cityname: '雾溪市' }, '雾溪市', 2],
    [{ areaid: '110105' }, '北京市', 1],
    [{ areaid: '330000' }, '', 3],
  ]
  for (const [fields, name, status] of cases) {
    expect((await callAction(city, '&do=GetAid', fields)).data, JSON.stringify(fields)).toMatchObject({ name, status })
  }
  const tip = async (aid: string, lat: string, lng: string) =>
    (await callAction(city, '&do=Aidtip', { aid, lat, lng })).data
  expect(await tip('1', '29.85', '121.30')).toMatchObject({ status: 1, memberCityAid: '2', memberCityAreaid: '331400' })
  // No tip is expected when the position belongs to the chosen city, when it lies in a place that
  // has status 1 above, or when it is missing.
  for (const same of [await tip('2', '29.85', '121.30'), await tip('1', '29.2', '119.4'), await tip('1', '', '')]) {
    expect(same.status).toBe(0)
  }
})

test('uploads are stored, unless their file type could contain a script', async () => {
  const city = createCity()
  const send = (type: string, is_base = '0') =>
    callAction(city, '&do=uploadFiles', { file: new File(['…'], 'a', { type }), is_base })
  const { img } = (await send('image/png')).data
  expect(await uploads(city).get(img)!.text()).toBe('…')
  expect(uploads(city).has(atob((await send('video/mp4', '1')).data.img))).toBe(true)
  for (const type of ['image/svg+xml', 'image/any+xml', 'text/html', '']) expect((await send(type)).errno).toBe(1)

  // Puts a pretend file of 400 MiB straight into the map, past the limit check. The next upload
  // then exceeds the limit and drops the oldest files one by one until it alone remains.
  uploads(city).set('/large.mp4', { size: 400 * 2 ** 20 } as File)
  expect((await send('image/png')).data.img).toBe([...uploads(city).keys()].at(-1))
  expect(uploads(city).has(img)).toBe(false)
  expect(uploads(city).size).toBe(1)
})

test('merging two accounts needs the verification code and adds up the balances', async () => {
  const city = createCity()
  const [member, other] = city.members
  // Reads the sum and the number first, since merging empties both in `other`.
  const [both, { mobile }] = [member.balance + other.balance, other]
  const merge = (fields: Record<string, string>) =>
    callAction(city, '&p=member&do=changeMobile', { mobile, mergeflag: 1, ...fields })
  expect([await merge({}), await merge({ code: '0000' })]).toMatchObject([{ errno: 1 }, { errno: 1 }])
  expect(await merge({ code: mobile.slice(-4) })).toMatchObject({ errno: 0 })
  expect(member).toMatchObject({ mobile, balance: roundToCents(both) })
  expect(other).toMatchObject({ mobile: '', balance: 0, points: 0 })
})
