import { type Action, type City, Refusal, Success } from './city.ts'

/** The strokes of each digit, in a box of 20 by 32. */
const strokes = [
  'M10 2Q2 2 2 16T10 30Q18 30 18 16T10 2Z',
  'M4 8L11 2V30',
  'M3 8Q4 2 10 2T17 9Q17 15 3 30H18',
  'M3 5Q6 2 10 2T17 9Q17 15 9 15Q18 15 18 22T10 30T2 26',
  'M13 2L2 22H18M14 14V30',
  'M16 2H5L4 14Q7 12 10 12T18 21T9 30T2 27',
  'M15 3Q3 6 3 20Q3 30 10 30T18 21T10 13T3 19',
  'M2 2H18L8 30M7 16H17',
  'M10 2Q3 2 3 8T10 15T17 8T10 2ZM10 15Q2 15 2 22T10 30T18 22T10 15Z',
  'M5 29Q17 26 17 12Q17 2 10 2T2 11T10 19T17 13',
]

const fourDigits = () => String(crypto.getRandomValues(new Uint16Array(1))[0] % 10_000).padStart(4, '0')

/** A picture code: four digits that a person reads. */
export const GVC: Action = ({ city }) => {
  const code = fourDigits()
  const time = crypto.randomUUID()
  city.codes.set(time, code)
  const digits = [...code].map(
    (digit, at) =>
      `<path d="${strokes[Number(digit)]}" transform="translate(${14 + at * 27} ${6 + ((at * 7) % 5)}) rotate(${((at * 37) % 25) - 12} 10 16)" stroke="${['#dc4632', '#2b7f93', '#8a5a1f', '#4f7a45'][at]}"/>`,
  )
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="44" viewBox="0 0 120 44" fill="none" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"><rect width="120" height="44" rx="6" fill="#f4f1ec"/><path d="M4 30Q40 4 116 20M6 12Q60 44 114 30" stroke="#cfc7bb" stroke-width="1.5"/>${digits.join('')}</svg>`
  return { image_data: `data:image/svg+xml,${encodeURIComponent(svg)}`, time }
}

/** Sends a code to a phone. The stand-in has no phones: it says the code in its reply and on the console. */
export const PIN: Action = ({ city, fields: { phone = '', code = '', time = '' } }) => {
  if (!/^1\d{10}$/.test(phone)) throw new Refusal('请输入正确的手机号')
  if (time && !useCode(city, time, code)) throw new Refusal('图形验证码不正确')
  const pin = fourDigits()
  city.codes.set(phone, pin)
  const text = `【${city.platformInfor.name}】验证码 ${pin}，请勿告诉他人。`
  console.info(text)
  return new Success(text)
}

/** Is this the code that a phone or a picture has shown? It counts once, right or wrong. */
export function useCode(city: City, shownTo: string, code: string) {
  const expected = city.codes.get(shownTo)
  city.codes.delete(shownTo)
  return expected !== undefined && expected === code
}
