/**
 * How fast the phone credit arrives. `offered` and `note` are field names in the server's settings: the switch and the
 * description of this speed.
 */
export const topUpSpeeds = [
  { id: 1, title: '慢充', offered: 'slowre', note: 'slowtext' },
  { id: 2, title: '快充', offered: 'fastre', note: 'fasttext' },
  { id: 3, title: '特快充', offered: 'mostre', note: 'mosttext' },
] as const

export const findTopUpSpeed = (type?: string | number) =>
  topUpSpeeds.find(({ id }) => id === Number(type)) ?? topUpSpeeds[2]
