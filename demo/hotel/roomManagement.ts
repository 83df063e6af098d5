/*
 * Lets hotel managers list, add, edit, switch and remove their room types. Every action that
 * touches a room or a hotel's list first passes `requireDuty`, either directly or through
 * `ownRoom`. Forms go through `readRoom`, which checks the whole input before anything is stored.
 * The app exchanges numbers and flags as strings, so they are converted in both directions here.
 */
import { type ActionContext, type Actions, Refusal } from '../city/actions.ts'
import { splitList } from '../city/parseFields.ts'
import { getById, newId, paginate } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { type Room, roomFittings, roomServices, rooms } from './rooms.ts'

/** Returns the room if the member may manage its hotel. */
function ownRoom(context: ActionContext) {
  const room = getById(rooms(context.city), context.fields.id, '没有找到这个房间')
  // The duty is checked for the hotel of the stored room, not for a hotel named in the request.
  requireDuty(context, room.store, 'manage')
  return room
}

/** Reads the form. For an invalid value, the refusal names the field. */
function readRoom(fields: ActionContext['fields']): Omit<Room, 'id' | 'store'> {
  const number = (name: string, title: string, least = 0) => {
    // A missing or empty field counts as 0, which passes only where `least` is 0.
    const value = Number(fields[name] || 0)
    // Written as a negated range so that NaN is refused too, since its comparisons are false.
    if (!(value >= least && value < 1_000_000)) throw new Refusal(`请填写正确的${title}`)
    return value
  }
  if (!fields.name?.trim()) throw new Refusal('请填写房间名')
  const kind = Number(fields.roomtype)
  if (![1, 2, 3].includes(kind)) throw new Refusal('请选择房间类型')
  return {
    name: fields.name.trim(),
    kind,
    price: number('price', '价格', 0.01),
    size: number('size', '房间面积'),
    count: kind === 3 ? number('roomnum', '房间数量') || 1 : number('roomnum', '房间数量', 1),
    beds: number('bednum', '床位数量'),
    deposit: number('deposit', '房间押金'),
    breakfast: fields.breakfast === '1',
    balcony: fields.balcony === '1',
    on: fields.status === '1',
    picture: fields.thumb ?? '',
    pictures: splitList(fields.images),
    about: fields.roomdesc ?? '',
    remind: fields.remind ?? '',
    suite: kind === 2 ? ['room', 'office', 'wei', 'kitchen'].map((name) => number(name, '户型')) : undefined,
    services: splitList(fields.service).map(Number),
    fittings: splitList(fields.facilities).map(Number),
  }
}

export default {
  hotel: {
    storeRoomList(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'manage')
      const own = rooms(city).filter((room) => room.store === store.id && room.name.includes(fields.search ?? ''))
      // `filter` made a new array, so reversing it leaves the city's list alone. Added rooms are
      // at the end of that list and therefore come first here.
      const { rows, pages } = paginate(own.reverse(), fields.page)
      return {
        list: rows.map(({ id, picture, kind, name, size, breakfast, price, on }) => ({
          id,
          thumb: picture,
          roomtype: String(kind),
          name,
          size: String(size),
          breakfast: breakfast ? '1' : '0',
          price: price.toFixed(2),
          status: on ? '1' : '0',
        })),
        total: pages,
      }
    },

    changeRoomApi(context) {
      const room = ownRoom(context)
      // Status 2 removes the room from the shared array in place. With any other status the room
      // stays, and only 1 puts it on sale.
      if (context.fields.status === '2') rooms(context.city).splice(rooms(context.city).indexOf(room), 1)
      else room.on = context.fields.status === '1'
    },

    getRoomApi(context) {
      const tags = { service: roomServices, facilities: roomFittings }
      // Without an id the form is for a new room, so only the choices for services and fittings
      // are sent.
      if (!context.fields.id) return { ...tags, room: [] }
      const { suite, ...room } = ownRoom(context)
      return {
        ...tags,
        room: {
          name: room.name,
          roomtype: String(room.kind),
          size: String(room.size),
          roomnum: String(room.count),
          bednum: String(room.beds),
          price: String(room.price),
          deposit: String(room.deposit),
          status: room.on ? '1' : '0',
          breakfast: room.breakfast ? '1' : '0',
          balcony: room.balcony ? '1' : '0',
          thumb: room.picture,
          images: room.pictures,
          roomdesc: room.about,
          remind: room.remind,
          ...(suite && { suite: { room: suite[0], office: suite[1], wei: suite[2], kitchen: suite[3] } }),
          service: room.services.map(String),
          facilities: room.fittings.map(String),
        },
      }
    },

    editRoomApi(context) {
      const { city, fields } = context
      const said = readRoom(fields)
      // `said` has no `id` or `store`, so both survive the edit. For a room that is no longer a
      // suite, it holds `suite` as undefined, which clears the old layout.
      if (Number(fields.id)) return void Object.assign(ownRoom(context), said)
      const { store } = requireDuty(context, fields.storeid, 'manage')
      // The new id is taken before the push, from the list as it stands.
      rooms(city).push({ id: newId(rooms(city)), store: store.id, ...said })
    },
  },
} satisfies Actions
