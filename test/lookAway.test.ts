import { expect, test } from 'vitest'
import { openApp } from './app'

/** Pages that ask anew: what stays chosen there, and the taps that choose it, and that have the page ask. */
const choices: [address: string, marked: string, ...taps: string[]][] = [
  ['pages/subPages/dealer/contactway/contactway', '我的微信', '我的微信', '修改', '确定'],
  ['pages/subPages2/coursegoods/localindex/localindex?type=3&cate_id=1', '全部', '全部'],
  ['pages/subPages2/houseproperty/residentialdetails/residentialdetails?id=20001', '租房', '租房', '2人收藏'],
  ['pages/mainPages/Settled/Settled?merchatype=1', '购物', '请选择行业分类', '购物'],
]

test.each(choices)('on %s "%s" is still chosen when the page has asked anew', async (address, marked, ...taps) => {
  const app = await openApp(address)
  for (const name of taps) await app.tap(name)
  const marks = () =>
    [...app.frame.contentDocument!.querySelectorAll('[aria-selected=true], [aria-pressed=true]')].map(
      ({ textContent }) => textContent!.trim(),
    )
  expect(marks()).toContain(marked)
  await app.lookAway()
  expect(marks()).toContain(marked)
})
