import { frameSize } from '@/platform/device'
import { log } from '@/platform/log'
import { topPage } from '@/platform/pageStack'
import { showModal } from '@/platform/prompts'
import { onOtherTabWrite, readStorage, removeFromStorage, writeStorage } from '@/platform/storage'
import { applyUpdate, canUpdate, loadUpdate } from '@/platform/update'
import { lastPosition, loadIconPrefix, selectAgent } from './city'
import { openHome } from './links'
import type { CustomerService, PlatformInfo, Words } from './records'
import { storeRegions } from './regions'
import { loadRecord, reloadMember, retryForever } from './requests'
import { followOtherTabs, loadChatSettings } from './signIn'
import { appState } from './state'
import { isOneOf, nonEmptyRecord, toArray } from './values'
import { loadWords, words } from './words'

/**
 * Runs once, before the first page opens. The requests run in the background, and the page starts with the records of
 * the last launch. If a link names another city agent, the page waits for that agent, for 3 s at most.
 */
export async function onLaunch(query: Record<string, string>) {
  log('App Launch')
  const agent = nonEmptyRecord(readStorage('agencyData'))
  /** The link names a different city agent from the stored one. */
  const leadsElsewhere = Boolean(query.aid) && !isOneOf(query.aid, agent?.aid)
  Object.assign(appState, {
    agent: leadsElsewhere ? undefined : agent,
    aid: query.aid || agent?.aid || '',
    member: nonEmptyRecord(readStorage('userinfo')),
    appInfo: nonEmptyRecord(readStorage('platformInfor')) ?? {},
    customerService: nonEmptyRecord(readStorage('CustomerService')),
    imgPrefix: readStorage('imgPrefix') ?? '',
  })
  loadWords()
  void loadRecord<PlatformInfo>('&do=GetPlatformInfor', (data) => {
    appState.appInfo = data
    writeStorage('phone', data.phone)
    writeStorage('platformInfor', data)
  })
  void loadRecord('&do=TransformationLink', (links) => writeStorage('pagelinkList', links))
  void loadRecord<CustomerService>('&do=CustomerService', (data) => {
    removeFromStorage('btnleftAndbottom')
    storeCustomerService(data)
  })
  void loadIconPrefix()
  void loadChatSettings()
  void reloadMember()
  onOtherTabWrite('tavrel_user_token', followOtherTabs)
  // The list of regions is large, and would delay the first page.
  if (!toArray(readStorage('cityList')).length) setTimeout(() => loadRecord('&do=CityInfo', storeRegions), 3000)
  void loadRecord('&do=TextSubstitution', applyWords)
  void offerUpdate()
  // Platform rule: every launch sends this request, though the app doesn't use the response.
  void retryForever('&do=Shareinfo')
  if (leadsElsewhere) {
    removeFromStorage('memberCityAreaid')
    return Promise.race([selectAgent(retryForever), new Promise((late) => setTimeout(late, 3000))])
  }
  // Keep the city that the user has chosen, wherever the device is.
  if (agent)
    void selectAgent(
      retryForever,
      readStorage('curLoction') && lastPosition(),
      '',
      readStorage('memberCityAreaid') || agent.areaid,
    )
}

/** Stores the member who sent the link as the inviter. */
export function storeInviter(query: Record<string, string>) {
  if (!query.head_id) return
  writeStorage('head_id', query.head_id)
  writeStorage('dating_head_id', query.head_id)
}

export const onHide = () => log('App Hide')

/** Also stores the record's two picture sizes, scaled to the app's width. */
export function storeCustomerService(data: CustomerService) {
  const { width } = frameSize()
  for (const key of ['imgstyle', 'listimgstyle'] as const) {
    const box = data[key]
    const height = (width * Number(box?.height)) / Number(box?.width)
    if (Number.isFinite(height)) writeStorage(key, { width, height })
  }
  writeStorage('CustomerService', data)
  appState.customerService = data
}

const publishingPages = [
  'pages/mainPages/Settled/Settled',
  'pages/subPages/merchant/sendDynamic/sendDynamic',
  'pages/subPages/postRelease/postRelease',
  'pagesA/comment/comment',
]

function applyWords(record: Words) {
  writeStorage('TextSubstitution', record)
  loadWords()
  // Platform rule: only the text "1" counts here, not the number 1. It means that an app store is reviewing the app.
  if (words.examineing === '1') {
    appState.mayPublish = false
    if (publishingPages.includes(topPage()?.path ?? '')) openHome('reLaunch')
  }
}

async function offerUpdate() {
  if (!canUpdate) return
  const update = await loadUpdate().catch(() => 'none')
  log('update:', update)
  if (update === 'failed') await showModal({ title: '升级失败', text: '新版本下载失败，请检查网络！' })
  if (update !== 'ready') return
  const restart = await showModal({ title: '更新提示', text: '新版本已经准备好，是否重启应用？', cancel: '取消' })
  if (restart) await applyUpdate()
}
