import { expect, it } from 'vitest'
import { pageUnits, sizeInUnit } from './pageUnits'

it.each<[string, number, number, number | undefined, boolean, number]>([
  ['A4 at 150 pixels an inch', 1240, 1754, undefined, true, 150],
  ['a card on its side', 1050, 600, undefined, true, 300],
  ['a screen', 1920, 1080, undefined, false, 96],
  ['a size of its own from a file in points', 500, 500, 72, true, 72],
])('measures %s', (_name, width, height, source_px_per_inch, isPaper, pxPerInch) => {
  expect(pageUnits({ width, height }, { source_px_per_inch })).toEqual({ isPaper, pxPerInch })
})

it.each([
  [794, 1123, {}, 210, 297, 'mm'],
  [1728, 2304, { source_px_per_inch: 96, source_unit: 'in' }, 18, 24, 'in'],
  [816, 1056, { source_unit: 'in' }, 8.5, 11, 'in'],
  [1080, 1350, {}, 1080, 1350, 'px'],
])('says the size of a page of %d × %d pixels in its own unit', (width, height, metadata, wide, high, unit) => {
  expect(sizeInUnit({ width, height }, metadata)).toEqual({ width: wide, height: high, unit })
})
