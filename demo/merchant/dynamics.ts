/*
 * Lets staff with the 'manage' duty list, publish and delete a store's news posts. The posts live
 * in the `news` array of the store's profile, newest first because new ones are added at the
 * front. A new post starts as 'checking', and two timed callbacks move it on to 'waiting' and
 * 'sent'.
 */
import { type Actions, Refusal } from '../city/actions.ts'
import { minute, minuteText } from '../city/calendar.ts'
import { newId, pageOf } from '../city/records.ts'
import { profileOf, profiles } from '../stores/profiles.ts'
import { type News, newsStates } from '../stores/shown.ts'
import { atWork } from './staff.ts'

export default {
  store: {
    dynamicList(ask) {
      const { id, logo, name: storename } = atWork(ask, ask.fields.storeid, 'manage').store
      const { rows, pages } = pageOf(profileOf(ask.city, id).news, ask.fields.page)
      const list = rows.map((one) => ({
        id: one.id,
        logo,
        storename,
        status: newsStates.indexOf(one.state),
        content: one.content,
        imgs: one.pictures,
        datetime: minuteText(one.time),
      }))
      // `total` is the number of pages, not the number of posts.
      return { list, total: pages }
    },

    deleteDynamic(ask) {
      // The request names only the post, so its store is found by searching all profiles. This
      // needs ids that are unique across stores, which is why `addDynamic` numbers a post over
      // everyone's news.
      const profile = profiles(ask.city).find(({ news }) => news.some(({ id }) => String(id) === ask.fields.id))
      if (!profile) throw new Refusal('这条动态已经删除')
      atWork(ask, profile.store.id, 'manage')
      profile.news = profile.news.filter(({ id }) => String(id) !== ask.fields.id)
    },

    addDynamicPage(ask) {
      atWork(ask, ask.fields.storeid, 'manage')
      return { status: 0 }
    },

    addDynamic(ask) {
      const { city, fields } = ask
      const { news } = profileOf(city, atWork(ask, fields.storeid, 'manage').store.id)
      if (!fields.content?.trim()) throw new Refusal('请输入动态内容')
      const one: News = {
        id: newId(profiles(city).flatMap((profile) => profile.news)),
        time: city.now(),
        content: fields.content,
        pictures: fields.pic ? fields.pic.split(',') : [],
        state: 'checking',
      }
      news.unshift(one)
      // Somebody reads it, then it goes out.
      city.later(minute, () => {
        // The callbacks hold the post itself, not its position, so a post deleted in the meantime
        // doesn't come back.
        one.state = 'waiting'
      })
      city.later(2 * minute, () => {
        one.state = 'sent'
      })
    },
  },
} satisfies Actions
