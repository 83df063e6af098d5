import { windowSize } from '@/platform/device'
import { log } from '@/platform/log'
import { relaunch, topPage } from '@/platform/pages'
import { showModal } from '@/platform/prompts'
import { read, remove, write } from '@/platform/storage'
import { applyUpdate, canUpdate, loadUpdate } from '@/platform/update'
import { getAreaId } from './city'
import type { AgencyData, CustomerService, PlatformInfor, Province, Words } from './records'
import { keepRegions } from './regions'
import { _post_form } from './service'
import { app, setAppRoot } from './site'
import { type ShareInfo, store } from './store'

/** Runs once, before the first page. All requests go out at once; pages read what the last launch has left. */
export function onLaunch(query: Record<string, string>) {
  log('App Launch')
  const agent = read<AgencyData>('agencyData')
  app.imgfix = read<string>('imgPrefix') ?? ''
  setAppRoot(query.aid || agent?.aid)
  updateAppInfo()
  void _post_form('&do=TransformationLink', {}, ({ data }) => write('pagelinkList', data))
  userSettings()
  getImgUrl()
  write('getSetInfo', { type: 0 })
  void _post_form('&p=Im&do=getSetInfo', {}, ({ data }) => write('getSetInfo', data))
  if (read('tavrel_user_token')) void _post_form('&p=member&do=memberInfo')
  if (!read<unknown[]>('cityList')?.length)
    void _post_form<Province[]>('&do=CityInfo', {}, ({ data }) => keepRegions(data))
  void _post_form<Words>('&do=TextSubstitution', {}, ({ data }) => applyWords(data))
  void up()
  void _post_form<ShareInfo>('&do=Shareinfo', {}, ({ data }) => {
    store.mpshareInfo = data
  })
  if (agent) void getAreaId(read('curLoction'))
}

/** The app came to the front by a link: whoever sent it is remembered as the inviter. */
export function onShow(query: Record<string, string>) {
  if (!query.head_id) return
  write('head_id', query.head_id)
  write('dating_head_id', query.head_id)
}

export const onHide = () => log('App Hide')

function updateAppInfo() {
  void _post_form<PlatformInfor>('&do=GetPlatformInfor', {}, ({ data }) => {
    store.appInfo = data
    app.languageStatus = Number(data.languageStatus) || 0
    write('phone', data.phone)
    write('platformInfor', data)
  })
}

/** Customer service, and the two boxes that pictures are shown in, scaled to the window. */
export function userSettings() {
  void _post_form<CustomerService>('&do=CustomerService', {}, ({ data }) => {
    remove('btnleftAndbottom')
    const { width } = windowSize()
    for (const key of ['imgstyle', 'listimgstyle'] as const) {
      const box = data[key]
      const height = (width * Number(box?.height)) / Number(box?.width)
      if (Number.isFinite(height)) write(key, { width, height })
    }
    write('CustomerService', data)
  })
}

export function getImgUrl() {
  void _post_form<{ imgPrefix?: string }>('&do=GetimgPrefix', {}, ({ data }) => {
    app.imgfix = data.imgPrefix ?? ''
    write('imgPrefix', data.imgPrefix)
  })
}

const publishingPages = [
  'pages/mainPages/Settled/Settled',
  'pages/subPages/merchant/sendDynamic/sendDynamic',
  'pages/subPages/postRelease/postRelease',
  'pagesA/comment/comment',
]

function applyWords(words: Words) {
  write('TextSubstitution', words)
  if (words.examineing === '1') {
    store.isWxAudit = false
    if (publishingPages.includes(topPage()?.path ?? '')) relaunch('pages/mainPages/index/index')
  }
  const page = topPage()
  if (page && words.sysname && page.path !== 'pages/subPages2/redClothes/redClothes') page.title = words.sysname
}

async function up() {
  if (!canUpdate) return
  const update = await loadUpdate().catch(() => 'none')
  log('update:', update)
  if (update === 'failed') await showModal({ title: '升级失败', text: '新版本下载失败，请检查网络！' })
  if (update !== 'ready') return
  const restart = await showModal({ title: '更新提示', text: '新版本已经准备好，是否重启应用？', cancel: '取消' })
  if (restart) await applyUpdate()
}
