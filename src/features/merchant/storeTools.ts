/*
 * Builds the links of a store's tool menu from the flags in the store's data. `storeTools` filters
 * the links by what the store may use, and `alwaysAvailableTools` adds those that don't need the
 * store's data. Both write icons as short file names and pass the result through `drawn`, which
 * turns them into URLs. `sid` goes into the links under different names, such as `sid`, `sids`,
 * `ids` or `id`, so copying a link means checking its parameter.
 */
import { homePage } from '@/app/links'
import { isYes, type Value } from '@/app/values'
import { iconUrl } from '@/app/words'
import { storePageUrl } from '@/parts/commonActions'
import { withQuery } from '@/platform/query'

export interface CurrentStoreInfo {
  storelogo?: string
  storename?: string
  /** The day on which the paid period ends. */
  endtime?: string
  /** 1: temporarily closed. */
  temclose?: Value
  nowmoney?: Value
  /** 1: stores can have their business license verified. */
  switch?: Value
  attestation?: { attestation?: Value }
  /** The store's state in the phone book. Missing or the number 0: no link, 1: can register, 2: registered. */
  oofflag?: Value
  /**
   * Works the other way round from the flags below: only 0, an empty text, null or the text "null"
   * hides 我的招聘. If the field is missing from a loaded store, the link is shown.
   */
  recruit_switch?: Value
  housekeepstatus?: Value
  /**
   * Controls three links at once: 看房预约, 房源列表 and 获客列表.
   */
  housestatus?: Value
  hotelstatus?: Value
}

interface Tool {
  label: string
  icon: string
  url: string
  /**
   * A short status text for the tool; only 企业认证 sets it here.
   */
  state?: string
}
/**
 * Copies each tool, so the short icon name is converted just once.
 */
const drawn = (tools: Tool[]) => tools.map((tool) => ({ ...tool, icon: iconUrl(tool.icon) }))
/**
 * An empty object means that the store hasn't loaded. A single field is enough to count as loaded.
 */
const known = (store: CurrentStoreInfo) => Object.keys(store).length > 0

/** Returns the tools that the store has access to. Until the store has loaded, returns all tools. */
export function storeTools(store: CurrentStoreInfo, sid: Value) {
  const merchant = 'pages/subPages/merchant'
  const houses = isYes(store.housestatus)
  // A tool without `when` is offered to every store.
  const tools: (Tool & { when?: boolean })[] = [
    {
      label: '店员管理',
      icon: 'centerMerchant/manager.png',
      url: `${merchant}/merchantClerkList/merchantClerkList`,
    },
    { label: '我的客户', icon: 'centerMerchant/myuser.png', url: `${merchant}/merchantChat/merchantChat` },
    {
      label: '我的招聘',
      icon: 'centerMerchant/wdzp.png',
      url: withQuery('pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter', { sid }),
      when: !['0', '', 'null'].includes(String(store.recruit_switch)),
    },
    {
      label: '预约列表',
      icon: 'centerMerchant/yuyue.png',
      url: withQuery('pages/subPages2/booked/reservationList/reservationList', { sid }),
    },
    { label: '店铺主页', icon: 'centerMerchant/shopmain.png', url: storePageUrl(sid) },
    {
      label: '家政服务',
      icon: 'centerMerchant/msguser.png',
      url: withQuery('pages/subPages2/homemaking/myServiceList/myServiceList', { type: 1, sid }),
      when: isYes(store.housekeepstatus),
    },
    { label: '二维码', icon: 'centerMerchant/qrcode2.png', url: withQuery(`${merchant}/qrcodel/qrcodel`, { sid }) },
    {
      label: '房间列表',
      icon: 'centerMerchant/roomlist.png',
      url: withQuery('pagesA/hotelhomepage/roomlist/roomlist', { sids: sid }),
      when: isYes(store.hotelstatus),
    },
    {
      label: '看房预约',
      icon: 'centerMerchant/fcyy.png',
      url: withQuery('pages/subPages2/houseproperty/mymake/mymake', { id: sid }),
      when: houses,
    },
    {
      label: '房源列表',
      icon: 'centerMerchant/house.png',
      url: withQuery('pages/subPages2/houseproperty/secondeman/secondeman', {
        reltype: 2,
        newtype: 1,
        ids: sid,
        typecu: 1,
      }),
      when: houses,
    },
    {
      label: '获客列表',
      icon: 'centerMerchant/hkjl.png',
      url: withQuery('pages/subPages2/houseproperty/browsetime/browsetime', { sids: sid, type: 2 }),
      when: houses,
    },
  ]
  // A missing value counts as 0 and gives 未认证. A number outside the table, such as 3, gives 被驳回.
  const attestations: Record<string, string> = { 0: '未认证', 1: '待审核', 2: '已审核' }
  const attestation: Tool = {
    label: '企业认证',
    icon: 'merchant/qyrk.png',
    url: 'pages/subPages/attestationCenter/index?rzType=2',
    state: attestations[Number(store.attestation?.attestation || 0)] ?? '被驳回',
  }
  // The default covers only a missing `when`; an explicit false hides the tool once the store is
  // known.
  const offered = tools.filter(({ when = true }) => when || !known(store))
  // 企业认证 depends on `switch` alone and comes last. It stays outside the filter above, so an
  // unloaded store doesn't get it by the rule that shows everything.
  return drawn(isYes(store.switch) ? [...offered, attestation] : offered)
}

/** Returns links that also work when the store fails to load. */
export function alwaysAvailableTools({ oofflag }: CurrentStoreInfo, sid: Value) {
  const pages = 'pages/subPages2/phoneBook'
  const isIn = String(oofflag) === '2'
  // With 1 the link reads 入驻黄页 and opens the entry form, with 2 it reads 查看黄页 and opens
  // `logistics`. Other values that get a link read 前往黄页 and open the form too.
  const phoneBook: Tool = {
    label: isYes(oofflag) ? '入驻黄页' : isIn ? '查看黄页' : '前往黄页',
    icon: 'centerMerchant/shopmain.png',
    url: withQuery(isIn ? `${pages}/logistics/logistics` : `${pages}/enterForm/enterForm`, { sid }),
  }
  // The check is for truthiness, so the number 0 drops the phone book link, but the text "0" would
  // keep it.
  return drawn([
    ...(oofflag ? [phoneBook] : []),
    { label: '查看协议', icon: 'yhxy.png', url: 'pages/mainPages/agreement/agreement?agremType=store' },
    {
      label: '切换店铺',
      icon: 'centerMerchant/changeshop.png',
      url: 'pages/subPages/merchant/merchantChangeShop/merchantChangeShop',
    },
    { label: '返回首页', icon: 'centerMerchant/back.png', url: homePage },
  ])
}
