/*
 * Asks whether to use the camera or the album, runs the matching camera plugin call, and turns its
 * results into files. The two kinds differ in how the file is made: a picture is read into memory,
 * while a video becomes a `NativeFile` that holds just its address, for the phone's own upload.
 * Closing the camera or album gives an empty list, and so does a failure there, after an alert.
 */
import { ActionSheet, ActionSheetButtonStyle } from '@capacitor/action-sheet'
import { Camera, type MediaResult, MediaTypeSelection } from '@capacitor/camera'
import { NativeFile } from './http'
import { log } from './log'
import { showAlert } from './prompts'

/** Video types by file extension. All other videos are MP4. */
const films: Record<string, string> = { mov: 'quicktime', '3gp': '3gpp', webm: 'webm', mkv: 'x-matroska' }

const kinds = {
  image: {
    take: '拍照',
    mediaType: MediaTypeSelection.Photo,
    record: () => Camera.takePhoto({ quality: 85 }),
    // The name is the last part of the path, and the type is the one that the fetched content
    // reports.
    async toFile({ webPath = '' }: MediaResult) {
      const content = await (await fetch(webPath)).blob()
      return new File([content], webPath.split('/').pop()!, { type: content.type })
    },
  },
  video: {
    take: '拍摄',
    mediaType: MediaTypeSelection.Video,
    record: () => Camera.recordVideo({ isPersistent: false }),
    async toFile({ uri = '' }: MediaResult) {
      // The extension is compared in lower case: "clip.MOV" gives `quicktime`, and an unlisted one
      // gives `mp4`.
      const type = films[uri.split('.').pop()!.toLowerCase()] ?? 'mp4'
      return new NativeFile([uri.replace(/^\//, 'file:///')], '', { type: `video/${type}` })
    },
  },
}

/** The plugin's error codes when the user closes the camera or the album. */
const closed = ['OS-PLUG-CAMR-0006', 'OS-PLUG-CAMR-0017', 'OS-PLUG-CAMR-0020']

/** Lets the user choose between the camera and the album, and up to `count` files from the album. */
export async function chooseOnPhone(kind: keyof typeof kinds, count: number): Promise<File[]> {
  const { take, mediaType, record, toFile } = kinds[kind]
  const cancel = { title: '取消', style: ActionSheetButtonStyle.Cancel }
  const options = [{ title: take }, { title: '从相册选择' }, cancel]
  const { index } = await ActionSheet.showActions({ options, cancelable: true })
  try {
    // The `await` inside `return` matters: without it, a rejection would bypass the `catch` below.
    if (index === 0) return [await toFile(await record())]
    if (index !== 1) return []
    const many = { allowMultipleSelection: count > 1, limit: count }
    const { results } = await Camera.chooseFromGallery({ mediaType, quality: 85, ...many })
    return await Promise.all(results.map(toFile))
  } catch (error) {
    const { code = '' } = error as { code?: string }
    if (closed.includes(code)) return []
    log('no picture from the phone', code)
    void showAlert('无法打开相机或相册，请在手机的设置中允许访问')
    return []
  }
}
