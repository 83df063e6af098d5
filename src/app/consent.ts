import { log } from '@/platform/log'
import { withWechat } from '@/platform/wechat'
import { toBase64Json } from './base64'
import { postAction } from './requests'
import { toArray } from './values'

/** Asks the user to accept WeChat's subscription messages of one type, and reports the accepted ones to the server. */
export async function requestMessageConsent(temp_type: string | number) {
  const templates = toArray((await postAction<{ temp_id: string }[]>('&do=TempId', { temp_type }))?.data)
  if (!templates.length) return
  try {
    const form_id = await withWechat((wechat) => wechat.subscribe(templates.map((template) => template.temp_id)))
    void postAction('&do=SetFromId', { form_id, info: toBase64Json(templates) })
  } catch {
    log('subscription messages not agreed to')
  }
}
