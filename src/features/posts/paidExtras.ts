import type { Id, LooseList } from '@/app/values'

/** The response of `&p=pocket&do=extension`: what members can buy for their posts. */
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

/**
 * `redpagestatus` 0: random shares, 1: equal shares. `geredstatus` 0: for every reader, 1: only for readers who share
 * the post.
 */
export interface RedPacketOptions {
  redpagestatus: 0 | 1
  geredstatus: 0 | 1
}
