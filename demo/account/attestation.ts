/*
 * Keeps the identity papers and paid deposits of members and stores for each city, and answers the
 * app's requests to view, submit and pay for them. Every action starts with `requireOwnDocuments`,
 * which picks the record and the rules for its kind. A submission puts the record in `waiting`,
 * and a scheduled check later approves or refuses it by the form of its number. The deposit is
 * independent of that state and is set once a fee order is paid. Records are changed in place, so
 * delayed callbacks see the latest values. For stores, the outcome is also written to the store
 * itself.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { placeFeeOrder } from '../city/orders.ts'
import { splitList } from '../city/parseFields.ts'
import { type Id, perCity } from '../city/records.ts'
import { attestationTerms, depositTerms } from '../city/terms.ts'

/** Review states as the app numbers them. */
const states = { none: 0, waiting: 1, approved: 2, refused: 3 }

interface Papers {
  state: keyof typeof states
  reason: string
  name: string
  cardnum: string
  phone: string
  pic: string[]
  remark: string
  /** Paid deposit in yuan. */
  deposit: number
}
/**
 * Copy this before storing it, because handlers write into the stored records. The copies share
 * one `pic` array, so replace that array instead of pushing to it.
 */
const noPapers: Papers = {
  state: 'none',
  reason: '',
  name: '',
  cardnum: '',
  phone: '',
  pic: [],
  remark: '',
  deposit: 0,
}

/** Rules for members (1) and for stores (2). */
const kinds = {
  1: {
    number: /^\d{17}[\dX]$/i,
    wrong: '身份证号应为 18 位，请核对后重新提交',
    pictures: ['/pictures/icons/sfzZ.png', '/pictures/icons/sfzB.png'],
    deposits: [100, 200, 500],
  },
  2: {
    number: /^[\dA-Z]{18}$/i,
    wrong: '执照注册号应为 18 位，请核对后重新提交',
    pictures: ['/pictures/icons/yyzz.png'],
    deposits: [1000],
  },
}
type Kind = keyof typeof kinds

/** Members who were approved before the city starts. */
const approvedMembers: [mid: number, deposit: number][] = [
  [1003, 200],
  [1007, 0],
  [1012, 500],
  [1009, 0],
  [1014, 100],
]

/**
 * Keys join kind and id, as in `1 1003`, so a member and a store with equal ids stay apart.
 */
const kept = perCity((city) => {
  const papers = new Map<string, Papers>()
  const approved = { ...noPapers, state: 'approved' as const }
  for (const [mid, deposit] of approvedMembers) {
    const { nickname: name, mobile: phone } = city.member(mid)
    // 13 digits, a four-digit mid and X make the 18 characters that `kinds[1].number` accepts.
    const cardnum = `3313021980010${mid}X`
    papers.set(`1 ${mid}`, { ...approved, name, phone, cardnum, pic: kinds[1].pictures, deposit })
  }
  for (const { id, name, mobile: phone, attested, deposit } of city.stores) {
    // 12 characters and the id padded to six make 18: id 7 ends in 000007.
    const cardnum = `9133130MA2QL${String(id).padStart(6, '0')}`
    const own = attested ? { ...approved, name, phone, cardnum, pic: kinds[2].pictures } : noPapers
    // A store can have paid without being approved. The spread also keeps `noPapers` itself
    // unchanged.
    papers.set(`2 ${id}`, { ...own, deposit: deposit ? kinds[2].deposits[0] : 0 })
  }
  return papers
})

/**
 * A new record is stored at once, so whatever the caller changes in it is kept.
 */
function papersOf(city: City, kind: Kind, id: Id): Papers {
  const key = `${kind} ${id}`
  const papers = kept(city).get(key) ?? { ...noPapers }
  kept(city).set(key, papers)
  return papers
}

/** Returns the approval and the deposit, which the app shows beside a member's name. */
export function getAttestation(city: City, mid: Id) {
  // Member 1003 starts with attestation 2, bondflag 1 and bondmoney 200.
  const { state, deposit } = papersOf(city, 1, mid)
  return { attestation: states[state], bondflag: deposit ? 1 : 0, bondmoney: deposit }
}

/**
 * A review that is still scheduled finds the state changed and does nothing.
 */
export const approveAttestation = (city: City, mid: Id) =>
  void Object.assign(papersOf(city, 1, mid), { state: 'approved' })

export const getStoreAttestationState = (city: City, id: Id) => states[papersOf(city, 2, id).state]

/**
 * Returns the documents that a request is about. Members can access only the documents of themselves and of their
 * stores.
 */
function requireOwnDocuments(context: ActionContext) {
  const { mid } = requireMember(context)
  // `sid` is used only if `storeid` is undefined. For type 1, this id is a mid.
  const { type, sid, storeid: id = sid } = context.fields
  const kind: Kind = type === '1' ? 1 : 2
  // Fields are text, so ids are compared as strings. If member 1003 sends type 1 with id 1007,
  // '1003' differs from '1007' and the request is refused.
  if (String(kind === 1 ? mid : context.city.store(id).owner) !== (kind === 1 ? id : String(mid))) {
    throw new Refusal(kind === 1 ? '只能认证自己' : '这不是您的店铺')
  }
  return { kind, id: Number(id), papers: papersOf(context.city, kind, id), ...kinds[kind] }
}

/**
 * In milliseconds. The tip below tells users the same ten seconds.
 */
const reviewTime = 10_000

function question(value: string) {
  const tipdetail = '审核约需十秒。证件号码不是 18 位的，会被驳回。'
  const data = { title: '补充说明', placeholder: '选填', length: 100, tipdetail, value }
  return { base: {}, list: [{ id: 'text', key: 'remark', data }] }
}

export default {
  attestation: {
    getInfo(context) {
      const { papers, deposits } = requireOwnDocuments(context)
      return {
        switch: 1,
        is_attestation: states[papers.state],
        reason: papers.reason,
        money_switch: 1,
        is_money: papers.deposit ? 1 : 0,
        money: papers.deposit || deposits[0],
      }
    },

    infoSet(context) {
      const { city, fields } = context
      const { kind, id, papers, number, wrong, pictures } = requireOwnDocuments(context)
      if (fields.operation !== 'set') {
        const { name, cardnum, phone, pic, remark } = papers
        const written = { att_id: id, name, cardnum, phone, pic }
        const extra = { diyformid: 26101, diyform: question(remark) }
        // Spreading `false` adds nothing, so a first visit gets an empty form.
        return { ...(papers.state !== 'none' && written), ...extra, agreement: attestationTerms }
      }
      const { name = '', cardnum = '', phone = '', datas } = fields
      const pic = splitList(fields.pic)
      if (!name || !cardnum || !phone || pic.length < pictures.length) throw new Refusal('请把资料填写完整')
      const remark = datas ? JSON.parse(datas)[0].data : ''
      // This applies in any state, so approved papers go back to review too. The reason for an
      // earlier refusal is cleared.
      Object.assign(papers, { name, cardnum, phone, pic, remark, state: 'waiting', reason: '' })
      city.schedule(reviewTime, () => {
        // After two quick submissions, the first check judges the newer number and the second one
        // stops here.
        if (papers.state !== 'waiting') return
        const right = number.test(papers.cardnum)
        Object.assign(papers, right ? { state: 'approved' } : { state: 'refused', reason: wrong })
        if (kind === 2) city.store(id).attested = right
      })
    },

    attMoney(context) {
      const { papers, deposits } = requireOwnDocuments(context)
      return {
        is_money: papers.deposit ? 1 : 0,
        money: papers.deposit || deposits[0],
        moneyarray: deposits.length > 1 && !papers.deposit ? deposits : [],
        bonddescription: '<p>交了保证金，名字旁边会有一枚标记。遇到纠纷，平台先行赔付。</p>',
        bondagreement: depositTerms,
      }
    },

    bondOrder(context) {
      const { city, fields } = context
      const { kind, id, papers, deposits } = requireOwnDocuments(context)
      // Only listed amounts are accepted: for a member '200' gives 200, while '300' finds nothing
      // and is refused. Without an amount, the first one applies.
      const price = fields.money ? deposits.find((one) => String(one) === fields.money) : deposits[0]
      if (!price) throw new Refusal('请选择保证金金额')
      const orderid = placeFeeOrder(city, requireMember(context), {
        plugin: 'attestation',
        about: kind === 2 ? id : undefined,
        purpose: '诚信保证金',
        price,
        // This reads the record when called, so it refuses once another order has paid the
        // deposit.
        available() {
          if (papers.deposit) throw new Refusal('保证金已经缴纳过了')
        },
        onPaid() {
          papers.deposit = price
          if (kind === 2) city.store(id).deposit = true
        },
      })
      return { orderid }
    },
  },
} satisfies Actions
