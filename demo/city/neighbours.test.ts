/*
 * Tests how members and stores affect each other through group purchases, transferred orders,
 * messages and questions. Each test creates its own city and takes members from the front of its
 * list. The tests of automatic answers set `city.now` to a fixed time one day later and then call
 * `runDueEvents`, which creates the answers that are due by then.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { messages, sendMessage } from '../chat/messages.ts'
import { articles } from '../info/articles.ts'
import { addComment, comments } from '../info/comments.ts'
import { getCodes, getMemberCodes, redeemCodes, transferOrder } from '../orders/codes.ts'
import { day } from './calendar.ts'
import type { Member } from './members.ts'
import { pay, placeOrder } from './orders.ts'

test('a group purchase refuses members who have already joined, and payments once it is full', () => {
  const city = createCity()
  const [member, friend, late] = city.members
  const goods = city.goods(303)
  const options = goods.specs.map((spec) => spec.options[0].id)
  const order = (one: Member, group?: number) => placeOrder(city, one, { items: [{ goods, options }], group })
  const join = (one: Member, group?: number) => pay(city, order(one, group), one, 'wechat')
  const first = join(member)
  expect(() => join(member, first.id)).toThrow('您已经在这个团里了')
  // Placed while the group still has room, but not paid. An unpaid order takes no place, so the
  // friend can still fill the group.
  const second = order(late, first.id)
  expect(join(friend, first.id).group).toBe(first.id)
  expect(first.waits).toBeUndefined()
  // Both ways to be late: paying for an order that was placed in time, and placing a new one.
  for (const tooLate of [() => pay(city, second, late, 'wechat'), () => order(late, first.id)])
    expect(tooLate).toThrow('这个团已经拼满或结束了')
  expect(second.paid).toBeUndefined()
})

test('a running group purchase keeps its size and end time when the store changes them', async () => {
  const city = createCity()
  const goods = city.goods(303)
  const options = goods.specs.map((spec) => spec.options[0].id)
  const [member, friend] = city.members
  const join = (one: Member, group?: number) =>
    pay(city, placeOrder(city, one, { items: [{ goods, options }], group }), one, 'wechat')
  const first = join(member)
  const detail = () => callAction(city, '&p=tvfightgroup&do=groupDetail', { group_id: first.id })
  const before = await detail()
  Object.assign(goods, { groupSize: 5, form: { ...goods.form, grouptime: 1 } })
  expect(await detail()).toEqual(before)
  join(friend, first.id)
  // With the new size of 5, two members would still be waiting. The group keeps the size it
  // started with.
  expect(first.waits).toBeUndefined()
})

test('a transferred order gets new codes, and its buyer keeps the used codes', () => {
  const city = createCity()
  const [buyer, friend] = city.members
  const order = pay(city, placeOrder(city, buyer, { items: [{ goods: city.goods(504), num: 3 }] }), buyer, 'wechat')
  const [{ id }] = getCodes(city, order)
  const [used, ...left] = getCodes(city, order).map(({ text }) => text)
  // Uses one of the three codes, so two are left to transfer.
  redeemCodes(city, order, [String(id)], buyer.mid, 4)
  transferOrder(city, order, friend.mid)
  const codes = (of: Member) => getMemberCodes(city, order, of.mid).map(({ text }) => text)
  expect(codes(buyer)).toEqual([used])
  expect(codes(friend)).toHaveLength(2)
  // The buyer has seen the old codes, so the friend's codes must all differ from them.
  expect(codes(friend).filter((text) => left.includes(text))).toEqual([])
})

test("the stand-in city answers chat messages only for members who aren't signed in", () => {
  const city = createCity()
  const [member, other, signedIn] = city.members
  signedIn.token = 'signed in'
  for (const { mid } of [other, signedIn]) sendMessage(city, { member: member.mid }, { member: mid }, 0, '在吗？')
  // Calculated before `city.now` is replaced. A function that called `city.now()` itself would
  // recurse endlessly.
  const later = city.now() + day
  city.now = () => later
  const before = messages(city).length
  city.runDueEvents()
  expect(messages(city).slice(before)).toMatchObject([{ from: { member: other.mid } }])
})

test('a store replies to messages automatically until its owner uses the app', async () => {
  const city = createCity()
  const [owner, customer] = city.members
  const store = city.stores.find((one) => one.owner === owner.mid)!.id
  const answersTo = (content: string) => {
    sendMessage(city, { member: customer.mid }, { store }, 0, content)
    // Counted after the customer's message is sent, so the slice contains only what `runDueEvents`
    // adds.
    const before = messages(city).length
    const later = city.now() + day
    city.now = () => later
    city.runDueEvents()
    return messages(city)
      .slice(before)
      .filter(({ from }) => 'store' in from && from.store === store).length
  }
  expect(answersTo('在吗？')).toBe(1)
  // The owner's first request ends the simulation of the store, so the next message stays
  // unanswered.
  await callAction(city, '&p=member&do=memberInfo')
  expect(answersTo('还在吗？')).toBe(0)
})

test('an author answers questions about an article automatically until the author uses the app', async () => {
  const city = createCity()
  const [author, reader] = city.members
  const article = articles(city).find((one) => one.author === author.mid)!
  const ask = () => {
    addComment(city, article.id, reader.mid, '在哪里？')
    const later = city.now() + day
    city.now = () => later
    city.runDueEvents()
    // The newest comment must be first. The earlier question already has a reply, and would hide a
    // missing one here.
    return comments(city)[0].reply
  }
  expect(ask()).toBeTruthy()
  await callAction(city, '&p=member&do=memberInfo')
  expect(ask()).toBeUndefined()
})
