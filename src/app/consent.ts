import { log } from '@/platform/log'
import { onWechat } from '@/platform/wechat'
import { packed } from './base64'
import { postAction } from './requests'
import { itemsOf } from './values'

/** Asks the user's consent for the subscription messages of a kind, and reports the accepted ones. */
export async function saveFormId(temp_type: string | number) {
  const templates = itemsOf((await postAction<{ temp_id: string }[]>('&do=TempId', { temp_type }))?.data)
  if (!templates.length) return
  try {
    const form_id = await onWechat((wechat) => wechat.subscribe(templates.map((template) => template.temp_id)))
    void postAction('&do=SetFromId', { form_id, info: packed(templates) })
  } catch {
    log('subscription messages not agreed to')
  }
}
