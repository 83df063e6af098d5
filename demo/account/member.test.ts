import { expect, test } from 'vitest'
import { ask } from '../../test/ask.ts'
import { foundCity } from '../areas.ts'
import { keepSignedIn } from './member.ts'

test('whoever has signed in stays so when the city is founded anew', async () => {
  const [old, anew] = [foundCity(), foundCity()]
  const { data } = await ask(old, '&p=member&do=login', { openid: 'browser-1', nickName: '微信用户' })
  keepSignedIn(old, anew)
  expect(await ask(anew, '&p=member&do=memberInfo', { token: data.token })).toMatchObject({
    data: { mid: old.members.at(-1)!.mid, nickname: '微信用户' },
  })
})
