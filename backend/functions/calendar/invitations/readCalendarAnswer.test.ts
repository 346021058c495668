import { expect, it } from 'vitest'
import { readCalendarAnswer } from './readCalendarAnswer'

const answer = (attendee: string, more = '', method = 'REPLY') =>
  `BEGIN:VCALENDAR\r\nMETHOD:${method}\r\nBEGIN:VEVENT\r\nUID:e1\r\n${more}ATTENDEE;${attendee}\r\nEND:VEVENT\r\nEND:VCALENDAR\r\n`
const said = { eventId: 'e1', email: 'ana@cliente.example' }

it.each([
  [
    'CUTYPE=INDIVIDUAL;PARTSTAT=ACCEPTED;CN=Ana;X-NUM-GUE\r\n STS=0:mailto:ana@cliente.example',
    { ...said, status: 'accepted' },
  ],
  ['PARTSTAT=DECLINED:MAILTO:Ana@cliente.example', { ...said, status: 'declined' }],
  ['PARTSTAT=TENTATIVE:mailto:ana@cliente.example', undefined],
])('reads the answer %s', (attendee, read) => expect(readCalendarAnswer(answer(attendee))).toEqual(read))

it('takes neither an invitation nor a word about one date of a series for an answer', () => {
  const yes = 'PARTSTAT=ACCEPTED:mailto:ana@cliente.example'
  expect(readCalendarAnswer(answer(yes, '', 'REQUEST'))).toBeUndefined()
  expect(readCalendarAnswer(answer(yes, 'RECURRENCE-ID:20270105T090000Z\r\n'))).toBeUndefined()
})
