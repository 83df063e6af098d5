/*
 * Routes each request to an action and wraps its result in the JSON envelope the app expects.
 * While loading, it gathers the actions of all areas into one map. For each request it then merges
 * the fields, runs the city's due events, finds the member and builds the context. A scripted
 * reply goes before an action, and a `Refusal` from an action becomes an error envelope.
 */
import { areas } from './areas.ts'
import { type Action, type ActionContext, type Module, Refusal, Success } from './city/actions.ts'
import type { City } from './city/city.ts'
import { handleMapRequest } from './map/map.ts'

const entry = '/core/common/uniapp.php'

/** Names of modules and actions are case-insensitive. */
const keyOf = (module: string, name: string) => `${module}/${name}`.toLowerCase()

const actions = new Map<string, Action>()
for (const [module, named] of areas.flatMap(({ actions }) => actions.flatMap(Object.entries<Module>))) {
  for (const [name, action] of Object.entries(named)) {
    const key = keyOf(module, name)
    if (actions.has(key)) throw new Error(`Two answers to ${key}`)
    actions.set(key, action)
  }
}

/** Returns the part of an address that names the action: "&p=rush&do=follow". */
export const getActionQuery = (url: URL) => url.search.replace(/^\?i=\d+|&dating_head_id=[^&]*$/g, '')

/** Answers a request to the server or the map service. Returns undefined for other addresses. */
export async function handleRequest(city: City, request: Request): Promise<Response | undefined> {
  const url = new URL(request.url)
  if (!url.pathname.endsWith(entry)) return handleMapRequest(city, url)
  const body = request.method === 'POST' ? await request.formData() : new FormData()
  const file = body.get('file')
  // Later pairs win, so a form field replaces a query parameter of the same name. Files are left
  // out, and `file` goes into the context separately.
  const fields = Object.fromEntries(
    [...url.searchParams, ...body].filter(([, value]) => typeof value === 'string'),
  ) as ActionContext['fields']
  // Due events run before the action, so it sees the city as it should be at this moment.
  city.runDueEvents()
  const { p = 'platform', do: name = '' } = fields
  // The test for a token comes first because members without one exist: a request without a token
  // would otherwise match them.
  const member = city.members.find((one) => one.token && one.token === fields.token)
  if (member) member.isAway = false
  const serverUrl = url.origin + url.pathname
  const headers = { date: new Date(city.now()).toUTCString() }
  const context: ActionContext = {
    city,
    fields,
    member,
    serverUrl,
    file: typeof file === 'string' ? undefined : (file ?? undefined),
  }

  const scripted = city.replies.get(getActionQuery(url))
  if (scripted) return scripted(context)
  const action = actions.get(keyOf(p, name))
  try {
    // Thrown inside the `try`, so an unknown action gets the same envelope as other refusals.
    if (!action) throw new Refusal(`没有这个接口：${p}/${name}`)
    const reply = await action(context)
    if (reply instanceof Response) return reply
    const { message, data } = reply instanceof Success ? reply : new Success('', reply)
    return Response.json({ errno: 0, message, data: data ?? '' }, { headers })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    // `error.envelope` is spread last and can replace the default fields. Errors other than
    // refusals go on to the caller.
    return Response.json({ errno: 1, message: error.message, data: '', ...error.envelope }, { headers })
  }
}
