import { expect, it } from 'vitest'
import { meetingIn } from './meetingIn'
import { proposalsFor, type ReviewedMail } from './proposalsFor'
import { phoneIn } from '~/packages/core/mail/signatureIn'

// A Wednesday.
const received_at = '2027-03-10T09:00:00.000Z'
const now = Date.parse(received_at) + 3_600_000
const zone = 'Europe/Oslo'

it.each([
  ['Shall we meet on Friday at 2.30 pm?', '2027-03-12T14:30'],
  ['Kan vi ta et møte i morgen kl. 10?', '2027-03-11T10:00'],
  ['Thanks. The meeting is on 2 April at 14:00. See you', '2027-04-02T14:00'],
  ['Passer det med lunsj 18. mars kl. 12?', '2027-03-18T12:00'],
  ['A call on January 5 at 9 am would suit us', '2028-01-05T09:00'],
  // No meeting, no time, a day that there is not, and one that is over.
  ['We deliver on Friday at 14:00', undefined],
  ['Let us meet on Friday', undefined],
  ['Can we meet on 31 April at 14:00?', undefined],
  ['The meeting was on 2027-03-09 at 14:00', undefined],
])('finds in "%s" when to meet', (text, start) => {
  expect(meetingIn(text, received_at, zone)?.start).toBe(start)
})

it.each([
  ['Best,\nIngrid Solberg\nNordhem Living\n+47 22 33 44 55', '+47 22 33 44 55'],
  ['Ingrid\nTel: 22 33 44 55', '22 33 44 55'],
  ['Your order 4711223344 is on its way', undefined],
  ['+47 12', undefined],
  ['Merci\nLéa\nTél. : 01 23 45 67 89', '01 23 45 67 89'],
  ['よろしくお願いします\n渡辺\n電話：03-1234-5678', '03-1234-5678'],
])('finds the number below "%s"', (text, phone) => {
  expect(phoneIn(text)).toBe(phone)
})

const contact = { id: 'c1', full_name: 'Ingrid', last_name: null, phone: '22334455', mobile: null, company_id: 'o1' }
const letter: ReviewedMail = {
  id: 'm1',
  folder: 'inbox',
  received_at,
  subject: 'Prices',
  from_name: 'Ingrid Solberg',
  from_address: 'ingrid@nordhem.example',
  writer: 'ingrid@nordhem.example',
  text: 'What do 40 plates cost?\n\nIngrid\n+47 22 33 44 55',
  ai_category: null,
  wants_reply: true,
  is_marked: false,
  is_written_to: false,
  is_answered: false,
  is_logged: false,
  is_blocked: false,
  is_colleague: false,
  contact: null,
}
const newsletter = { ai_category: 'newsletter', wants_reply: false }

it.each<[string, Partial<ReviewedMail>, string[]]>([
  ['a letter', {}, ['draft_reply']],
  ['an answered letter', { is_answered: true }, []],
  ['one that waits for long', { received_at: '2027-03-07T09:00:00.000Z' }, ['flag_missed']],
  ['a letter of a customer', { contact }, ['draft_reply', 'crm_log_email', 'crm_update_contact']],
  ['one that a colleague wrote', { contact, is_colleague: true }, ['draft_reply']],
  ['a newsletter', newsletter, ['archive_junk']],
  ['a newsletter with a star', { ...newsletter, is_marked: true }, []],
  ['a newsletter of a customer', { ...newsletter, contact }, []],
  ['a note of a program', { ai_category: 'notification' }, []],
  ['spam', { folder: 'spam', ai_category: 'spam' }, []],
  ['spam of somebody whom one wrote to', { folder: 'spam', is_written_to: true }, ['rescue_spam']],
  ['spam of somebody who is blocked', { folder: 'spam', is_written_to: true, is_blocked: true }, []],
])('proposes for %s what fits', (_name, fields, kinds) => {
  expect(proposalsFor({ ...letter, ...fields }, now, zone).map(({ kind }) => kind)).toEqual(kinds)
})

it('takes from a signature only what the record does not say', () => {
  const change = proposalsFor({ ...letter, contact }, now, zone).find(({ kind }) => kind === 'crm_update_contact')
  // The same number stands there without its country.
  expect(change?.payload).toMatchObject({ changes: { last_name: 'Solberg' }, prev: { last_name: null } })
  expect(change?.payload.changes).not.toHaveProperty('phone')
})
