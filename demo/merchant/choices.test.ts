import { expect, test } from 'vitest'
import { foundCity } from '../areas.ts'
import { listPrice } from '../city/goods.ts'
import { groupsOf, type Row, rowsOf, setChoices, setPrice } from './choices.ts'

test('a choice that takes the former name of another one is a choice of its own', () => {
  const goods = foundCity().goods(306)
  const sizes = (...items: [id: number, title: string][]) => [
    { id: 0, title: '尺寸', items: items.map(([id, title]) => ({ id, title })) },
  ]
  const row = (title: string, price: string) => ({ title, price, stock: '1' })
  setChoices(goods, sizes([0, '大']), [row('大', '9')])
  setChoices(goods, sizes([1, '特大'], [0, '大']), [row('特大', '12'), row('大', '9')])
  expect(rowsOf(goods)).toMatchObject([
    { title: '特大', price: '12.00' },
    { title: '大', price: '9.00' },
  ])
})

test('sizes cost what stands in their rows, whatever the goods cost and however that rises', () => {
  const goods = foundCity().goods(108)
  const prices = () => rowsOf(goods).map(({ price }) => price)
  const before = prices()
  setPrice(goods, 99)
  expect(prices()).toEqual(before)
  expect(listPrice(goods)).toBe(99)
  goods.tiers = [{ to: 1000, price: 120 }]
  setChoices(
    goods,
    groupsOf(goods),
    rowsOf(goods).map((row) => ({ ...row, price: '70' })),
  )
  expect(prices()).toEqual(['70.00', '70.00', '70.00'])
})

test('sizes that share a stock still do when only a price changes', () => {
  const goods = foundCity().goods(203)
  const stocks = () => [goods.stock, ...rowsOf(goods).map(({ stock }) => stock)]
  const before = stocks()
  const change = (row: Partial<Row>) => {
    const [first, ...others] = rowsOf(goods)
    setChoices(goods, groupsOf(goods), [{ ...first, ...row }, ...others])
  }
  change({ price: '90' })
  change({ price: '95' })
  expect(rowsOf(goods)[0].price).toBe('95.00')
  expect(stocks()).toEqual(before)
  change({ stock: '5' })
  expect(stocks()).toEqual([185, '5', '60', '60', '0', '60'])
})
