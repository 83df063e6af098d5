import { onScopeDispose } from 'vue'
import { type Fields, PhoneFile, uploadFile } from '@/platform/http'
import { toSend } from '@/platform/media'
import { type Modal, showModal, whileLoading } from '@/platform/prompts'
import { read } from '@/platform/storage'
import { useOpenPage } from '@/platform/useOpenPage'
import { fromBase64 } from './base64'
import type { ReplyEnvelope } from './service'
import { transformUrl } from './site'

/** Where a file went: `img` is the address to show, `image` the path that the server stores. */
interface Uploaded {
  img: string
  image: string
  /** What the server says to it. */
  message?: string
}

/** One of these two: the file is there, or this is why not. */
interface Upload {
  done?: Uploaded
  failed?: Modal
}

const failed = (text: string, title = '友情提示'): Upload => ({ failed: { title, text } })

async function upload(file: Blob, left: AbortSignal, fields?: Fields): Promise<Upload> {
  // The fields of a phone's film stand in the address, which servers write down.
  const sent = file instanceof PhoneFile ? fields : { ...fields, token: read('tavrel_user_token') }
  const reply = await uploadFile(transformUrl('&do=uploadFiles'), file, sent, left).catch(() => undefined)
  if (!reply) return failed('网络请求出错，请重试', '上传失败')
  const envelope = reply.data as ReplyEnvelope<Uploaded>
  const readable = reply.statusCode === 200 && typeof envelope === 'object'
  if (readable && String(envelope.errno) === '0') return { done: { ...envelope.data, message: envelope.message } }
  return failed((readable && envelope.message) || '网络请求出错')
}

async function uploadPicture(file: Blob, left: AbortSignal) {
  const picture = await toSend(file).catch(() => undefined)
  return picture ? upload(picture, left) : failed('这张图片打不开，请换一张')
}

async function uploadVideo(file: Blob, left: AbortSignal): Promise<Upload> {
  if (!file.size) return failed('这个视频打不开，请换一个')
  const { done, ...rest } = await upload(file, left, { upload_type: 1, is_base: 1 })
  return done ? { done: { img: fromBase64(done.img), image: fromBase64(done.image) } } : rest
}

/**
 * Uploads what the user adds to a page, one file after another, and gives each to `keep` once it is there. One that fails
 * leaves the others alone: the user is told how many are missing, and why. With the part that has asked the uploads end,
 * unless they are `messages`: those still arrive.
 */
export function useUpload({ messages = false } = {}) {
  const page = useOpenPage()
  const left = new AbortController()
  if (!messages) onScopeDispose(() => left.abort())

  const each = (send: typeof uploadPicture) => (files: Blob[], keep: (one: Uploaded, file: Blob) => unknown) =>
    whileLoading(
      '上传中...',
      async () => {
        const missing: Modal[] = []
        const member = read('tavrel_user_token')
        for (const file of files) {
          const { done, failed } = await send(file, left.signal)
          // Nobody else's name stands under a message.
          if (left.signal.aborted || (messages && read('tavrel_user_token') !== member)) return
          if (done) await keep(done, file)
          if (failed) missing.push(failed)
        }
        if (!missing.length) return
        const [{ title, text }] = missing
        const count = files.length > 1 ? `${files.length}张图片中有${missing.length}张没有上传：` : ''
        void showModal({ title, text: count + text })
      },
      () => page.onTop,
    )
  return { pictures: each(uploadPicture), videos: each(uploadVideo) }
}
