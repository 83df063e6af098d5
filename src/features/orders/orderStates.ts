/** The statuses of an order, by the server's number. Buyers and merchants see the same texts. */
export const orderStates: Record<string, { text: string; icon?: string }> = {
  0: { text: '待付款', icon: 'merchant/fk.png' },
  1: { text: '待使用', icon: 'merchant/sy.png' },
  2: { text: '待评价', icon: 'merchant/pj.png' },
  3: { text: '已完成', icon: 'merchant/wc.png' },
  4: { text: '待收货', icon: 'merchant/sh.png' },
  5: { text: '已取消', icon: 'merchant/qx.png' },
  6: { text: '待退款' },
  7: { text: '已退款', icon: 'merchant/tk.png' },
  8: { text: '待发货', icon: 'merchant/sh.png' },
  9: { text: '已过期', icon: 'merchant/qx.png' },
  10: { text: '退款中', icon: 'merchant/sy.png' },
}

export const detailStates: typeof orderStates = {
  ...orderStates,
  997: { text: '待使用', icon: 'centerMerchant/yfh.png' },
  998: { text: '卖家已发货', icon: 'centerMerchant/yfh.png' },
}

/** Returns an unknown status as it is. */
export const stateText = (status?: number | string) => orderStates[String(status)]?.text ?? String(status ?? '')
