import type { LooseList, Value } from '@/app/values'

/** The response of `&p=pocket&do=extension`: what members can buy for their posts. */
export interface PaidExtras {
  set?:
    | {
        /** 0: every post can be pinned. */
        is_openTop?: Value
        /** Above 0: posts can carry red packets. */
        is_openRed?: Value
        /** 1: posts can be promoted in the whole city. */
        fullchnnel?: Value
      }
    | ''
  list?: LooseList<{ day: Value; price: Value }>
  red_list?: LooseList<{ num: Value; red_price: Value }>
}

/**
 * `redpagestatus` 0: random shares, 1: equal shares. `geredstatus` 0: for every reader, 1: only for readers who share
 * the post.
 */
export interface RedPacketOptions {
  redpagestatus: 0 | 1
  geredstatus: 0 | 1
}
