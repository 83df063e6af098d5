import { type Actions, Refusal } from '../city/actions.ts'
import type { City } from '../city/city.ts'

/** How often each draft has been asked about; the second time it is out. */
const drafts = new WeakMap<City, Map<string, number>>()

function draftsOf(city: City) {
  if (!drafts.has(city)) drafts.set(city, new Map())
  return drafts.get(city)!
}
const article = (draft: string) => `https://channels.example/article/${draft}`

export default {
  wxchannels: {
    addDraft({ city, fields }) {
      const draft = `${fields.type}-${fields.id}`
      const published = (draftsOf(city).get(draft) ?? 0) >= 2
      if (!published) draftsOf(city).set(draft, 0)
      return published ? { status: 0, article_url: article(draft) } : { status: 1, publish_id: draft }
    },

    getfreepublishRes({ city, fields }) {
      const asked = draftsOf(city).get(fields.publish_id)
      if (asked === undefined) throw new Refusal('没有这篇图文')
      draftsOf(city).set(fields.publish_id, asked + 1)
      return asked + 1 < 2 ? { status: 1 } : { status: 0, article_url: article(fields.publish_id) }
    },
  },
} satisfies Actions
