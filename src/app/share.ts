import type { Fields } from '@/platform/http'
import { topPage } from '@/platform/pageStack'
import { showToast } from '@/platform/prompts'
import { parseQuery, splitUrl, withQuery } from '@/platform/query'
import { readStorage, removeFromStorage, writeStorage } from '@/platform/storage'
import { isCancelled, withWechat } from '@/platform/wechat'
import { settings } from '@/settings'
import type { ShareInfo } from './records'
import { sendRequest } from './requests'
import { appState } from './state'

/** The texts of a share card, for a kind of card or a page. It goes out without them, so no failure is told. */
export const fetchShareInfo = async (fields: Fields) =>
  (await sendRequest<ShareInfo>('&do=Shareinfo', fields, { quiet: true })).done?.data

/** Asks for the share texts of the page on top, or of another, and keeps them for the share buttons. */
export async function loadPageShareInfo(url?: string): Promise<ShareInfo | undefined> {
  const { path = '', options = {} } = topPage() ?? {}
  const data = await fetchShareInfo({ pageinfo: url ?? withQuery(path, options), head_id: readStorage('head_id') })
  if (!data) return undefined
  writeStorage('shareDataInfo', data)
  writeStorage('AppShareData', data)
  if (Number(data.cleanheadid)) removeFromStorage('head_id')
  const [target] = splitUrl(data.mpurl ?? '')
  if (target === 'pages/subPages2/drawGame/drawGame') writeStorage('drawGameShareData', data)
  // The page that earns points shares the draw it belongs to.
  return target === 'pages/subPages2/drawGame/gameIntegral' ? (readStorage('drawGameShareData') ?? data) : data
}

/** A card that leads to a page of the app. */
export interface ShareCard extends Pick<ShareInfo, 'title' | 'desc' | 'img'> {
  /** The page with its query; "" for the app as such. */
  page?: string
}

/**
 * Sends a card to a WeChat chat, or shows it in the user's moments. Without `card`, the server's card for the page on
 * top is sent. Returns whether it was sent; `failed` runs when WeChat has failed, but not when the user has cancelled.
 */
export async function sendShareCard(
  to: 'chat' | 'moments',
  card?: ShareCard,
  failed: () => unknown = () => showToast('没有分享成功，请稍后重试'),
): Promise<boolean> {
  const { title, desc, img, page = topPage()!.url } = card ?? (await cardOfPage())
  try {
    await withWechat((wechat) => wechat.share({ to, title, desc, img, link: shareUrl(page) }))
    return true
  } catch (error) {
    if (!isCancelled(error)) failed()
    return false
  }
}

async function cardOfPage(): Promise<ShareCard> {
  const { title } = topPage()!
  const { mpurl, ...texts } = (await loadPageShareInfo()) ?? {}
  return { title, ...texts, page: mpurl || undefined }
}

/**
 * The address by which a page is shared. It names the member as the inviter, in place of whoever had invited them, and
 * leads to the same city agent.
 */
export function shareUrl(page: string) {
  if (!page) return settings.sharedPage
  const [path, query] = splitUrl(page)
  const inviter = { head_id: appState.member?.mid, aid: appState.aid }
  return `${settings.sharedPage}#/${withQuery(path, { ...parseQuery(query), ...inviter })}`
}
