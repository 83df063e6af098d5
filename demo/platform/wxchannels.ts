/*
 * Imitates publishing an article: a draft is added, then its status is asked for until an address
 * comes back.
 */
import { type Actions, Refusal } from '../city/actions.ts'
import { perCity } from '../city/records.ts'

/** Number of status requests for each draft. From the second request on, the draft is published. */
const drafts = perCity(() => new Map<string, number>())
const article = (draft: string) => `https://channels.example/article/${draft}`

export default {
  wxchannels: {
    addDraft({ city, fields }) {
      const draft = `${fields.type}-${fields.id}`
      const published = (drafts(city).get(draft) ?? 0) >= 2
      // Adding an unpublished draft again starts its count anew at 0.
      if (!published) drafts(city).set(draft, 0)
      return published ? { status: 0, article_url: article(draft) } : { status: 1, publish_id: draft }
    },

    getfreepublishRes({ city, fields }) {
      const asked = drafts(city).get(fields.publish_id)
      if (asked === undefined) throw new Refusal('没有这篇图文')
      // The count goes 0, 1, 2: the first request answers status 1, the second status 0 with the
      // address.
      drafts(city).set(fields.publish_id, asked + 1)
      return asked + 1 < 2 ? { status: 1 } : { status: 0, article_url: article(fields.publish_id) }
    },
  },
} satisfies Actions
