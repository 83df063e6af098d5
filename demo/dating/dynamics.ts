import { type Actions, type Ask, Refusal, Success } from '../city/actions.ts'
import { minuteText } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { distance, kilometres, type Place, placeOf } from '../city/places.ts'
import { byId, newId, pageOf } from '../city/records.ts'
import {
  type Dynamic,
  dynamics,
  faceOf,
  hasPlan,
  lookAt,
  ownPerson,
  type Person,
  personWith,
  remarks,
} from './register.ts'

const states = { checking: 1, refused: 2, shown: 3 }

function listed(city: City, dynamic: Dynamic, viewer?: Person, from?: Place) {
  const author = personWith(city, dynamic.person)
  const away = dynamic.place && kilometres(from, dynamic.place)
  return {
    id: dynamic.id,
    datingid: author.id,
    ...faceOf(city, author),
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
    create_time_text: minuteText(dynamic.time),
    pv: dynamic.views,
    comment: remarks(city).filter((one) => one.dynamic === dynamic.id).length,
    fabulous: dynamic.likes.length,
    is_fabulous: viewer && dynamic.likes.includes(viewer.id) ? 1 : 0,
    status: states[dynamic.state],
    reason: dynamic.reason ?? '',
  }
}

function like(likes: number[], { id }: Person) {
  if (likes.includes(id)) likes.splice(likes.indexOf(id), 1)
  else likes.push(id)
}
function ownDynamic(ask: Ask, id: string) {
  const dynamic = byId(dynamics(ask.city), id, '动态不存在或已删除')
  if (dynamic.person !== ownPerson(ask).id) throw new Refusal('这不是您的动态')
  return dynamic
}

export default {
  dating: {
    dynamicList(ask) {
      const { city, fields } = ask
      const viewer = ownPerson(ask)
      const vips = fields.is_vip === '2'
      if (vips && !hasPlan(viewer, city.now()))
        throw new Refusal('开通会员后可以看VIP专区', { data: { dating_is_vip: 1 } })
      const from = placeOf(fields)
      const rank: Record<string, (one: Dynamic) => number> = {
        2: ({ likes, views }) => -likes.length * 50 - views,
        3: ({ place }) => (from && place ? distance(from, place) : Number.MAX_SAFE_INTEGER),
      }
      const by = rank[fields.sort] ?? (({ time }: Dynamic) => -time)
      const found = dynamics(city)
        .filter((one) => one.state === 'shown' && (!fields.member_id || String(one.person) === fields.member_id))
        .filter((one) => !vips || hasPlan(personWith(city, one.person), city.now()))
        .sort((one, other) => by(one) - by(other))
      const { rows, pages } = pageOf(found, fields.page)
      return { list: rows.map((one) => listed(city, one, viewer, from)), total: pages }
    },

    dynamicDesc(ask) {
      const dynamic = byId(dynamics(ask.city), ask.fields.id, '动态不存在或已删除')
      const viewer = ownPerson(ask)
      if (dynamic.state !== 'shown' && dynamic.person !== viewer.id) throw new Refusal('动态不存在或已删除')
      dynamic.views++
      return listed(ask.city, dynamic, viewer, placeOf(ask.fields))
    },

    dynamicFabulous: (ask) => like(byId(dynamics(ask.city), ask.fields.id, '动态不存在或已删除').likes, ownPerson(ask)),
    commentFabulous: (ask) => like(byId(remarks(ask.city), ask.fields.id, '评论不存在或已删除').likes, ownPerson(ask)),

    dynamicComment(ask) {
      const { city, fields } = ask
      const viewer = ownPerson(ask)
      const all = remarks(city).filter(({ dynamic }) => String(dynamic) === fields.dynamic_id)
      const first = all.filter(({ answers }) => !answers).reverse()
      const { rows, pages } = pageOf(first, fields.page)
      const list = rows.map((one) => {
        const author = personWith(city, one.person)
        return {
          id: one.id,
          datingid: author.id,
          ...faceOf(city, author),
          gneder: author.profile.gneder,
          create_time: minuteText(one.time),
          content: one.content,
          reply_id: 0,
          fabulous: one.likes.length,
          is_fabulous: one.likes.includes(viewer.id) ? 1 : 0,
          list: all
            .filter(({ answers }) => answers === one.id)
            .map(({ id, person, content }) => ({
              id,
              content,
              nickname: faceOf(city, personWith(city, person)).nickname,
            })),
        }
      })
      return { list, total: pages }
    },

    addComment(ask) {
      const { city, fields } = ask
      const dynamic = byId(dynamics(city), fields.dynamic_id, '动态不存在或已删除')
      const content = fields.content?.trim()
      if (!content) throw new Refusal('请输入评论')
      const answers = Number(fields.reply_id) || undefined
      const id = newId(remarks(city))
      remarks(city).push({
        id,
        dynamic: dynamic.id,
        person: ownPerson(ask).id,
        content,
        answers,
        time: city.now(),
        likes: [],
      })
      return new Success('评论成功')
    },

    myDynamicList(ask) {
      const { city, fields } = ask
      const person = ownPerson(ask)
      const own = dynamics(city)
        .filter(
          (one) => one.person === person.id && (!Number(fields.status) || states[one.state] === Number(fields.status)),
        )
        .sort((one, other) => other.time - one.time)
      const { rows, pages } = pageOf(own, fields.page)
      return { list: rows.map((one) => listed(city, one, person)), total: pages }
    },

    delMyDynamic(ask) {
      const { city } = ask
      const dynamic = ownDynamic(ask, ask.fields.id)
      dynamics(city).splice(dynamics(city).indexOf(dynamic), 1)
      const said = remarks(city).filter((one) => one.dynamic === dynamic.id)
      for (const one of said) remarks(city).splice(remarks(city).indexOf(one), 1)
    },

    dynamicEdit(ask) {
      const { city, fields } = ask
      const person = ownPerson(ask)
      if (fields.type === 'get') return listed(city, ownDynamic(ask, fields.id), person)
      const { content = '', photo_show = [], video = '', address, lat, lng } = JSON.parse(fields.data || '{}')
      if (!content.trim() && !photo_show.length && !video) throw new Refusal('写点什么，或者放张照片')
      const place = address ? { address, lat: Number(lat), lng: Number(lng) } : undefined
      const said = { content, photos: photo_show, video, place }
      const known = fields.id ? ownDynamic(ask, fields.id) : undefined
      const fresh = {
        id: newId(dynamics(city)),
        person: person.id,
        time: city.now(),
        views: 0,
        likes: [],
        state: 'checking' as const,
      }
      const dynamic: Dynamic = Object.assign(known ?? fresh, said)
      if (!known) dynamics(city).push(dynamic)
      lookAt(city, dynamic, () => dynamic.content)
    },
  },
} satisfies Actions
