export interface GroupMember {
  avatar?: string
  nickname?: string
  /** When the member joined, as the server writes it. */
  createtime?: string
  /** 1: began the group. */
  kingimg?: number | string
}
