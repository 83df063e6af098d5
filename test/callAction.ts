import type { City } from '../demo/city/city.ts'
import { handleRequest } from '../demo/handleRequest.ts'

/**
 * Sends a request to the city without the app. The city's first member sends it, unless `fields` contains another
 * `token`.
 */
export async function callAction(city: City, action: string, fields: Record<string, string | number | File> = {}) {
  const body = new FormData()
  const all = { token: city.members[0].token!, ...fields }
  for (const [name, value] of Object.entries(all)) body.set(name, typeof value === 'number' ? `${value}` : value)
  const url = `http://city/core/common/uniapp.php?i=1${action}`
  return (await handleRequest(city, new Request(url, { method: 'POST', body })))!.json()
}
