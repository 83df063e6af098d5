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

/** Loads the texts of a share card. Cards can also be sent without texts, so a failure shows no message. */
export const fetchShareInfo = async (fields: Fields) =>
  (await sendRequest<ShareInfo>('&do=Shareinfo', fields, { quiet: true })).done?.data

/** Loads the share texts of `url`, by default of the top page, and stores them for the share buttons. */
export async function loadPageShareInfo(url?: string): Promise<ShareInfo | undefined> {
  const { path = '', options = {} } = topPage() ?? {}
  const data = await fetchShareInfo({ pageinfo: url ?? withQuery(path, options), head_id: readStorage('head_id') })
  if (!data) return undefined
  writeStorage('shareDataInfo', data)
  writeStorage('AppShareData', data)
  if (Number(data.cleanheadid)) removeFromStorage('head_id')
  const [target] = splitUrl(data.mpurl ?? '')
  if (target === 'pages/subPages2/drawGame/drawGame') writeStorage('drawGameShareData', data)
  // On the page `gameIntegral`, players earn points for a prize draw. The page shares that draw.
  return target === 'pages/subPages2/drawGame/gameIntegral' ? (readStorage('drawGameShareData') ?? data) : data
}

export interface ShareCard extends Pick<ShareInfo, 'title' | 'desc' | 'img'> {
  /** The page with its query; "" opens only the app. */
  page?: string
}

/**
 * Sends a card to a WeChat chat, or posts it to the user's moments. Without `card`, sends the server's card for the top
 * page. Returns whether the card was sent. `failed` runs if WeChat fails, but not if the user cancels.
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
 * Returns the address that opens a shared page. It contains the current city agent, and names the member as the
 * inviter, instead of the person who invited the member.
 */
export function shareUrl(page: string) {
  if (!page) return settings.sharedPage
  const [path, query] = splitUrl(page)
  const inviter = { head_id: appState.member?.mid, aid: appState.aid }
  return `${settings.sharedPage}#/${withQuery(path, { ...parseQuery(query), ...inviter })}`
}
