/*
 * Checks that a token from one city still identifies its member in a second city after
 * `copySignIns`.
 */
import { expect, test } from 'vitest'
import { callAction } from '../../test/callAction.ts'
import { createCity } from '../areas.ts'
import { copySignIns } from './member.ts'

test('members stay signed in when the stand-in city is created again', async () => {
  const [old, anew] = [createCity(), createCity()]
  const { data } = await callAction(old, '&p=member&do=login', { openid: 'browser-1', nickName: '微信用户' })
  copySignIns(old, anew)
  // The mid matches because both cities give out the same next id.
  expect(await callAction(anew, '&p=member&do=memberInfo', { token: data.token })).toMatchObject({
    data: { mid: old.members.at(-1)!.mid, nickname: '微信用户' },
  })
})
