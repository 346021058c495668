import { expect, test } from 'vitest'
import { placeOf } from './companies'

test.each([
  ['Elbchaussee 12, 22765 Hamburg, Tyskland', undefined, { address: { country: 'DE' } }],
  ['Strandgata 9\n0150 Oslo\nNorway', { country: 'DE' }, { address: { country: 'NO' } }],
  ['Hamburg, Germany', { city: 'Oslo', country: 'NO' }, {}],
  ['Elbchaussee 12, Hamburg', { country: 'NO' }, {}],
  [undefined, undefined, {}],
])('the country of %j, beside %j', (headquarters, address, expected) => {
  expect(placeOf(headquarters, address)).toEqual(expected)
})
