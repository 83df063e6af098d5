import type { Id, LooseList } from '@/app/values'

/** What the operator sells around posts, as `&p=pocket&do=extension` answers. */
export interface PaidExtras {
  set?:
    | {
        /** 0: every post can be pinned. */
        is_openTop?: Id
        /** Above 0: posts can carry red packets. */
        is_openRed?: Id
        /** 1: posts can be promoted in the whole city. */
        fullchnnel?: Id
      }
    | ''
  list?: LooseList<{ day: Id; price: Id }>
  red_list?: LooseList<{ num: Id; red_price: Id }>
}

/** How a red packet is shared out: 0 by luck, 1 evenly; and to whom: 0 every reader, 1 who shares the post. */
export interface RedPacketOptions {
  redpagestatus: 0 | 1
  geredstatus: 0 | 1
}
