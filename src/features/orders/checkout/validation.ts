import { formatTimestamp, toTimestamp } from '@/app/clock'
import { isMobileNumber } from '@/parts/forms/fieldParsers'

export interface TicketHolder {
  name: string
  phone: string
  /** Number of the Chinese identity card. */
  idNumber: string
}

interface Contact {
  name: string
  mobile: string
  day?: string
}

/** Returns the error message, or nothing if the contact is valid. */
export function validateContact({ name, mobile, day }: Contact, forOneDay: boolean) {
  if (!name) return '请填写联系人姓名'
  if (!isMobileNumber(mobile)) return '请填写正确的联系电话'
  if (forOneDay && !day) return '请选择使用时间'
}

/** Returns the error message, or nothing if the ticket holder is valid. */
export function validateTicketHolder({ name, phone, idNumber }: TicketHolder) {
  if (!name) return '购票人姓名不能为空'
  if (!isMobileNumber(phone)) return '手机号码格式不正确'
  if (!isIdCardNumber(idNumber)) return '身份证输入有误'
}

const regions = /^(1[1-5]|2[1-3]|3[1-7]|4[1-6]|5[0-4]|6[1-5]|71|8[12])/
const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** Checks a Chinese identity card number (GB 11643): region, birthday, serial number, check character. */
export function isIdCardNumber(text: string, now = Date.now()) {
  const [, year, month, day] = text.match(/^\d{6}(19\d\d|2\d{3})(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/) ?? []
  if (!year || !regions.test(text)) return false
  const birthday = [year, month, day].join('-')
  const born = toTimestamp(birthday)
  if (formatTimestamp(born, 'YYYY-MM-DD') !== birthday || born * 1000 > now) return false
  const sum = weights.reduce((all, weight, at) => all + weight * Number(text[at]), 0)
  return '10X98765432'[sum % 11] === text[17].toUpperCase()
}
