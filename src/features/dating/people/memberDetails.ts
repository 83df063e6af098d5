/*
 * Describes a dating profile with its details and turns it into labelled rows. `memberFacts` gives
 * what the person says about themselves, `partnerPreferences` what they look for, and both choose
 * their rows by `university`. `maskFacts` takes rows from either one and keeps the labels only.
 * None of these functions reads `is_exchange` or the `switch_` fields, so the caller must decide
 * when to mask.
 */
import { isOneOf, isYes, type LooseList, type Value } from '@/app/values'

export interface MemberDetails {
  id: Value
  /** Id of the member's account, needed for a chat. "0": no account. */
  mid?: Value
  nickname?: string
  gneder?: Value
  age?: Value
  current_address?: string
  is_vip?: Value
  introduce?: string
  label_list?: LooseList<string>
  /** 0: dating mode, 1: campus mode. */
  university?: Value
  realname?: string
  height?: Value
  weight?: Value
  nation?: string
  marital_status_text?: string
  education_text?: string
  income?: Value
  live_text?: string
  travel_text?: string
  work?: string
  vehicle?: string
  hometown_address?: string
  require_marital?: string
  require_education_text?: string
  min_age?: Value
  max_age?: Value
  min_height?: Value
  max_height?: Value
  require?: string
  tags?: LooseList<string>
  photo_show?: LooseList<string>
  video_show?: string
  wechat_number?: string
  qq_number?: string
  phone?: string
  /** 1: the viewer has unlocked this profile. */
  is_exchange?: Value
  /**
   * 1: locked until the viewer unlocks the profile. `switch_info` locks the facts, `switch_tel` the contact details,
   * `switch_phone` the photos.
   */
  switch_info?: Value
  switch_tel?: Value
  switch_phone?: Value
  is_collection?: Value
  collection?: Value
}

/**
 * `value` can be missing: the functions below keep the row and leave it to their caller to deal
 * with the gap.
 */
interface Fact {
  label: string
  value?: Value
}

/**
 * A missing, empty or zero value gives `undefined` instead of a bare unit; 165 with "cm" gives
 * "165cm".
 */
const withUnit = (value: Value | undefined, unit: string) => (value ? `${value}${unit}` : undefined)
/**
 * The upper limit decides whether there is a range at all. 20 and 30 give "20-30岁", a missing
 * lower limit gives "0-30岁", and an upper limit of 0 or none gives `undefined`.
 */
const range = (from: Value | undefined, to: Value | undefined, unit: string) =>
  Number(to) ? `${from ?? 0}-${to}${unit}` : undefined

/**
 * `marital_status_text` and `education_text` appear in both branches with different labels: 婚姻状况
 * and 学历 in dating mode, 年级 and 专业 in campus mode. Showing them without checking the mode would
 * put a grade under 婚姻状况.
 */
export const memberFacts = (member: MemberDetails): Fact[] => [
  { label: '姓名', value: member.realname },
  { label: '身高', value: withUnit(member.height, 'cm') },
  { label: '体重', value: withUnit(member.weight, 'Kg') },
  { label: '民族', value: withUnit(member.nation, '族') },
  ...(isOneOf(member.university, 0)
    ? [
        { label: '婚姻状况', value: member.marital_status_text },
        { label: '学历', value: member.education_text },
        { label: '薪资', value: withUnit(member.income, '/月') },
        { label: '房产', value: member.live_text },
        { label: '出行情况', value: member.travel_text },
        { label: '工作', value: member.work },
      ]
    : []),
  { label: '车型', value: member.vehicle },
  ...(isYes(member.university)
    ? [
        { label: '年级', value: member.marital_status_text },
        { label: '专业', value: member.education_text },
      ]
    : []),
  { label: '籍贯', value: member.hometown_address },
]

/**
 * In campus mode only 其他要求 remains.
 */
export const partnerPreferences = (member: MemberDetails): Fact[] => [
  ...(isOneOf(member.university, 0)
    ? [
        { label: '婚姻状况', value: member.require_marital },
        { label: '学历', value: member.require_education_text },
        { label: '年龄', value: range(member.min_age, member.max_age, '岁') },
        { label: '身高', value: range(member.min_height, member.max_height, 'cm') },
      ]
    : []),
  { label: '其他要求', value: member.require },
]

/** Replaces the values below the blur, because users could copy the real text. */
export const maskFacts = (facts: Fact[]) => facts.map(({ label }) => ({ label, value: '解锁后可见' }))
