/*
 * Answers the app's request for these settings with the same fixed values each time.
 */
import type { Actions } from '../city/actions.ts'

export default {
  im: {
    getSetInfo: () => ({ type: 1, is_card: 1, is_recruit: 1, is_resume: 0, resume_id: '' }),
  },
} satisfies Actions
