import { expect, it } from 'vitest'
import { formatPhoneAsTyped, formatPhoneForDisplay, isLocalLength } from './formatPhone'
import { shapePhone } from './shapePhone'

it.each([
  ['+14155550100', '+1 (415) 555-0100'],
  ['+61491570006', '+61 491 570 006'],
  ['+442079460112', '+44 2079 460112'],
  ['+4722418000', '+47 224 180 00'],
  ['22 41 80 00', '22 41 80 00'],
  ['', ''],
])('shows %s as %s', (stored, shown) => expect(formatPhoneForDisplay(stored)).toBe(shown))

it.each([
  ['415', 'US', '415'],
  ['41555', 'US', '(415) 55'],
  ['4155550100999', 'US', '(415) 555-0100'],
  ['0491570006', 'AU', '491 570 006'],
  ['02079460112', 'GB', '2079 460112'],
  ['22 41 80 00', 'NO', '22418000'],
])('groups %s, typed in %s, as %s', (typed, country, shown) => expect(formatPhoneAsTyped(typed, country)).toBe(shown))

it.each([
  ['+44 07700 900123', 'GB', '+44 7700 900123'],
  ['+1 1 415 555 0100', 'US', '+1 (415) 555-0100'],
  ['+47 4791234567', 'NO', '+47 912 345 67'],
  ['+47 47123456', 'NO', '+47 471 234 56'],
  ['+47 +46 8 123 45', 'NO', '+46 812 345'],
  ['+39 02 1234567', 'IT', '+39 021 234 567'],
  ['22 41 80 00', '', '22 41 80 00'],
])('takes %s, typed in %s, for %s', (typed, country, shown) => expect(shapePhone(typed, country)).toBe(shown))

it('knows how long numbers are', () => {
  expect([isLocalLength('NO', '22418000'), isLocalLength('NO', '2241800'), isLocalLength('FR', '0612345678')]).toEqual([
    true,
    false,
    true,
  ])
})
