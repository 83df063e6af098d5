import { windowSize } from '@/platform/device'
import { log } from '@/platform/log'
import { topPage } from '@/platform/pageStack'
import { showModal } from '@/platform/prompts'
import { onWrittenElsewhere, read, remove, write } from '@/platform/storage'
import { applyUpdate, canUpdate, loadUpdate } from '@/platform/update'
import { askIcons, findAgent, lastPosition } from './city'
import { toHome } from './links'
import type { CustomerService, PlatformInfor, Words } from './records'
import { keepRegions } from './regions'
import { askFor, refreshMember, retryForever } from './requests'
import { askSettings, signedElsewhere } from './signIn'
import { appState } from './state'
import { filled, itemsOf, same } from './values'
import { readWords, words } from './words'

/**
 * Runs once, before the first page, which starts with the records of the last launch while the requests run. Only for a link to
 * another agent does it wait for an answer, 3 s at most: the page that opens is about their city.
 */
export async function onLaunch(query: Record<string, string>) {
  log('App Launch')
  const agent = filled(read('agencyData'))
  /** A link leads to another agent. */
  const leadsElsewhere = Boolean(query.aid) && !same(query.aid, agent?.aid)
  Object.assign(appState, {
    agent: leadsElsewhere ? undefined : agent,
    aid: query.aid || agent?.aid || '',
    member: filled(read('userinfo')),
    appInfo: filled(read('platformInfor')) ?? {},
    customerService: filled(read('CustomerService')),
    imgPrefix: read('imgPrefix') ?? '',
  })
  readWords()
  void askFor<PlatformInfor>('&do=GetPlatformInfor', (data) => {
    appState.appInfo = data
    write('phone', data.phone)
    write('platformInfor', data)
  })
  void askFor('&do=TransformationLink', (links) => write('pagelinkList', links))
  void askFor<CustomerService>('&do=CustomerService', (data) => {
    remove('btnleftAndbottom')
    keepCustomerService(data)
  })
  void askIcons()
  void askSettings()
  void refreshMember()
  onWrittenElsewhere('tavrel_user_token', signedElsewhere)
  // The regions are many, and would hold up the first page.
  if (!itemsOf(read('cityList')).length) setTimeout(() => askFor('&do=CityInfo', keepRegions), 3000)
  void askFor('&do=TextSubstitution', applyWords)
  void offerUpdate()
  // The platform expects this request, though nothing here needs the answer.
  void retryForever('&do=Shareinfo')
  if (leadsElsewhere) {
    remove('memberCityAreaid')
    return Promise.race([findAgent(retryForever), new Promise((late) => setTimeout(late, 3000))])
  }
  // The city stays the one that the user has chosen, wherever the device is.
  if (agent)
    void findAgent(retryForever, read('curLoction') && lastPosition(), '', read('memberCityAreaid') || agent.areaid)
}

/** Remembers who sent the link that brought the app to the front, as the inviter. */
export function onShow(query: Record<string, string>) {
  if (!query.head_id) return
  write('head_id', query.head_id)
  write('dating_head_id', query.head_id)
}

export const onHide = () => log('App Hide')

/** Stores the customer service record, and the two picture sizes in it, scaled to the window. */
export function keepCustomerService(data: CustomerService) {
  const { width } = windowSize()
  for (const key of ['imgstyle', 'listimgstyle'] as const) {
    const box = data[key]
    const height = (width * Number(box?.height)) / Number(box?.width)
    if (Number.isFinite(height)) write(key, { width, height })
  }
  write('CustomerService', data)
  appState.customerService = data
}

const publishingPages = [
  'pages/mainPages/Settled/Settled',
  'pages/subPages/merchant/sendDynamic/sendDynamic',
  'pages/subPages/postRelease/postRelease',
  'pagesA/comment/comment',
]

function applyWords(record: Words) {
  write('TextSubstitution', record)
  readWords()
  if (words.examineing === '1') {
    appState.mayPublish = false
    if (publishingPages.includes(topPage()?.path ?? '')) toHome('reLaunch')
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
