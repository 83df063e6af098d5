/** A merchant, business card or ride that a member has submitted. */
export interface Submission {
  id: number
  mid: number
  state: 'unpaid' | 'checking' | 'refused' | 'open'
  /** The submitted form as text, to recognise a repeated request. */
  form?: string
}

/** Returns the entry from an earlier request with the same form. Members repeat a request if its response gets lost. */
export function findDuplicate<E extends Submission>(entries: E[], { mid }: { mid: number }, form: string) {
  return entries.find((one) => one.mid === mid && one.form === form && one.state !== 'open')
}
