import { expect, it } from 'vitest'
import { formatPhoneAsTyped, formatPhoneForDisplay, isLocalLength } from './formatPhone'
import { shapePhone } from './shapePhone'

it.each([
  ['+14155550100', '+1 (415) 555-0100'],
  ['+61491570006', '+61 491 570 006'],
  ['+442079460112', '+44 2079 460112'],
  ['+4722418000', '+47 22 41 80 00'],
  ['+4791234567', '+47 912 34 567'],
  ['+33612345678', '+33 6 12 34 56 78'],
  ['+5511912345678', '+55 11 91234-5678'],
  ['+494012345678', '+49 4012345678'],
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
  ['+44 2079 460112', 'GB', '2079 460112'],
  ['0097317123456', 'BH', '17123456'],
  ['١٧١٢٣٤٥٦', 'BH', '17123456'],
])('groups %s, typed in %s, as %s', (typed, country, shown) => expect(formatPhoneAsTyped(typed, country)).toBe(shown))

it.each([
  ['+44 07700 900123', 'GB', '+44 7700 900123'],
  ['+1 1 415 555 0100', 'US', '+1 (415) 555-0100'],
  ['+47 4791234567', 'NO', '+47 912 34 567'],
  ['+47 47123456', 'NO', '+47 471 23 456'],
  ['+47 +46 8 123 45', 'NO', '+46 812345'],
  ['+39 02 1234567', 'IT', '+39 021234567'],
  ['22 41 80 00', '', '22 41 80 00'],
])('takes %s, typed in %s, for %s', (typed, country, shown) => expect(shapePhone(typed, country)).toBe(shown))

it('knows how long numbers are', () => {
  expect([isLocalLength('NO', '22418000'), isLocalLength('NO', '2241800'), isLocalLength('FR', '0612345678')]).toEqual([
    true,
    false,
    true,
  ])
})
