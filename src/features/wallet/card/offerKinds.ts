/** The kinds of offers on the card page by their codes: what asks for them, and what knows their classes. */
export const offerKinds: Record<string, { action: string; fields: object; classes?: string; goods?: Wording }> = {
  zk: { action: '&p=halfcard&do=homeList', fields: { type: 1, is_total: 1 } },
  pr: { action: '&p=halfcard&do=homeList', fields: { type: 2, is_total: 1 } },
  lb: { action: '&p=halfcard&do=packageList', fields: { status: 1, is_total: 1 } },
  qg: goods('rush', { status: '' }, { button: () => '去购买', sold: true }),
  tg: goods('groupon', { status: 2 }, { button: () => '去购买' }),
  pt: goods('tvfightgroup', { status: '' }, { mark: '拼团', button: () => '去拼团' }),
  kj: goods('bargain', { status: '' }, { mark: '砍价', before: '可砍至', button: () => '去砍价' }),
  kq: {
    ...goods('tvcoupon', {}, { sold: true, button: ({ price }) => (price === '0' ? '去领取' : '去购买') }),
    classes: undefined,
  },
  jf: {
    action: '&p=consumption&do=homeList',
    fields: { is_vip: 1, type: '' },
    classes: '&p=consumption&do=cateList',
    goods: { button: () => '去兑换' },
  },
}

interface Wording {
  mark?: string
  /** Before the price. */
  before?: string
  /** Shows how much of it is sold. */
  sold?: true
  button: (goods: { price?: string | number }) => string
}

function goods(module: string, fields: object, wording: Wording) {
  return {
    action: `&p=${module}&do=homeList`,
    fields: { is_vip: 1, is_total: 1, ...fields },
    classes: `&p=${module}&do=cateList`,
    goods: wording,
  }
}
