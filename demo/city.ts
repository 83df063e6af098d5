import { answerMap } from './map.ts'
import * as modules from './modules.ts'
import { Refusal } from './refusal.ts'
import { type City, foundCity } from './world.ts'

/** What an action is asked with. */
export interface Ask {
  city: City
  /** The fields of address and body; the body's win. */
  fields: Record<string, string>
  file?: File
  /** The server's own address, for links that lead back to it. */
  address: string
  /** The signed-in member; actions that need one call `signedIn(ask)`. */
  member?: City['members'][number]
}

/** Answers an action with the data of a success, a `Success`, or a whole page; throws a `Refusal` otherwise. */
export type Action = (ask: Ask) => unknown
/** A module of the server: its actions by name. Letter case doesn't count. */
export type Module = Record<string, Action>

/** A success that also says something. */
export class Success {
  readonly message: string
  readonly data: unknown

  constructor(message: string, data: unknown = '') {
    this.message = message
    this.data = data
  }
}

export function signedIn(ask: Ask) {
  if (!ask.member) throw new Refusal('请先登录', { errno: 5 })
  return ask.member
}

export type { City }
export { foundCity, Refusal }

const entry = '/core/common/uniapp.php'

/** What a request asks for, as the app's code writes it: "&p=rush&do=follow". */
export const actionOf = (url: URL) => url.search.replace(/^\?i=\d+|&dating_head_id=[^&]*$/g, '')

/** Answers a request to the server; undefined when the address isn't one of the server's. */
export async function answer(city: City, request: Request): Promise<Response | undefined> {
  const url = new URL(request.url)
  if (!url.pathname.endsWith(entry)) return answerMap(city, url)
  const body = request.method === 'POST' ? await request.formData() : new FormData()
  const file = body.get('file')
  const fields = Object.fromEntries(
    [...url.searchParams, ...body].filter(([, value]) => typeof value === 'string'),
  ) as Ask['fields']
  const { p = 'platform', do: name = '' } = fields
  const member = city.members.find((one) => one.token && one.token === fields.token)
  const address = url.origin + url.pathname
  const ask: Ask = { city, fields, member, address, file: typeof file === 'string' ? undefined : (file ?? undefined) }

  const scripted = city.replies.get(actionOf(url))
  if (scripted) return scripted(ask)
  const action = find(find(modules as Record<string, Module>, p), name)
  try {
    if (!action) throw new Refusal(`没有这个接口：${p}/${name}`)
    const reply = await action(ask)
    if (reply instanceof Response) return reply
    const { message, data } = reply instanceof Success ? reply : new Success('', reply)
    return Response.json({ errno: 0, message, data: data ?? '' })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return Response.json({ errno: 1, message: error.message, data: '', ...error.envelope })
  }
}

function find<T>(record: Record<string, T> | undefined, name: string): T | undefined {
  const key = Object.keys(record ?? {}).find((one) => one.toLowerCase() === name.toLowerCase())
  return key === undefined ? undefined : record![key]
}
