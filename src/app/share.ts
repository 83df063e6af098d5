import { topPage } from '@/platform/pages'
import { splitUrl, urlEncode } from '@/platform/query'
import { read, remove, write } from '@/platform/storage'
import { _post_form, type ReplyEnvelope } from './service'
import type { ShareInfo } from './store'

const renewalPage = 'pages/subPages/businesscard/carddetail/renewcarddetail'

/** Asks for the share texts of the page on top, and keeps them for the share buttons; undefined when there are none. */
export async function mprequestShareInfo(cardid = ''): Promise<ShareInfo | undefined> {
  const { path = '', options = {} } = topPage() ?? {}
  const query = urlEncode(options)
  const pageinfo =
    path === renewalPage && cardid
      ? `pages/subPages/businesscard/carddetail/carddetail?${urlEncode({ cardid })}`
      : path + (query && `?${query}`)
  let shared: ShareInfo | undefined
  await _post_form<ShareInfo>('&do=Shareinfo', { pageinfo, head_id: read('head_id') }, ({ data }) => {
    write('shareDataInfo', data)
    write('AppShareData', data)
    if (Number(data.cleanheadid)) remove('head_id')
    const [target] = splitUrl(data.mpurl ?? '')
    if (target === 'pages/subPages2/drawGame/drawGame') write('drawGameShareData', data)
    // The page that earns points shares the draw it belongs to.
    shared = target === 'pages/subPages2/drawGame/gameIntegral' ? (read('drawGameShareData') ?? data) : data
  })
  return shared
}

/** Share texts of a kind, not of a page. */
export function dealershareInfo(callback: (envelope: ReplyEnvelope<ShareInfo>) => void, type = '11') {
  void _post_form('&do=Shareinfo', { type }, callback)
}
