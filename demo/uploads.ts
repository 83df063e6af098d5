import { type Action, type City, Refusal } from './city.ts'

/** Takes in a picture, a video or a recording. It is to be seen at the address that it gets. */
export const uploadFiles: Action = ({ city, file, fields }) => {
  if (!file?.size) throw new Refusal('请选择要上传的文件')
  const path = `uploads/${city.uploads.push(file)}/${encodeURIComponent(file.name)}`
  const written = fields.is_base === '1' ? btoa : String
  return { img: written(`/${path}`), image: written(path) }
}

export function uploaded(city: City, pathname: string) {
  const [, number] = pathname.match(/^\/uploads\/(\d+)\//) ?? []
  const file = city.uploads[Number(number) - 1]
  return file && new Response(file, { headers: { 'content-type': file.type } })
}
