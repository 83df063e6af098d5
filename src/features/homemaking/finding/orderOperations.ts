/*
 * Derives from an order's status the text that describes it and the buttons that a buyer or a
 * provider gets. The rows of `operations` pair a button with a role and a condition, and
 * `availableOperations` filters them, so buttons appear in table order.
 */
import { isOneOf, type Value } from '@/app/values'

export interface ServiceOrder {
  id: Value
  /** Service id. */
  fkid: Value
  title?: string
  thumb?: string
  /** Total price. */
  price?: string
  status: Value
  express?: { address?: string }
  /** The provider. Only the buyer's list contains these two fields. */
  artificerLogo?: string
  artificerName?: string
  avatar?: string
  nickname?: string
  /** Member id of the buyer. */
  mid?: Value
  mobile?: string
}

const states: Record<string, string> = {
  0: '未支付',
  1: '待服务',
  2: '待评价',
  3: '已完成',
  5: '已取消',
  6: '待退款',
  10: '退款申请中',
}
/**
 * A status without an entry counts as refunded, for example 7.
 */
export const stateText = ({ status }: ServiceOrder) => states[status] ?? '已退款'

export type OrderOperation =
  'cancel' | 'pay' | 'chat' | 'call' | 'finish' | 'review' | 'requestRefund' | 'confirmRefund' | 'confirm' | 'again'

/**
 * Builds a condition for the table: `is(3, 7)` accepts an order whose status is 3 or 7.
 */
const is =
  (...states: number[]) =>
  ({ status }: ServiceOrder) =>
    isOneOf(status, ...states)
const hasNumber = ({ mobile }: ServiceOrder) => Boolean(mobile)

/** Operations of the buyer (role 1) and of the provider (role 2). `main` buttons are highlighted. */
const operations: {
  /**
   * Not unique in the table: `call` has one row for each role.
   */
  operation: OrderOperation
  text: string
  role: '1' | '2'
  main?: true
  when: (order: ServiceOrder) => boolean
}[] = [
  { operation: 'cancel', text: '取消订单', role: '1', when: is(0) },
  { operation: 'pay', text: '付款', role: '1', main: true, when: is(0) },
  { operation: 'chat', text: '私信联系', role: '2', when: () => true },
  { operation: 'call', text: '电话联系', role: '2', when: hasNumber },
  { operation: 'finish', text: '完成', role: '2', main: true, when: is(1) },
  { operation: 'review', text: '评价', role: '1', main: true, when: is(2) },
  { operation: 'requestRefund', text: '退款', role: '1', when: (order) => is(1)(order) && Number(order.price) !== 0 },
  { operation: 'confirmRefund', text: '退款', role: '2', main: true, when: is(10) },
  { operation: 'confirm', text: '确认订单', role: '1', main: true, when: is(1) },
  { operation: 'call', text: '电话联系', role: '1', when: hasNumber },
  { operation: 'again', text: '再来一单', role: '1', when: is(3, 7) },
]
/**
 * A buyer's order with status 1, price "60" and a mobile number gets 退款, 确认订单 and 电话联系. With price
 * "0.00" the refund button is left out.
 */
export const availableOperations = (order: ServiceOrder, role: string) =>
  operations.filter((one) => one.role === role && one.when(order))
