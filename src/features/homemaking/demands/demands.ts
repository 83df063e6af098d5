import type { Id, LooseList } from '@/app/values'

/** What a customer needs done at home. Only its owner's lists say how it stands. */
export interface Demand {
  id: Id
  /** Who needs it; "0" for nobody. */
  mid?: Id
  nickname?: string
  avatar?: string
  typename?: string
  name?: string
  status?: Id
  topflag?: Id
  /** As it is shown. */
  visitingtime?: string
  address?: string
  lat?: Id
  lng?: Id
  /** 1: neither the chat nor the pin shows. */
  hideprivate?: Id
  mobile?: Id
  detail?: string
  thumbs?: LooseList<string>
  /** The order that has to be paid first. */
  payorderid?: Id
  reason?: string
}

/** What owners can have for their demands. */
export interface DemandPromotions {
  set?: { payrefstatus?: Id }
  refmoney?: Id
  toparray?: LooseList<{ day: Id; topprice: Id }>
}

/** How a demand stands, and what its owner can do then; any other state waits for its payment. */
export const demandStates: Record<string, { text: string; colour: string; operations: string[] }> = {
  // Platform rule: only a demand that is published can be deleted.
  1: { text: '发布中', colour: 'var(--ok)', operations: ['下架', '删除', '管理'] },
  0: { text: '已关闭', colour: 'var(--faint)', operations: ['上架', '管理'] },
  5: { text: '待审核', colour: 'var(--accent)', operations: ['管理'] },
  6: { text: '被驳回', colour: 'var(--accent)', operations: ['管理'] },
  3: { text: '待支付', colour: 'var(--blue)', operations: ['去支付'] },
}
export const demandState = (status: Id) => demandStates[status] ?? { ...demandStates[3], operations: [] }
