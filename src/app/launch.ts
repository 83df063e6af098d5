import { frameSize } from '@/platform/device'
import { log } from '@/platform/log'
import { topPage } from '@/platform/pageStack'
import { showModal } from '@/platform/prompts'
import { onOtherTabWrite, readStorage, removeFromStorage, writeStorage } from '@/platform/storage'
import { applyUpdate, canUpdate, loadUpdate } from '@/platform/update'
import { findAgent, lastPosition, loadIconPrefix } from './city'
import { openHome } from './links'
import type { CustomerService, PlatformInfo, Words } from './records'
import { storeRegions } from './regions'
import { loadRecord, reloadMember, retryForever } from './requests'
import { followOtherTabs, loadChatSettings } from './signIn'
import { appState } from './state'
import { isOneOf, nonEmptyRecord, toArray } from './values'
import { loadWords, words } from './words'

/**
 * Runs once, before the first page, which starts with the records of the last launch while the requests run. Only for a link to
 * another agent does it wait for an answer, 3 s at most: the page that opens is about their city.
 */
export async function onLaunch(query: Record<string, string>) {
  log('App Launch')
  const agent = nonEmptyRecord(readStorage('agencyData'))
  /** A link leads to another agent. */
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
  // The regions are many, and would hold up the first page.
  if (!toArray(readStorage('cityList')).length) setTimeout(() => loadRecord('&do=CityInfo', storeRegions), 3000)
  void loadRecord('&do=TextSubstitution', applyWords)
  void offerUpdate()
  // The platform expects this request, though nothing here needs the answer.
  void retryForever('&do=Shareinfo')
  if (leadsElsewhere) {
    removeFromStorage('memberCityAreaid')
    return Promise.race([findAgent(retryForever), new Promise((late) => setTimeout(late, 3000))])
  }
  // The city stays the one that the user has chosen, wherever the device is.
  if (agent)
    void findAgent(
      retryForever,
      readStorage('curLoction') && lastPosition(),
      '',
      readStorage('memberCityAreaid') || agent.areaid,
    )
}

/** Remembers who sent the link that brought the app to the front, as the inviter. */
export function onShow(query: Record<string, string>) {
  if (!query.head_id) return
  writeStorage('head_id', query.head_id)
  writeStorage('dating_head_id', query.head_id)
}

export const onHide = () => log('App Hide')

/** Stores the customer service record, and the two picture sizes in it, scaled to the window. */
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
