import { expect, it } from 'vitest'
import { normalizeDialNumber, phoneAreaAndTimezone, phoneLineType } from './dialNumber'

it.each([
  ['+61 (2) 9999-0000', { contactCountry: 'Norway' }, '+61299990000'],
  ['0047 22 00 01 01', { contactCountry: 'NO' }, '+4722000101'],
  ['+44 (0)20 7946 0101', {}, '+442079460101'],
  ['0491 570 006', { contactCountry: 'Australia' }, '+61491570006'],
  ['06 698 12345', { contactCountry: 'Italia' }, '+390669812345'],
  ['1 415 555 0100', { contactCountry: 'US' }, '+14155550100'],
  // Written in Oslo it is no number of Singapore, which it looks like.
  ['91 23 45 67', { callerCountry: 'NO' }, '+4791234567'],
  ['91 23 45 67', { homeCountry: 'NO', callerCountry: 'GB' }, '+4791234567'],
  ['020 7946 0101', { homeCountry: 'NO', callerCountry: 'GB' }, '+442079460101'],
  ['91 23 45 67', { callerCountry: 'US' }, '+6591234567'],
  ['91 23 45 67', { contactCountry: 'DK', callerCountry: 'NO' }, '+4591234567'],
  ['020 7946 0101', { callerCountry: 'gb' }, '+442079460101'],
  ['+47 (0)22 00 01 01 ext. 12', {}, '+4722000101'],
  ['٠٥٠ ١٢٣ ٤٥٦٧', { homeCountry: 'AE' }, '+971501234567'],
  ['12345', {}, '12345'],
  ['17112803', { homeCountry: 'BH' }, '+97317112803'],
  [' – ', { callerCountry: 'NO' }, ''],
])('dials %s with %o as %s', (written, hints, dialled) => {
  expect(normalizeDialNumber(written, hints)).toBe(dialled)
})

it.each([
  ['(415) 555-0100', '415', 'Pacific'],
  ['+1 202 555 0100', '202', 'Eastern'],
  ['+353 20 911 0000', '+353', 'Ireland'],
  ['02 9999 0000', '+61', 'Australia'],
  ['+999 123 4567', '+99', '—'],
  ['555 010', undefined, undefined],
])('knows where %s is', (number, areaCode, timezoneLabel) => {
  const area = phoneAreaAndTimezone(number)
  expect([area?.areaCode, area?.timezoneLabel]).toEqual([areaCode, timezoneLabel])
})

it('tells mobiles where their numbers differ', () => {
  const numbers = ['+64211234', '+6491234'].map((phone_number) => ({ country_code: 'nz', phone_number }))
  expect([...numbers, { country_code: 'US', phone_number: '+12025550100' }].map(phoneLineType)).toEqual([
    'mobile',
    'landline',
    'unknown',
  ])
})
