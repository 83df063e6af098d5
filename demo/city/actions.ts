import type { City } from './city.ts'
import type { Member } from './members.ts'

export interface ActionContext {
  city: City
  /** Query parameters and body fields. Body fields take precedence. */
  fields: Record<string, string>
  file?: File
  /** For absolute links. */
  serverUrl: string
  /** The signed-in member. Actions that require a sign-in call `requireMember(context)`. */
  member?: Member
}

/**
 * Returns the response data, a `Success` with a message, or a whole `Response`. Throws a `Refusal` to report an error.
 */
export type Action = (context: ActionContext) => unknown
/** The actions of one server module (`p=`), by name. Names are case-insensitive. */
export type Module = Record<string, Action>
/**
 * Modules by name. `platform` holds the actions that are requested without `p=`. Several files may add actions to one
 * module.
 */
export type Actions = Record<string, Module>

/** A successful response with a message. */
export class Success {
  readonly message: string
  readonly data: unknown

  constructor(message: string, data: unknown = '') {
    this.message = message
    this.data = data
  }
}

/** An error response. `envelope` holds response fields besides the message, such as `errno`. */
export class Refusal extends Error {
  readonly envelope: Record<string, unknown>

  constructor(message: string, envelope: Record<string, unknown> = {}) {
    super(message)
    this.envelope = envelope
  }
}

export function requireMember(context: ActionContext) {
  if (!context.member) throw new Refusal('请先登录', { errno: 5 })
  return context.member
}
