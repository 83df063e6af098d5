/*
 * Builds the initial reports from a compact table, in which the position of a row supplies its id,
 * its date and whether it has a picture.
 */
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Report } from './reports.ts'

type Row = [kind: number, about: number, title: string, text: string, answer?: string]

/** One report per day, newest first. */
const rows: Row[] = [
  [2, 20210, '面积写大了', '房产证上是 74 平，写的是 79 平。', '已请发布人更正，谢谢您。'],
  [4, 20002, '门卫电话换了', '新的号码贴在传达室窗上。', '已更新。'],
  [3, 20303, '照片不是这间', '照片里有阳台，实际没有。', '房源已重新拍照。'],
  [2, 20216, '打不通电话', '三天都没人接。', '发布人出差，号码已换成他太太的。'],
  [1, 20104, '开盘时间不对', '售楼处说要晚一个月。', '开发商确认以页面为准。'],
  [4, 20008, '建筑年份有误', '我家 1992 年就住进来了。', '谢谢，您是对的。'],
  [3, 20310, '已经租出去了', '房东说上周就租了。', '已标为已出租。'],
  [2, 20219, '没有电梯', '四楼，得自己走。', '已更正。'],
  [3, 20306, '天窗漏雨', '下雨天去看过，地上放着盆。', '房东已修好，附了照片。'],
  [2, 20212, '重复发布', '同一套房看到两次。', '已删除重复的一条。'],
  [4, 20005, '停车费涨了', '现在每月 300。', ''],
]

/**
 * Row 0 gets id 20601 and a time two days before `founded`; each later row is one day older. Rows
 * 0, 4 and 8 get a picture. Only a missing answer becomes null, so the empty string in the last
 * row stays empty.
 */
export const createFirstReports = ({ founded }: City) =>
  rows.map(
    ([kind, about, title, text, answer = null], at): Report => ({
      id: 20601 + at,
      member: 1001,
      kind: String(kind),
      about,
      title,
      text,
      pictures: at % 4 ? [] : [`/pictures/homes/living-${about}.png`],
      time: founded - (at + 2) * day,
      answer,
    }),
  )
