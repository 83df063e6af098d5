/*
 * Checks how `setVariants` and `setPrice` preserve option ids, prices and stock when the
 * merchant's form is saved again. Each test creates its own city, so changes to goods don't reach
 * another test. The last test also places orders, to see what a customer is told about an option
 * that has since gone.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { getMinPrice, listPrice } from '../city/goods.ts'
import { getOptionGroups, getVariantRows, setPrice, setVariants, type VariantRow } from './choices.ts'

test('a new option with the former name of a renamed option gets its own price', () => {
  const goods = createCity().goods(306)
  const sizes = (...items: [id: number, title: string][]) => [
    { id: 0, title: '尺寸', items: items.map(([id, title]) => ({ id, title })) },
  ]
  const row = (title: string, price: string) => ({ title, price, stock: '1' })
  setVariants(goods, sizes([0, '大']), [row('大', '9')])
  // Option 1 is renamed, and a new one takes its former name. Because id 1 is still in the form,
  // the new option can't claim it by title. With a shared id, both rows would end up under one key
  // and the first price would be lost.
  setVariants(goods, sizes([1, '特大'], [0, '大']), [row('特大', '12'), row('大', '9')])
  expect(getVariantRows(goods)).toMatchObject([
    { title: '特大', price: '12.00' },
    { title: '大', price: '9.00' },
  ])
})

test('each option keeps its own price when the price of the goods changes', () => {
  const goods = createCity().goods(108)
  const prices = () => getVariantRows(goods).map(({ price }) => price)
  const before = prices()
  setPrice(goods, 99)
  expect(prices()).toEqual(before)
  expect(listPrice(goods)).toBe(99)
  // The tier price of 120 must not replace the 70 that each option gets below.
  goods.tiers = [{ to: 1000, price: 120 }]
  setVariants(
    goods,
    getOptionGroups(goods),
    getVariantRows(goods).map((row) => ({ ...row, price: '70' })),
  )
  expect(prices()).toEqual(['70.00', '70.00', '70.00'])
  expect(getMinPrice(goods)).toBe(70)
})

test('options that share a stock still share it after a price change', () => {
  const goods = createCity().goods(203)
  const stocks = () => [goods.stock, ...getVariantRows(goods).map(({ stock }) => stock)]
  const before = stocks()
  const change = (row: Partial<VariantRow>) => {
    const [first, ...others] = getVariantRows(goods)
    setVariants(goods, getOptionGroups(goods), [{ ...first, ...row }, ...others])
  }
  change({ price: '90' })
  // The second change starts from variants that already have prices but no stock of their own,
  // which must still count as sharing.
  change({ price: '95' })
  expect(getVariantRows(goods)[0].price).toBe('95.00')
  expect(stocks()).toEqual(before)
  change({ stock: '5' })
  // One changed stock ends the sharing. Each variant now stores its own number, and the total is 5
  // + 60 + 60 + 0 + 60 = 185.
  expect(stocks()).toEqual([185, '5', '60', '60', '0', '60'])
})

test('an order with an unavailable option is refused, and the message names the option', async () => {
  const city = createCity()
  const goods = city.goods(306)
  const offer = (...titles: string[]) =>
    setVariants(
      goods,
      [{ id: 0, title: '尺寸', items: titles.map((title) => ({ id: 0, title })) }],
      titles.map((title) => ({ title, price: '9', stock: '3' })),
    )
  offer('大', '小')
  const { id } = goods.specs[0].options[1]
  const said = async () => {
    const fields = { id: goods.id, num: 1, specid: id, addressid: 1001 }
    return (await callAction(city, '&p=pay&do=createOrder', fields)).message
  }
  goods.variants[id].stock = 0
  expect(await said()).toContain('“小”没有了')
  // Removing “小” before adding “中” matters: if ids were counted from the current options alone,
  // “中” would now get the id of “小”, and the old order form would buy the wrong size.
  offer('大')
  offer('大', '中')
  expect(await said()).toContain('“小”已经没有了')
})
