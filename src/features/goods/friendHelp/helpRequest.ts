import type { LooseList, Value } from '@/app/values'

/** A prize for reaching `usernum` helpers. */
export interface HelpTier {
  usernum: Value
  /** 1: claimed. */
  getflag?: Value
  image?: string
  title?: string
}

export interface Helper {
  avatar?: string
  nickname?: string
  /** Time of the help, as text. */
  hit_time?: string
}

export interface HelpActivity {
  id?: Value
  title?: string
  /** 0: not open yet. */
  state?: Value
  /** `start_time` and `end_time` are in Unix seconds. */
  start_time?: Value
  end_time?: Value
  advs?: LooseList<{ thumb: string; link?: string }>
  /** Sorted by `usernum`, lowest first. */
  sharegifts?: LooseList<HelpTier>
  /** `helpimage` and `helptitle` show the prize for friends who help. */
  helpimage?: string
  helptitle?: string
  /** The rules, in HTML. */
  explain?: string
  share_title?: string
  share_desc?: string
  share_image?: string
  share_wxapp_image?: string
}

/** A member's request for help. Without `recordid`, the viewer hasn't joined the activity. */
export interface HelpRequest {
  recordid?: Value
  avatar?: string
  nickname?: string
  /** Number of friends who have helped. */
  hirnum?: Value
  /** 1: the request is the viewer's own. */
  ownflag?: Value
  /** `helpflag` above 0: the viewer has helped. `getflag` above 0: the viewer has claimed the prize for helping. */
  helpflag?: Value
  getflag?: Value
  helprank?: LooseList<Helper>
  callinfo?: HelpActivity
}

/** "nobody": the page shows the activity without a request for help. */
export type ViewerRole = 'nobody' | 'owner' | 'friend'

/** Returns the selected tier or, without a selection, the next tier that can be reached or claimed. */
// Platform rule: if more friends have helped than an unclaimed tier needs, the tier shows only after a tap on its mark.
export const currentTier = (tiers: HelpTier[], helped: number, chosen?: Value) =>
  chosen === undefined
    ? tiers.find(({ usernum, getflag }) => helped <= Number(usernum) && !Number(getflag))
    : tiers.find(({ usernum }) => usernum === chosen)
