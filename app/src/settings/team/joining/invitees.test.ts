import { expect, it, vi } from 'vitest'
import { generateInitialPassword } from './initialPassword'
import { parseInvitationResult } from './invitationResult'
import { parseBulkInviteCsv, readAddresses } from './invitees'

it.each([
  ['Lina@Halden.example,', ['lina@halden.example'], ''],
  ['lina@halden jo@kiln.example', ['jo@kiln.example'], 'lina@halden'],
  ['"Jo Vik" <jo@kiln.example>; JO@kiln.example', ['jo@kiln.example'], 'Jo Vik'],
  ['a@.example a@b..c a@b@c.example', ['a@b..c'], 'a@.example a@b@c.example'],
])('takes the complete addresses out of %j', (text, emails, rest) => {
  expect(readAddresses(text)).toEqual({ emails, rest })
})

const read = async (text: string) =>
  (await parseBulkInviteCsv(new Blob([text])))?.map(({ email, name, role, valid }) =>
    [valid ? 'ok' : 'faulty', email, name, role].join('|'),
  )

it.each([
  ['Email,Name,Role\nlina@kiln.example,Lina,Admin', ['ok|lina@kiln.example|Lina|admin']],
  ['anna@emailhost.example', ['ok|anna@emailhost.example||viewer']],
  ['LINA@kiln.example,"Dahl, Lina",admin', ['ok|lina@kiln.example|Dahl, Lina|admin']],
  ['a@kiln.example,,owner\nb@kiln.example,,manager', ['ok|a@kiln.example||viewer', 'ok|b@kiln.example||viewer']],
  ['a@kiln.example\nLina\n ,\n', ['faulty|lina||viewer', 'ok|a@kiln.example||viewer']],
  [' \n', undefined],
])('reads whom to invite from %j', async (text, people) => expect(await read(text)).toEqual(people))

it('makes first passwords of twelve signs, and none without a secure source', () => {
  expect(generateInitialPassword()).toMatch(/^[A-HJ-NP-Za-hjkmnp-z2-9]{10}[!@#$%^&*]\d$/)
  vi.stubGlobal('crypto', undefined)
  expect(generateInitialPassword).toThrow()
})

const known = { id: 'i7', email: 'lina@kiln.example', expires_at: '2026-05-21', short_code: '', token: '' }
it.each([
  [{ invitation: { id: 'i7', expiresAt: '2026-05-21' } }, known],
  [{ id: 'i7', email: 'lina@kiln.example', expires_at: '2026-05-21', token: 7 }, known],
  [{ id: 7, expires_at: '2026-05-21' }, undefined],
  [{ id: 'i7' }, undefined],
  ['i7', undefined],
])('reads %j as an invitation, or as none', (answer, result) => {
  expect(parseInvitationResult(answer, 'lina@kiln.example')).toEqual(result)
})
