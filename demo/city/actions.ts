import type { City } from './city.ts'
import type { Member } from './members.ts'

/** What an action is asked with. */
export interface ActionContext {
  city: City
  /** The fields of address and body; the body's win. */
  fields: Record<string, string>
  file?: File
  /** The server's own address, for links that lead back to it. */
  address: string
  /** The signed-in member; actions that need one call `requireMember(context)`. */
  member?: Member
}

/** Answers an action with the data of a success, a `Success`, or a whole page; throws a `Refusal` otherwise. */
export type Action = (context: ActionContext) => unknown
/** A module of the server: its actions by name. Letter case doesn't count. */
export type Module = Record<string, Action>
/** Actions by their module; "platform" has those that name none. Several files may answer for one module. */
export type Actions = Record<string, Module>

/** A success that also says something. */
export class Success {
  readonly message: string
  readonly data: unknown

  constructor(message: string, data: unknown = '') {
    this.message = message
    this.data = data
  }
}

/** The server says no: its message, with whatever else the envelope carries. */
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
