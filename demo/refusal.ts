/** The server says no: its message, with whatever else the envelope carries. */
export class Refusal extends Error {
  readonly envelope: Record<string, unknown>

  constructor(message: string, envelope: Record<string, unknown> = {}) {
    super(message)
    this.envelope = envelope
  }
}
