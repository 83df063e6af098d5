/** The kinds of offers on the card page, by the server's code. */
export const offerKinds: Record<string, Kind> = {
  zk: {
    action: '&p=halfcard&do=homeList',
    fields: { type: 1, is_total: 1 },
    filterFields: { day: { is_vip: 1 }, class: { is_vip: 1 } },
  },
  pr: { action: '&p=halfcard&do=homeList', fields: { type: 2, is_total: 1 }, filterFields: { class: { is_vip: 1 } } },
  lb: {
    action: '&p=halfcard&do=packageList',
    fields: { status: 1, is_total: 1 },
    filterFields: { day: { status: undefined, type: 1 } },
  },
  qg: goods('rush', { status: '' }, { button: () => '去购买', sold: true }),
  tg: goods('groupon', { status: 2 }, { regularPricePrefix: '市场价：¥ ', button: () => '去购买' }),
  pt: goods('tvfightgroup', { status: '' }, { mark: '拼团', regularPricePrefix: '市场价:', button: () => '去拼团' }),
  kj: goods(
    'bargain',
    { status: '' },
    { mark: '砍价', before: '可砍至', regularPricePrefix: '市场价:', button: () => '去砍价' },
  ),
  kq: {
    ...goods('tvcoupon', {}, { sold: true, button: ({ price }) => (price === '0' ? '去领取' : '去购买') }),
    categoriesAction: undefined,
  },
  jf: {
    action: '&p=consumption&do=homeList',
    fields: { is_vip: 1, type: '' },
    categoriesAction: '&p=consumption&do=cateList',
    goods: { button: () => '去兑换' },
  },
}

/**
 * Everything needed to request one kind of offer and show its entries. `offerKinds` is looked up
 * by the server's code, so a new kind needs an entry there.
 */
interface Kind {
  action: string
  /**
   * `zk` and `pr` share an action, so `type` 1 or 2 tells the server which of them to list.
   */
  fields: object
  /** Additional request fields after the member has chosen a day or a category. */
  filterFields?: { day?: object; class?: object }
  /**
   * `kq` sets this to undefined after the spread, which removes the action that `goods` has added.
   */
  categoriesAction?: string
  goods?: Wording
}

interface Wording {
  mark?: string
  /** Text before the price. */
  before?: string
  regularPricePrefix?: string
  /** Shows how many have been sold. */
  sold?: true
  /**
   * A function, because the label can depend on the price: `kq` returns 去领取 for the text '0' and
   * 去购买 otherwise.
   */
  button: (goods: { price?: string | number }) => string
}

/**
 * Later fields win, so a kind can override `is_vip` and `is_total`. For `tg`, the result requests
 * '&p=groupon&do=homeList' with `is_vip` 1, `is_total` 1 and `status` 2.
 */
function goods(module: string, fields: object, wording: Wording) {
  return {
    action: `&p=${module}&do=homeList`,
    fields: { is_vip: 1, is_total: 1, ...fields },
    categoriesAction: `&p=${module}&do=cateList`,
    goods: wording,
  }
}
