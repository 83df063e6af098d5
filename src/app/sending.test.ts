/*
 * Checks which rows mention a price or points, as 元 also occurs in names.
 */
import { expect, test } from 'vitest'
import { namesPrice } from './sending'

test('a price is told from people and places that are called 元', () => {
  const rows = ['小计¥29.00', '共10 元一位', '500积分', '元宝 刚刚领取了此卡券', '星海街 1 号 2 单元']
  expect(rows.filter(namesPrice)).toEqual(rows.slice(0, 3))
})
