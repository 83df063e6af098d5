import { navigationTo } from '@/app/links'
import { isYes, type LooseList, type Value } from '@/app/values'
import { formatDuration } from '@/parts/display/countdown'
import { settings } from '@/settings'

interface LiveGoods {
  name?: string
  cover_img?: string
  url?: string
  price?: Value
  price2?: Value
  /** "2": a range from `price` to `price2`, "3": `price2` is the original price. */
  price_type?: Value
}

export interface LiveRoom {
  roomid: Value
  name?: string
  cover_img?: string
  anchor_name?: string
  anchor_img?: string
  share_img?: string
  /** 101: live, 102: announced, 103: ended, with a replay. `states` lists the others. */
  live_status?: Value
  /** Unix seconds. */
  starttime?: Value
  /** 1: the badge says 直播回看 (replay), whatever `live_status` is. */
  is_playback?: Value
  goods?: LooseList<LiveGoods>
  goodsnum?: Value
}

export const hasReplay = ({ live_status }: LiveRoom) => Number(live_status) === 103

/** Live rooms belong to WeChat, so the operator's mini program has to show them. */
export const openLiveRoom = (room_id: Value) =>
  navigationTo({ url: `appid:${settings.liveProgram},appurl:pages/live-player-plugin`, query: { room_id } })

interface Badge {
  text: string
  look?: 'on' | 'soon'
  /** Time until the start. */
  left?: string
}
const states: Record<number, Badge> = {
  101: { text: '正在直播', look: 'on' },
  104: { text: '禁播' },
  105: { text: '暂停' },
  106: { text: '异常' },
  107: { text: '已过期' },
}

/** `now` is in Unix seconds. */
export function liveBadge(room: LiveRoom, now: number): Badge {
  if (isYes(room.is_playback)) return { text: '直播回看' }
  const state = states[Number(room.live_status)]
  if (state) return state
  const rest = Number(room.starttime) - now
  if (!(rest >= 0)) return { text: '已结束' }
  return { text: '预告', look: 'soon', left: formatDuration(rest, rest < 86_400 ? 'h时m分s秒' : 'd天h时m分s秒') }
}
