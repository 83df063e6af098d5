import { topPage } from '@/platform/pages'
import { splitUrl, urlEncode } from '@/platform/query'
import { read, remove, write } from '@/platform/storage'
import type { ShareInfo } from './records'
import { _post_form } from './service'

const renewalPage = 'pages/subPages/businesscard/carddetail/renewcarddetail'

/** Asks for the share texts of the page on top, and keeps them for the share buttons; undefined when there are none. */
export async function mprequestShareInfo(cardid = ''): Promise<ShareInfo | undefined> {
  const { path = '', options = {} } = topPage() ?? {}
  const query = urlEncode(options)
  const pageinfo =
    path === renewalPage && cardid
      ? `pages/subPages/businesscard/carddetail/carddetail?${urlEncode({ cardid })}`
      : path + (query && `?${query}`)
  const reply = await _post_form<ShareInfo>('&do=Shareinfo', { pageinfo, head_id: read('head_id') })
  if (!reply) return undefined
  const { data } = reply
  write('shareDataInfo', data)
  write('AppShareData', data)
  if (Number(data.cleanheadid)) remove('head_id')
  const [target] = splitUrl(data.mpurl ?? '')
  if (target === 'pages/subPages2/drawGame/drawGame') write('drawGameShareData', data)
  // The page that earns points shares the draw it belongs to.
  return target === 'pages/subPages2/drawGame/gameIntegral' ? (read('drawGameShareData') ?? data) : data
}

/** Share texts of a kind, not of a page. */
export const dealershareInfo = async (type = '11') => (await _post_form<ShareInfo>('&do=Shareinfo', { type }))?.data
