/*
 * Builds the replies for a dealer's home page, contact details and help text. The home page
 * settles commissions first and then gathers figures from the dealer's account, customers,
 * referred stores and taxi fares. Contact details link two dealers: `setContactInformation` writes
 * to the sender's own dealer record, and `getContactInformation` reads the record of the sender's
 * upline, so what one dealer saves is shown to the dealers they invited.
 */
import { type Actions, requireMember } from '../city/actions.ts'
import { hasMembershipCard } from '../city/members.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { earnedSince, getCommissions, getPeriodStarts, settleCommissions, shareholders } from './commissions.ts'
import { findDealer, findInviter, getCustomers, getIndirectCustomers, requireDealer } from './dealers.ts'
import { findDriver, getFareTotals, taxiCompanies } from './drivers.ts'
import { getDealerLevel } from './levels.ts'
import { getReferredStores } from './salesman.ts'

const communityCode = qrCodeUrl('pages/mainPages/index/index')

const help = `
<h3>怎么赚佣金</h3><p>把好东西分享给朋友：发链接、发卡片、存海报都可以。朋友通过它登录后，就一直是你的客户。</p>
<h3>什么时候到账</h3><p>朋友付款后佣金记为未结算；商品使用或收货后结算，可以提现。退款的订单不结算。</p>
<h3>怎么升级</h3><p>在“等级”里看还差多少。等级越高，佣金比例越高。</p>`

export default {
  distribution: {
    distributorInfo(context) {
      const { city } = context
      // Tells other members apart with `type: 1`, before `requireDealer` would refuse the request.
      if (!findDealer(city, requireMember(context).mid)) return { type: 1 }
      // Has to run before the balance and records are read, or commission that has become due
      // would be missing from the amounts below.
      settleCommissions(city)
      const { member, dealer } = requireDealer(context)
      const { mid } = member
      const starts = getPeriodStarts(city.now())
      const driver = findDriver(city, mid)
      const merchants = getReferredStores(city, mid)
      const group = getIndirectCustomers(city, mid)
      // `nowmoney` is the present balance, while the earnings add up records that belong to
      // orders: after earning 80 and withdrawing 30, `nowmoney` is 50.00 and `dismoney` 80.00. The
      // order totals also count unsettled and refunded orders.
      return {
        type: 0,
        avatar: member.avatar,
        nickname: member.nickname,
        mobile: member.mobile,
        shareholder: Number(shareholders.includes(mid)),
        groupflag: String(Number(group.length > 0)),
        group_level_name: '团长',
        show_lv: '1',
        level_name: getDealerLevel(city, dealer).name,
        rankshow: 1,
        dstext: '导师',
        nowmoney: dealer.balance.toFixed(2),
        day_money: earnedSince(dealer, starts.day).toFixed(2),
        month_money: earnedSince(dealer, starts.month).toFixed(2),
        dismoney: earnedSince(dealer, starts.all).toFixed(2),
        team_total: getCustomers(city, mid).length,
        order_total: getCommissions(city, dealer, 'own').length,
        shop_switch: 1,
        shop_total: merchants.length,
        group_team_total: group.length,
        group_order_total: getCommissions(city, dealer, 'group').length,
        share_order_total: getCommissions(city, dealer, 'holder').length,
        overtimeflag: Number(!hasMembershipCard(member, city.now())),
        hidegoods: 0,
        invitation_posters_link: `pages/mainPages/poster/poster?type=10&id=${mid}`,
        salemerchant: 1,
        applytaxi: Number(!driver),
        taxiqr: Number(Boolean(driver)),
        taxicom: taxiCompanies,
        taxipay: driver && getFareTotals(city, driver),
      }
    },

    getContactInformation(context) {
      const { city } = context
      const { member, dealer } = requireDealer(context)
      const upline = city.members.find(({ mid }) => mid === findInviter(city, member.mid))
      // Both values are empty strings if there is no upline or the upline isn't a dealer.
      const { wechat = '', code = '' } = findDealer(city, upline?.mid) ?? {}
      // A saved QR picture comes first, then a code generated from the WeChat name; with neither,
      // the field is empty.
      return {
        head_info: upline
          ? {
              avatar: upline.avatar,
              nickname: upline.nickname,
              mobile: upline.mobile,
              wechat_number: wechat,
              wechat_qrcode: code || (wechat && qrCodeUrl(wechat)),
            }
          : { hidehead: 1 },
        user_info: { wechat_number: dealer.wechat, wechat_qrcode: dealer.code },
        comm_info: { title: '青澜推广员交流群', qrcode: communityCode },
        text_set: {
          dstext: '导师',
          dsinfotext: '有问题先问导师，他带过很多新人',
          grinfotext: '留下微信，方便客户和团员找到你',
        },
      }
    },

    setContactInformation(context) {
      const { dealer } = requireDealer(context)
      const { wechat_number, wechat_qrcode } = context.fields
      // A field that wasn't sent keeps its old value, while an empty string is stored and so
      // clears it.
      Object.assign(dealer, { wechat: wechat_number ?? dealer.wechat, code: wechat_qrcode ?? dealer.code })
    },

    getHelpNote: () => help,
  },
} satisfies Actions
