/*
 * Creates and edits dating profiles, either by members for themselves or by matchmakers for their
 * clients. `editMember` first finds the profile in question, then returns the form's content or
 * checks and stores what was sent. A saved profile goes to moderation. Whether a matchmaker is
 * bringing someone is decided by `dotype` '1', which affects the lookup, the `mid` and the
 * matchmaker of a new record.
 */
import { type ActionContext, type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import { newId } from '../city/records.ts'
import { userTerms } from '../city/terms.ts'
import { datingSettings, getProfileOptions } from './choices.ts'
import { getPerson, matchmakers, moderate, type Person, people } from './data.ts'

/** Returns the member's own record as a matchmaker, if the application was approved. */
const asMatchmaker = ({ city, member }: ActionContext) =>
  matchmakers(city).find(({ mid, state }) => mid === member?.mid && state === 'shown')

/**
 * Returns the profile that the form edits: the member's own, or a client's if the member is a matchmaker. Undefined for
 * a new profile.
 */
function findEditedProfile(context: ActionContext): Person | undefined {
  const { city, fields } = context
  const { mid } = requireMember(context)
  const brings = fields.dotype === '1'
  if (brings && !asMatchmaker(context))
    throw new Refusal('通过红娘申请后才能上传会员', { data: { dating_is_matchmaker: 1 } })
  // Without an id a matchmaker starts a new client, while a member gets the own profile, if there
  // is one. A second submission thus edits that profile instead of adding another.
  if (!fields.id) return brings ? undefined : people(city).find((one) => one.mid === mid)
  const person = getPerson(city, fields.id)
  if (person.mid !== mid && person.matchmaker !== asMatchmaker(context)?.id) throw new Refusal('只能修改自己照顾的会员')
  return person
}

/** Messages for missing fields. In campus mode, the fields in `neededOutside` are optional. */
const needed = {
  cover: '请上传封面图',
  realname: '请输入姓名',
  birth: '请选择出生日期',
  height: '请输入身高',
  weight: '请输入体重',
  nation: '请输入民族',
  address: '请输入详细地址',
  current_province: '请选择目前所在',
}
const neededOutside = { work: '请输入工作职务', income: '请输入月收入' }

/**
 * The first missing field in the order of `needed` gives the message, so the order there should
 * follow the form. An empty text counts as missing. Height and weight must also be positive
 * numbers, and text such as 'tall' fails because it converts to NaN.
 */
function check({ city }: ActionContext, profile: Person['profile']) {
  const all = { ...needed, ...(datingSettings(city).university ? {} : neededOutside) }
  const missing = Object.entries(all).find(([name]) => !profile[name])
  if (missing) throw new Refusal(missing[1])
  if (!(Number(profile.height) > 0 && Number(profile.weight) > 0)) throw new Refusal('身高和体重请填数字')
}

/** Members who open the app by a matchmaker's link become her clients. */
const inviter = ({ city, fields }: ActionContext) =>
  matchmakers(city).find(({ mid, state }) => String(mid) === fields.dating_head_id && state === 'shown')?.id

export default {
  dating: {
    editMember(context) {
      const { city, fields } = context
      const person = findEditedProfile(context)
      if (fields.type === 'get') {
        return {
          ...getProfileOptions(city),
          university: datingSettings(city).university,
          info: person ? { ...person.profile, id: person.id, mid: person.mid } : [],
          disclaimers: userTerms,
          hidePrivacy: 0,
          hidePhone: 0,
          hidePhoto: 0,
        }
      }
      // The form gets `id` and `mid` along with the profile and may send them back. They are taken
      // out here, so that identity comes from the stored record and not from the request.
      const { id: _id, mid: _mid, ...sent } = JSON.parse(fields.data || '{}') as Person['profile']
      // Lists and the profile page read `show_cover` and `photo_show`, so both have to follow the
      // uploaded values.
      const profile = { ...sent, show_cover: sent.cover, photo_show: sent.photo }
      check(context, profile)
      const brings = fields.dotype === '1'
      // This record is used only for a new profile. A client brought by a matchmaker gets `mid` 0
      // and belongs to her, while a member keeps the own `mid` and belongs to the inviter, if the
      // link named an approved one.
      const kept: Person = person ?? {
        id: newId(people(city)),
        mid: brings ? 0 : requireMember(context).mid,
        profile,
        state: 'checking',
        since: city.now(),
        views: 0,
        matchmaker: brings ? asMatchmaker(context)?.id : inviter(context),
      }
      // A client without an account has no member nickname, so an alias is required. The check
      // comes before the changes below, and a refusal leaves the stored data as it was.
      if (!kept.mid && !profile.falsename) throw new Refusal('请输入虚拟昵称')
      // The profile is replaced as a whole, not merged. A field that the form does not send is
      // gone afterwards.
      kept.profile = profile
      if (!person) people(city).push(kept)
      // The text is passed as a function, so it is read from `kept` when `moderate` calls it and
      // reflects the profile at that time.
      moderate(city, kept, () => `${kept.profile.introduce} ${kept.profile.require} ${kept.profile.falsename}`)
      return new Success('提交成功，审核后就能被看到')
    },
  },
} satisfies Actions
