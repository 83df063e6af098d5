import { onScopeDispose } from 'vue'
import { type Fields, uploadFile } from '@/platform/http'
import { prepareForUpload } from '@/platform/media'
import { type Modal, showModal, withLoading } from '@/platform/prompts'
import { useOpenPage } from '@/platform/useOpenPage'
import { fromBase64 } from './base64'
import type { ReplyEnvelope } from './requests'
import { actionUrl } from './site'
import { nonEmptyRecord } from './values'

/** An uploaded file. `img` is the address to show, `image` the path that the server stores. */
interface Uploaded {
  img: string
  image: string
  message?: string
}

const paths = new Map<string, string>()
/**
 * Returns the path that the server stores for a picture or a video. Forms contain the address instead, as the server's
 * responses do. If they contained paths, a picture that was just saved would look like another person's change.
 */
export const storedPath = (address: string) => paths.get(address) ?? address

interface Upload {
  done?: Uploaded
  failed?: Modal
}

const failed = (text: string, title = '友情提示'): Upload => ({ failed: { title, text } })

async function upload(file: Blob, signal: AbortSignal, fields?: Fields): Promise<Upload> {
  const reply = await uploadFile(actionUrl('&do=uploadFiles'), file, fields, signal).catch(() => undefined)
  if (!reply) return failed('网络请求出错，请重试', '上传失败')
  const envelope = reply.statusCode === 200 ? nonEmptyRecord(reply.data as ReplyEnvelope<Uploaded>) : undefined
  if (String(envelope?.errno) !== '0') return failed(envelope?.message || '网络请求出错')
  const { data, message } = envelope!
  return data?.img ? { done: { ...data, message } } : failed('网络请求出错')
}

async function uploadPicture(file: Blob, signal: AbortSignal): Promise<Upload> {
  const picture = await prepareForUpload(file).catch(() => undefined)
  return picture ? upload(picture, signal) : failed('这张图片打不开，请换一张')
}

async function uploadVideo(file: Blob, signal: AbortSignal): Promise<Upload> {
  if (!file.size) return failed('这个视频打不开，请换一个')
  const { done, ...rest } = await upload(file, signal, { upload_type: 1, is_base: 1 })
  if (!done) return rest
  try {
    return { done: { img: fromBase64(done.img), image: fromBase64(done.image) } }
  } catch {
    return failed('网络请求出错')
  }
}

/**
 * Uploads files that the user adds to a page, one after another, and passes each uploaded file to `keep`. If one upload
 * fails, the others continue, and a message says how many files are missing and why. The user can cancel the remaining
 * uploads. Going back also cancels them, and the page stays open. Uploads end when their component is unmounted.
 */
export function useUpload() {
  const page = useOpenPage()
  let controller = new AbortController()
  function callOff() {
    controller.abort()
    controller = new AbortController()
  }
  onScopeDispose(() => controller.abort())

  const each = (send: typeof uploadPicture) => async (files: Blob[], keep: (one: Uploaded, file: Blob) => unknown) =>
    files.length &&
    withLoading(
      '上传中...',
      async () => {
        const missing: Modal[] = []
        const { signal } = controller
        for (const file of files) {
          const { done, failed } = await send(file, signal)
          if (signal.aborted) return
          if (done) {
            paths.set(done.img, done.image)
            await keep(done, file)
          }
          if (failed) missing.push(failed)
        }
        if (!missing.length) return
        const [{ title, text }] = missing
        const count = files.length > 1 ? `${files.length}张图片中有${missing.length}张没有上传：` : ''
        void showModal({ title, text: count + text })
      },
      () => page.onTop,
      callOff,
    )
  return { pictures: each(uploadPicture), videos: each(uploadVideo) }
}
