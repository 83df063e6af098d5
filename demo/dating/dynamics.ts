/*
 * Lets members with a dating profile read, like, comment on, write and delete posts, which the
 * code calls dynamics. The actions change the city's shared arrays of posts and comments in place,
 * and `listed` turns a stored post into the flat record that the app receives. A saved post goes
 * through `moderate` and appears in the public list only once its state is 'shown'; until then
 * only its author can open it.
 */
import { type ActionContext, type Actions, Refusal, Success } from '../city/actions.ts'
import { formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { distance, formatDistance, type Place, parsePlace } from '../city/places.ts'
import { getById, newId, paginate } from '../city/records.ts'
import {
  type DatingPost,
  dynamicComments,
  dynamics,
  getNameAndAvatar,
  getPerson,
  hasPlan,
  moderate,
  type Person,
  requireOwnPerson,
} from './data.ts'

/**
 * State numbers as the app receives them, and as `myDynamicList` accepts them for its filter. None
 * is 0, which leaves 0 free to mean no filter.
 */
const states = { checking: 1, refused: 2, shown: 3 }

/**
 * Without a `viewer`, `is_fabulous` is 0. The author must still exist, since `getPerson` looks
 * them up for every post; deleting an account therefore removes its posts too. The comment count
 * includes replies.
 */
function listed(city: City, dynamic: DatingPost, viewer?: Person, from?: Place) {
  const author = getPerson(city, dynamic.person)
  const away = dynamic.place && formatDistance(from, dynamic.place)
  return {
    id: dynamic.id,
    datingid: author.id,
    ...getNameAndAvatar(city, author),
    gneder: author.profile.gneder,
    is_vip: hasPlan(author, city.now()) ? 1 : 0,
    content: dynamic.content,
    photo: dynamic.photos,
    photo_show: dynamic.photos,
    video: dynamic.video,
    video_show: dynamic.video,
    address: dynamic.place?.address ?? '',
    lng: dynamic.place?.lng ?? '',
    lat: dynamic.place?.lat ?? '',
    distances_text: away && ` ${away}`,
    create_time_text: formatDateTime(dynamic.time),
    pv: dynamic.views,
    comment: dynamicComments(city).filter((one) => one.dynamic === dynamic.id).length,
    fabulous: dynamic.likes.length,
    is_fabulous: viewer && dynamic.likes.includes(viewer.id) ? 1 : 0,
    status: states[dynamic.state],
    reason: dynamic.reason ?? '',
  }
}

/**
 * Toggles a like by changing the stored array itself. With likes [3, 5], person 5 leaves [3], and
 * a second call gives [3, 5] again, so a person is never counted twice.
 */
function like(likes: number[], { id }: Person) {
  if (likes.includes(id)) likes.splice(likes.indexOf(id), 1)
  else likes.push(id)
}
/**
 * Guards both editing and deleting: a caller gets the post only if their own profile wrote it.
 */
function ownDynamic(context: ActionContext, id: string) {
  const dynamic = getById(dynamics(context.city), id, '动态不存在或已删除')
  if (dynamic.person !== requireOwnPerson(context).id) throw new Refusal('这不是您的动态')
  return dynamic
}

export default {
  dating: {
    dynamicList(context) {
      const { city, fields } = context
      const viewer = requireOwnPerson(context)
      const vips = fields.is_vip === '2'
      // The plan is needed on both sides: the viewer must have one to enter, and the filter below
      // keeps only posts whose authors have one.
      if (vips && !hasPlan(viewer, city.now()))
        throw new Refusal('开通会员后可以看VIP专区', { data: { dating_is_vip: 1 } })
      const from = parsePlace(fields)
      // A lower rank comes first. Under sort 2 a like weighs as much as 50 views: 3 likes and 40
      // views give -190, ahead of no likes and 180 views at -180. Under sort 3, posts with no
      // known distance go last; the large finite number matters, because subtracting Infinity from
      // itself would give the comparator NaN.
      const rank: Record<string, (one: DatingPost) => number> = {
        2: ({ likes, views }) => -likes.length * 50 - views,
        3: ({ place }) => (from && place ? distance(from, place) : Number.MAX_SAFE_INTEGER),
      }
      // An absent or unlisted sort value falls back to newest first.
      const by = rank[fields.sort] ?? (({ time }: DatingPost) => -time)
      const found = dynamics(city)
        .filter((one) => one.state === 'shown' && (!fields.member_id || String(one.person) === fields.member_id))
        .filter((one) => !vips || hasPlan(getPerson(city, one.person), city.now()))
        .sort((one, other) => by(one) - by(other))
      const { rows, pages } = paginate(found, fields.page)
      return { list: rows.map((one) => listed(city, one, viewer, from)), total: pages }
    },

    dynamicDesc(context) {
      const dynamic = getById(dynamics(context.city), context.fields.id, '动态不存在或已删除')
      const viewer = requireOwnPerson(context)
      // Others get the same message as for a post that does not exist, so they cannot tell that it
      // awaits review or was refused.
      if (dynamic.state !== 'shown' && dynamic.person !== viewer.id) throw new Refusal('动态不存在或已删除')
      // Counted after the check and before `listed`, so refused requests add nothing and the reply
      // already includes this view.
      dynamic.views++
      return listed(context.city, dynamic, viewer, parsePlace(context.fields))
    },

    dynamicFabulous: (context) =>
      like(getById(dynamics(context.city), context.fields.id, '动态不存在或已删除').likes, requireOwnPerson(context)),
    commentFabulous: (context) =>
      like(
        getById(dynamicComments(context.city), context.fields.id, '评论不存在或已删除').likes,
        requireOwnPerson(context),
      ),

    dynamicComment(context) {
      const { city, fields } = context
      const viewer = requireOwnPerson(context)
      const all = dynamicComments(city).filter(({ dynamic }) => String(dynamic) === fields.dynamic_id)
      // `filter` makes a new array, so `reverse` leaves `all` in stored order. With comments 1 and
      // 2, and 3 answering 1, `first` is [2, 1] and 3 goes into the `list` of 1. Pages are cut
      // from top-level comments only.
      const first = all.filter(({ answers }) => !answers).reverse()
      const { rows, pages } = paginate(first, fields.page)
      const list = rows.map((one) => {
        const author = getPerson(city, one.person)
        return {
          id: one.id,
          datingid: author.id,
          ...getNameAndAvatar(city, author),
          gneder: author.profile.gneder,
          create_time: formatDateTime(one.time),
          content: one.content,
          reply_id: 0,
          fabulous: one.likes.length,
          is_fabulous: one.likes.includes(viewer.id) ? 1 : 0,
          list: all
            .filter(({ answers }) => answers === one.id)
            .map(({ id, person, content }) => ({
              id,
              content,
              nickname: getNameAndAvatar(city, getPerson(city, person)).nickname,
            })),
        }
      })
      return { list, total: pages }
    },

    addComment(context) {
      const { city, fields } = context
      const dynamic = getById(dynamics(city), fields.dynamic_id, '动态不存在或已删除')
      const content = fields.content?.trim()
      if (!content) throw new Refusal('请输入评论')
      // A missing, zero or non-numeric `reply_id` becomes `undefined`, which makes this a
      // top-level comment in `dynamicComment`.
      const answers = Number(fields.reply_id) || undefined
      const id = newId(dynamicComments(city))
      // `requireOwnPerson` runs while the argument is being built, so a member without a profile
      // is refused before anything is stored.
      dynamicComments(city).push({
        id,
        dynamic: dynamic.id,
        person: requireOwnPerson(context).id,
        content,
        answers,
        time: city.now(),
        likes: [],
      })
      return new Success('评论成功')
    },

    myDynamicList(context) {
      const { city, fields } = context
      const person = requireOwnPerson(context)
      // Unlike the public list, this keeps posts in every state, so authors also see refused ones
      // with the reason. Status '2' narrows it to those.
      const own = dynamics(city)
        .filter(
          (one) => one.person === person.id && (!Number(fields.status) || states[one.state] === Number(fields.status)),
        )
        .sort((one, other) => other.time - one.time)
      const { rows, pages } = paginate(own, fields.page)
      return { list: rows.map((one) => listed(city, one, person)), total: pages }
    },

    delMyDynamic(context) {
      const { city } = context
      const dynamic = ownDynamic(context, context.fields.id)
      dynamics(city).splice(dynamics(city).indexOf(dynamic), 1)
      // `said` is a separate array, so removing comments from the stored one does not make the
      // loop skip any.
      const said = dynamicComments(city).filter((one) => one.dynamic === dynamic.id)
      for (const one of said) dynamicComments(city).splice(dynamicComments(city).indexOf(one), 1)
    },

    dynamicEdit(context) {
      const { city, fields } = context
      const person = requireOwnPerson(context)
      // The form first asks with type 'get' for the current post; any other request saves.
      if (fields.type === 'get') return listed(city, ownDynamic(context, fields.id), person)
      const { content = '', photo_show = [], video = '', address, lat, lng } = JSON.parse(fields.data || '{}')
      if (!content.trim() && !photo_show.length && !video) throw new Refusal('写点什么，或者放张照片')
      // Without an address, `place` is `undefined`, and `Object.assign` copies that too, so an
      // edit can clear an earlier place.
      const place = address ? { address, lat: Number(lat), lng: Number(lng) } : undefined
      const said = { content, photos: photo_show, video, place }
      const known = fields.id ? ownDynamic(context, fields.id) : undefined
      const fresh = {
        id: newId(dynamics(city)),
        person: person.id,
        time: city.now(),
        views: 0,
        likes: [],
        state: 'checking' as const,
      }
      // An edit writes into the stored post, keeping its id, time, views and likes; `fresh` is
      // used only for a new one.
      const dynamic: DatingPost = Object.assign(known ?? fresh, said)
      if (!known) dynamics(city).push(dynamic)
      // An edited post returns to 'checking' as well, and leaves the public list until reviewed.
      // The callback reads the content at review time, so a later edit is judged by its newest
      // text.
      moderate(city, dynamic, () => dynamic.content)
    },
  },
} satisfies Actions
