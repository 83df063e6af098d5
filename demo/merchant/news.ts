/*
 * Lists, deletes and adds the news posts of a store for its staff. The posts live in the store's
 * profile, which these handlers read and change directly once requireDuty has confirmed the
 * 'manage' duty. A new post goes to the front of the list as 'checking', and two scheduled
 * callbacks move it on from there.
 */
import { type Actions, Refusal } from '../city/actions.ts'
import { formatDateTime, minute } from '../city/calendar.ts'
import { splitList } from '../city/parseFields.ts'
import { newId, paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { type News, newsStates } from '../stores/pageExtras.ts'
import { getStoreProfile, getStoreProfiles } from '../stores/profiles.ts'

export default {
  store: {
    dynamicList(context) {
      const { id, logo, name: storename } = requireDuty(context, context.fields.storeid, 'manage').store
      const { rows, pages } = paginate(getStoreProfile(context.city, id).news, context.fields.page)
      const list = rows.map((one) => ({
        id: one.id,
        logo,
        storename,
        status: newsStates.indexOf(one.state),
        content: one.content,
        imgs: one.pictures,
        datetime: formatDateTime(one.time),
      }))
      return { list, total: pages }
    },

    deleteDynamic(context) {
      // The request names only the post, so all profiles are searched for it. Ids are compared as
      // text, because that is how the field holds them.
      const profile = getStoreProfiles(context.city).find(({ news }) =>
        news.some(({ id }) => String(id) === context.fields.id),
      )
      if (!profile) throw new Refusal('这条动态已经删除')
      // The duty is checked for the store that holds the post, which is known only after the
      // search.
      requireDuty(context, profile.store.id, 'manage')
      profile.news = profile.news.filter(({ id }) => String(id) !== context.fields.id)
    },

    addDynamicPage(context) {
      requireDuty(context, context.fields.storeid, 'manage')
      return { status: 0 }
    },

    addDynamic(context) {
      const { city, fields } = context
      const { news } = getStoreProfile(city, requireDuty(context, fields.storeid, 'manage').store.id)
      if (!fields.content?.trim()) throw new Refusal('请输入动态内容')
      const one: News = {
        // Each store has its own list of news, so the ids come from the counter of the stores.
        id: newId(city.stores),
        time: city.now(),
        content: fields.content,
        pictures: splitList(fields.pic),
        state: 'checking',
      }
      // The callbacks keep this object and not its position, so posts added or deleted meanwhile
      // don't disturb them.
      news.unshift(one)
      // The post is approved after one minute and sent after two.
      city.schedule(minute, () => {
        one.state = 'waiting'
      })
      city.schedule(2 * minute, () => {
        one.state = 'sent'
      })
    },
  },
} satisfies Actions
