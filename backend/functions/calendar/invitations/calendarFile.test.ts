import { expect, it } from 'vitest'
import { calendarFile, type Invitation } from './calendarFile'

const invitation: Invitation = {
  event: {
    id: 'e1',
    title: 'Fair; booth, wall',
    start: '2026-01-31T08:00:00Z',
    end: '2026-01-31T09:00:00Z',
    timezone: 'Europe/Oslo',
    recurrence: 'monthly',
    notes: 'Bring tiles\nand the blå skål '.repeat(4),
  },
  organiser: { name: 'Maya Okafor', email: 'maya@halden.example' },
  guest: { name: 'Ingrid "Solberg"', email: 'ingrid@nordhem.example' },
  link: 'https://zorvex.example/p/m/x',
  method: 'REQUEST',
  writtenAt: new Date('2026-01-02T12:00:00Z'),
}

it('writes an invitation that keeps the clock of its zone', () => {
  const text = calendarFile(invitation)
  expect(text.split('\r\n').every((line) => Buffer.byteLength(line) <= 75)).toBe(true)
  const lines = text.replaceAll('\r\n ', '').split('\r\n')
  expect(lines).toEqual(
    expect.arrayContaining([
      'DTSTART;TZID=Europe/Oslo:20260131T090000',
      'RRULE:FREQ=MONTHLY;BYMONTHDAY=28,29,30,31;BYSETPOS=-1',
      String.raw`SUMMARY:Fair\; booth\, wall`,
      // Oslo goes over to summer time on March 29, 2026, at two o'clock.
      'DTSTART:20260329T020000',
    ]),
  )
  expect(lines.join()).toContain('DTSTART:20260329T020000,TZOFFSETFROM:+0100,TZOFFSETTO:+0200')
})

it('says where the call opens, also where people meet somewhere', () => {
  const join = 'https://zorvex.example/p/m/x?join'
  const linesOf = (location?: string) => {
    const event = { ...invitation.event, location, notes: undefined }
    return calendarFile({ ...invitation, event, join })
      .replaceAll('\r\n ', '')
      .split('\r\n')
  }
  expect(linesOf()).toContain(`LOCATION:${join}`)
  expect(linesOf('Ovnsgata 4')).toEqual(expect.arrayContaining(['LOCATION:Ovnsgata 4', `DESCRIPTION:${join}`]))
})

it.each([
  ['2026-05-13T22:00:00Z', '2026-05-14T22:00:00Z', '20260514', '20260515'],
  ['2026-05-13T22:00:00Z', '2026-05-16T21:59:00Z', '20260514', '20260517'],
])('writes whole days from %s to %s', (start, end, first, after) => {
  const text = calendarFile({ ...invitation, event: { ...invitation.event, start, end, allDay: true } })
  expect(text).toContain(`DTSTART;VALUE=DATE:${first}\r\nDTEND;VALUE=DATE:${after}`)
})
