import { expect, test } from 'vitest'
import { ask } from '../../test/ask.ts'
import { foundCity } from '../areas.ts'
import { messages, write } from '../chat/messages.ts'
import { codesFor, codesOf, passOn, useCodes } from '../orders/codes.ts'
import { day } from './calendar.ts'
import type { Member } from './members.ts'
import { pay, place } from './orders.ts'

test('nobody joins a group twice, and who comes too late for the last place pays nothing', () => {
  const city = foundCity()
  const [member, friend, late] = city.members
  const goods = city.goods(303)
  const options = goods.specs.map((spec) => spec.options[0].id)
  const order = (one: Member, group?: number) => place(city, one, { items: [{ goods, options }], group })
  const join = (one: Member, group?: number) => pay(city, order(one, group), one, 'wechat')
  const first = join(member)
  expect(() => join(member, first.id)).toThrow('您已经在这个团里了')
  const second = order(late, first.id)
  expect(join(friend, first.id).group).toBe(first.id)
  expect(first.waits).toBeUndefined()
  for (const tooLate of [() => pay(city, second, late, 'wechat'), () => order(late, first.id)])
    expect(tooLate).toThrow('这个团已经拼满或结束了')
  expect(second.paid).toBeUndefined()
})

test('a group keeps the size and the end that it began with, whatever the store changes', async () => {
  const city = foundCity()
  const goods = city.goods(303)
  const options = goods.specs.map((spec) => spec.options[0].id)
  const [member, friend] = city.members
  const join = (one: Member, group?: number) =>
    pay(city, place(city, one, { items: [{ goods, options }], group }), one, 'wechat')
  const first = join(member)
  const detail = () => ask(city, '&p=tvfightgroup&do=groupDetail', { group_id: first.id })
  const before = await detail()
  Object.assign(goods, { groupSize: 5, form: { ...goods.form, grouptime: 1 } })
  expect(await detail()).toEqual(before)
  join(friend, first.id)
  expect(first.waits).toBeUndefined()
})

test('what is given away has new codes, and its buyer keeps what was used', () => {
  const city = foundCity()
  const [buyer, friend] = city.members
  const order = pay(city, place(city, buyer, { items: [{ goods: city.goods(504), num: 3 }] }), buyer, 'wechat')
  const [{ id }] = codesOf(city, order)
  const [used, ...left] = codesOf(city, order).map(({ text }) => text)
  useCodes(city, order, [String(id)], buyer.mid, 4)
  passOn(city, order, friend.mid)
  const codes = (of: Member) => codesFor(city, order, of.mid).map(({ text }) => text)
  expect(codes(buyer)).toEqual([used])
  expect(codes(friend)).toHaveLength(2)
  expect(codes(friend).filter((text) => left.includes(text))).toEqual([])
})

test('neighbours answer, but whoever is signed in does so themselves', () => {
  const city = foundCity()
  const [member, other, signedIn] = city.members
  signedIn.token = 'signed in'
  for (const { mid } of [other, signedIn]) write(city, { member: member.mid }, { member: mid }, 0, '在吗？')
  const later = city.now() + day
  city.now = () => later
  const before = messages(city).length
  city.catchUp()
  expect(messages(city).slice(before)).toMatchObject([{ from: { member: other.mid } }])
})

test('a store answers by itself until its owner uses the app', async () => {
  const city = foundCity()
  const [owner, customer] = city.members
  const store = city.stores.find((one) => one.owner === owner.mid)!.id
  const answersTo = (content: string) => {
    write(city, { member: customer.mid }, { store }, 0, content)
    const before = messages(city).length
    const later = city.now() + day
    city.now = () => later
    city.catchUp()
    return messages(city)
      .slice(before)
      .filter(({ from }) => 'store' in from && from.store === store).length
  }
  expect(answersTo('在吗？')).toBe(1)
  await ask(city, '&p=member&do=memberInfo')
  expect(answersTo('还在吗？')).toBe(0)
})
