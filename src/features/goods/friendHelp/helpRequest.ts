import type { LooseList } from '@/app/values'

type Value = number | string

/** A prize for so many friends who have helped. */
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
  /** When, as the server writes it. */
  hit_time?: string
}

/** The activity: what there is to win, and until when. */
export interface HelpActivity {
  id?: Value
  title?: string
  /** "0": not open yet. */
  state?: Value
  /** In Unix seconds. */
  start_time?: Value
  end_time?: Value
  advs?: LooseList<{ thumb: string; link?: string }>
  /** By rising numbers of friends. */
  sharegifts?: LooseList<HelpTier>
  /** What friends get for their help. */
  helpimage?: string
  helptitle?: string
  /** The rules, in HTML. */
  explain?: string
  share_title?: string
  share_desc?: string
  share_image?: string
  share_wxapp_image?: string
}

/** Somebody who asks for help, seen by the viewer; without `recordid` nobody does yet. */
export interface HelpRequest {
  recordid?: Value
  avatar?: string
  nickname?: string
  /** How many friends have helped. */
  hirnum?: Value
  /** 1: it is the viewer's own. */
  ownflag?: Value
  /** Above 0: the viewer has helped, and has had the prize for it. */
  helpflag?: Value
  getflag?: Value
  helprank?: LooseList<Helper>
  callinfo?: HelpActivity
}

/** Who looks at a call. */
export type ViewerRole = 'nobody' | 'owner' | 'friend'

/** The tier that is shown: the chosen one, else the next that can be reached or claimed. */
// Platform rule: a tier that was passed unclaimed shows only after a tap on its mark.
export const currentTier = (tiers: HelpTier[], helped: number, chosen?: Value) =>
  chosen === undefined
    ? tiers.find(({ usernum, getflag }) => helped <= Number(usernum) && !Number(getflag))
    : tiers.find(({ usernum }) => usernum === chosen)
