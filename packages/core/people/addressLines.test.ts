import { expect, it } from 'vitest'
import { addressLine } from './addressLines'

it.each([
  [{ street: 'Ovnsgata 4', postcode: '0556', city: 'Oslo', country: 'NO' }, 'en', 'Ovnsgata 4, 0556 Oslo, Norway'],
  [
    { address_line1: '7 Wattle Lane', postal_code: '3000', city: 'Melbourne', state: 'VIC', country: 'Australia' },
    'en',
    '7 Wattle Lane, Melbourne VIC 3000, Australia',
  ],
  [{ street: '1 Main St', zip: '62704', city: 'Springfield', state: 'IL' }, 'en', '1 Main St, 62704 Springfield, IL'],
  [
    { street: '1-2', postal_code: '611-0021', city: '宇治市', state: '京都府', country: 'JP' },
    'ja',
    '〒611-0021 京都府宇治市1-2',
  ],
  [
    { street: '1-2', postal_code: '611-0021', city: '京都府宇治市', country: 'JP' },
    'en',
    '〒611-0021 京都府宇治市1-2, Japan',
  ],
  [{ street: '테헤란로 152', postal_code: '06236', city: '서울특별시' }, 'ko', '06236 서울특별시 테헤란로 152'],
  [{ street: 'Road 2803', city: 'Manama' }, 'ar', 'Road 2803, Manama'],
  [{ street: 'طريق 2803', city: 'المنامة' }, 'ar', 'طريق 2803، المنامة'],
  ['Havna 2 ', 'en', 'Havna 2'],
])('writes %j as %s does', (address, language, line) => {
  expect(addressLine(address, language)).toBe(line)
})
