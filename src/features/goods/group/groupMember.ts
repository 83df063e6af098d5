export interface GroupMember {
  avatar?: string
  nickname?: string
  /** Time of joining, as text. */
  createtime?: string
  /** 1: founded the group. */
  kingimg?: number | string
}
