/*
 * Simulates signing in on a computer by scanning codes that are shown inside a notice. The phone
 * sends its answer to `storeLoginStatusChange`, which records it and rewrites the notice, so the
 * notice displays the current state of each login.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { NoticeRow } from '../city/area.ts'
import type { City } from '../city/city.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getById, perCity } from '../city/records.ts'

/** A sign-in on a computer that needs a confirmation on the phone. */
interface Login {
  key: string
  about: string
  outdated?: true
  /** The phone's last answer. 0: none, 1: scanned, 2: confirmed, -2: rejected. */
  answer: number
}

/**
 * A function, so that each call creates new objects and an answer in one city doesn't appear in
 * another.
 */
const firstLogins = (): Login[] => [
  { key: 'desk-4c81', about: '您刚才在店里的电脑上打开了后台', answer: 0 },
  { key: 'desk-9e27', about: '有人在外地的电脑上登录，不是您', answer: 0 },
  { key: 'desk-0b53', about: '昨天的二维码，已经过期', answer: 0, outdated: true },
]
const logins = perCity(firstLogins)
const said: Record<number, string> = { 0: '等待扫码', 1: '已扫码，等待确认', 2: '已登录', [-2]: '已拒绝' }

const noticeId = 23001
const shown = (all: Login[]) =>
  all
    .map(({ key, about, answer }) => {
      const page = `pages/subPages/merchant/storePcLogin/storePcLogin?only_key=${key}`
      const code = `<img src="${qrCodeUrl(page)}" alt="登录二维码" width="160">`
      return `<p>${about}：</p><p>${code}</p><p>${page}</p><p>手机的回答：${said[answer]}</p>`
    })
    .join('')
const intro = '<p>店铺后台也能在电脑上打开。在“订单核销”里点“登录电脑后台”，扫一扫这些二维码，或者粘贴下面的文字：</p>'

export const notices = (): NoticeRow[] => [
  { id: noticeId, ago: 4, title: '商家后台上电脑了：用手机扫码登录', content: intro + shown(firstLogins()) },
]

function answered(city: City) {
  // The notice holds finished text, not a view of the logins, so it must be built again after each
  // answer.
  city.notice(noticeId).content = intro + shown(logins(city))
}

export default {
  store: {
    storeLoginStatusChange(context) {
      const { city, fields } = context
      requireMember(context)
      const login = getById(logins(city), fields.only_key, '没有找到这次登录，请刷新电脑上的二维码', 'key')
      if (login.outdated) throw new Refusal('二维码已过期，请刷新电脑上的二维码')
      // The first decision is final.
      if (login.answer !== 2 && login.answer !== -2) login.answer = Number(fields.status)
      answered(city)
      // This can differ from the status that was sent: after -2, a later 2 still returns -2.
      return { status: login.answer }
    },
  },
} satisfies Actions
