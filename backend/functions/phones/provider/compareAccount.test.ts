import { expect, it } from 'vitest'
import type { Sql } from '~/backend/server/database/database'
import { compareAccount } from './compareAccount'

it('names no number again that was switched off, until the account has it back', async () => {
  const gone = { number: '+4722000101', is_of_account: true, is_off: false }
  const off = { number: '+4722000102', is_of_account: true, is_off: true }
  const back = { number: '+4722000103', is_of_account: true, is_off: true }
  const sql = { query: async () => [gone, off, back] } as unknown as Sql
  const held = [{ account: null, sid: 'PN1', phone_number: back.number, voice_url: 'here' }]
  expect(await compareAccount(sql, held, 'here')).toEqual({
    missingInAccount: [gone.number],
    unused: [],
    elsewhere: [back.number],
  })
})
