import { expect, test } from 'vitest'
import { foundCity } from '../areas.ts'
import { rowsOf, setChoices } from './choices.ts'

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
