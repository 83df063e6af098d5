import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import { usesApp } from '../city/members.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getById, type Id, perCity } from '../city/records.ts'
import { type Clerk, clerks, getStaff, hire, type Role, requireDuty } from '../city/staff.ts'

interface Invitation {
  code: string
  store: number
  /** Expiry time. */
  ends: number
  mid?: number
  /** A user of the app has opened the invitation. */
  scanned?: true
}
/** Invitations to become a clerk. After a member has accepted, the store assigns the role. */
export const clerkInvitations = perCity((): Invitation[] => [])
function invitationOf({ city, fields }: ActionContext, code: Id = fields.codes) {
  const open = clerkInvitations(city).filter(({ ends }) => ends > city.now())
  return getById(open, code, '邀请已失效，请让店长重新邀请', 'code')
}

/** The member who accepts invitations that no user of the app has opened. */
const friend = 1004

function clerkOf(context: ActionContext, id: Id) {
  const clerk = getById(clerks(context.city), id, '没有找到这位店员')
  requireDuty(context, clerk.store, 'lead')
  return clerk
}

/**
 * Returns a member who has accepted the store's invitation. Stores can't add other members or see their phone numbers.
 */
function requireAcceptedInvitation({ city }: ActionContext, store: number, mid: Id) {
  const accepted = clerkInvitations(city).some((one) => one.store === store && String(one.mid) === String(mid))
  if (!accepted) throw new Refusal('请先让对方扫码确认')
  return city.member(mid)
}

const toClerkItem = ({ city }: ActionContext, { id, mid, name, mobile, role, on }: Clerk) => ({
  id,
  avatar: city.member(mid).avatar,
  name,
  mobile,
  ismain: role,
  enabled: on ? 1 : 0,
})

export default {
  store: {
    adminList: (context) =>
      getStaff(context.city, requireDuty(context, context.fields.storeid, 'lead').store).map((clerk) =>
        toClerkItem(context, clerk),
      ),

    changeAdminEnabled(context) {
      const clerk = clerkOf(context, context.fields.userid)
      clerk.on = !clerk.on
    },

    /**
     * Returns a clerk (`adminid`) or a member who has accepted an invitation (`newadminid`). Without either id, creates
     * an invitation.
     */
    adminInfo(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'lead')
      if (fields.adminid) return { admin: toClerkItem(context, clerkOf(context, fields.adminid)) }
      if (fields.newadminid) {
        const { avatar, nickname: name, mobile } = requireAcceptedInvitation(context, store.id, fields.newadminid)
        return { admin: { avatar, name, mobile, ismain: 2, enabled: 1 } }
      }
      const invitation: Invitation = { code: crypto.randomUUID(), store: store.id, ends: city.now() + 10 * minute }
      clerkInvitations(city).push(invitation)
      city.schedule(15_000, () => {
        if (
          invitation.scanned ||
          usesApp(city.member(friend)) ||
          getStaff(city, store).some(({ mid }) => mid === friend)
        )
          return
        invitation.mid ??= friend
      })
      const page = `pages/subPages/merchant/merchantSuccess/merchantSuccess?codes=${invitation.code}&storeid=${store.id}`
      return { src: qrCodeUrl(page), qrcode: invitation.code }
    },

    /** Returns the id of the member who has accepted the invitation. */
    adminAjax(context) {
      const { store, mid } = invitationOf(context, context.fields.qrcode)
      requireDuty(context, store, 'lead')
      return { id: mid ?? '' }
    },

    createAdmin(context) {
      const { city, fields } = context
      const { store } = requireDuty(context, fields.storeid, 'lead')
      const { name, mobile, ismain, enabled } = fields
      if (!name?.trim() || !mobile?.trim()) throw new Refusal('请填写店员的姓名和电话')
      // If the form for a new clerk is sent twice, the second request updates the clerk.
      const known = fields.adminid
        ? clerkOf(context, fields.adminid)
        : clerks(city).find((one) => one.store === store.id && String(one.mid) === fields.mid)
      const role = Number(ismain) as Role
      if (![2, 3, known?.role].includes(role)) throw new Refusal('请选择店员身份')
      const clerk = known ?? hire(city, store.id, requireAcceptedInvitation(context, store.id, fields.mid).mid, role)
      Object.assign(clerk, { name, mobile, role, on: enabled === '1' })
    },

    adminSurePage(context) {
      const invitation = invitationOf(context)
      invitation.scanned = true
      return { storename: context.city.store(invitation.store).name }
    },

    adminSureAPI(context) {
      const { mid } = requireMember(context)
      const invitation = invitationOf(context)
      const store = context.city.store(invitation.store)
      if (getStaff(context.city, store).some((one) => one.mid === mid)) throw new Refusal('您已经是这家店的店员了')
      if (invitation.mid && invitation.mid !== mid) throw new Refusal('邀请已失效，请让店长重新邀请')
      invitation.mid = mid
    },

    storeAdminApply({ city, fields }) {
      const { pictures, name, address } = city.store(fields.sid)
      return { adv: pictures, storename: name, address }
    },

    /** Adds the applicant as a disabled clerk, whom the store's owner can enable. */
    adminApplyApi(context) {
      const { city, fields } = context
      const { mid } = requireMember(context)
      const store = city.store(fields.sid)
      const { realname: name, mobile } = fields
      if (!name?.trim()) throw new Refusal('请输入真实姓名')
      if (!/^1\d{10}$/.test(mobile ?? '')) throw new Refusal('请输入正确的手机号')
      const own = getStaff(city, store).find((one) => one.mid === mid)
      if (own) throw new Refusal(own.on ? '您已经是这家店的店员了' : '您已经提交过了，请等店长开启')
      Object.assign(hire(city, store.id, mid, 2), { name, mobile, on: false })
    },
  },
} satisfies Actions
