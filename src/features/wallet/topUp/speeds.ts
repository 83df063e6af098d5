/**
 * How fast the phone credit arrives. `offered` and `note` name fields of the server's settings: whether this speed is
 * offered, and its description.
 */
export const topUpSpeeds = [
  { id: 1, title: '慢充', offered: 'slowre', note: 'slowtext' },
  { id: 2, title: '快充', offered: 'fastre', note: 'fasttext' },
  { id: 3, title: '特快充', offered: 'mostre', note: 'mosttext' },
] as const

export const findTopUpSpeed = (type?: string | number) =>
  topUpSpeeds.find(({ id }) => id === Number(type)) ?? topUpSpeeds[2]
