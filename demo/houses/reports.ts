/*
 * Stores members' reports about homes and communities, and shows members what became of their own.
 * `submitFeedback` puts a report at the front of the city's array and schedules its answer;
 * `feedbackList` reads the same array, so the newest come first. The title and picture of the
 * reported record are looked up for each listing rather than copied into the report, so they
 * follow later edits.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { hour, minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { splitList } from '../city/parseFields.ts'
import { newId, paginate, perCity } from '../city/records.ts'
import { getCommunity, getListing } from './data.ts'
import { createFirstReports } from './firstReports.ts'

/** A report about a home or a community. `kind` is the listing type, or 4 for a community. */
export interface Report {
  id: number
  member: number
  /**
   * Kept as the text that the request sent, so compare it with '4', not 4.
   */
  kind: string
  about: number
  title: string
  text: string
  pictures: string[]
  time: number
  answer: string | null
}

const reports = perCity(createFirstReports)

/** Returns the reported home or community, or empty texts if it has been deleted. */
function subject(city: City, { kind, about }: Report) {
  // Both lookups sit inside the `try`, so one report with a missing subject can't make the whole
  // list fail.
  try {
    if (kind === '4') {
      const { name, pictures } = getCommunity(city, about)
      return { house_title: name, house_image: pictures[0] ?? '' }
    }
    const { title, cover_image } = getListing(city, about).form
    return { house_title: title, house_image: cover_image }
  } catch {
    return { house_title: '', house_image: '' }
  }
}

export default {
  house: {
    submitFeedback(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      if (!fields.title || !fields.describe) throw new Refusal('请填写标题和内容')
      const report: Report = {
        id: newId(reports(city)),
        member: mid,
        kind: fields.house_type,
        about: Number(fields.house_id),
        title: fields.title,
        text: fields.describe,
        pictures: splitList(fields.images),
        time: city.now(),
        answer: null,
      }
      // The scheduled callback holds this same object, so the answer it sets shows up in later
      // lists without another lookup.
      reports(city).unshift(report)
      city.schedule(hour, () => {
        report.answer = '我们已经核实，谢谢您的提醒。'
      })
    },

    // The status is derived, not stored: '1' up to and including ten minutes, '2' after that, and
    // '3' as soon as there is an answer. A report sent 11 minutes ago without an answer is '2'.
    feedbackList(context) {
      const { city } = context
      const { mid } = requireMember(context)
      const own = reports(city).filter(({ member }) => member === mid)
      const { rows, pages } = paginate(own, context.fields.page)
      return {
        list: rows.map((report) => ({
          ...subject(city, report),
          avatar: city.member(report.member).avatar,
          nickname: city.member(report.member).nickname,
          createtime: Math.floor(report.time / 1000),
          status: report.answer !== null ? '3' : city.now() - report.time > 10 * minute ? '2' : '1',
          title: report.title,
          describe: report.text,
          images: report.pictures,
          house_id: report.about,
          house_type: report.kind,
          result: report.answer,
        })),
        total: pages,
      }
    },
  },
} satisfies Actions
