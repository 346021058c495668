import { expect, it } from 'vitest'
import { fitAnswer } from './fitAnswer'

const field = { width: 156, height: 22 }
const address = 'Storgata 112, third floor, entrance from the yard, 0182 Oslo, Norway, care of Åse Lundgreen'

it.each([
  ['Oslo', 1, 12, true],
  [address, 3, 7, true],
  // A word without a place to break.
  ['x'.repeat(70), 2, 8.5, true],
  [address.repeat(4), 10, 0, false],
])('gives "%s" its lines', (answer, count, size, fits) => {
  const fitted = fitAnswer(answer, field)
  expect(fitted.fits).toBe(fits)
  expect(fitted.lines.join('').replaceAll(' ', '')).toBe(answer.replaceAll(' ', ''))
  expect(fitted.lines.length * fitted.lineHeight).toBeLessThanOrEqual(field.height + 0.01)
  if (fits) expect(fitted).toMatchObject({ size: size, lines: { length: count } })
})

it('keeps what stands in a field that is lower than its letters', () => {
  expect(fitAnswer('Oslo', { width: 60, height: 8 })).toMatchObject({ lines: ['Oslo'], fits: true })
})
