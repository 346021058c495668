/*
 * Checks that the opsz axis given to a variable font changes how wide its text is drawn.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { axesOf, drawnText, webFontkit, withAxes } from './fontFiles'

const file = new Uint8Array(readFileSync('app/public/fonts/documents/fraunces-latin-normal.woff2'))

it('draws the letters that a typeface has for headlines narrower than those for small print, as browsers do', () => {
  const widthAt = (opsz: number) => {
    // A copy for each call, since axes and opened fonts are remembered by array.
    const own = withAxes(file.slice(), { opsz, wght: 400 })
    // drawnText finds only fonts opened here.
    webFontkit.create(own)
    const { width = 0, units = 1 } = drawnText(own, 'Candlelight Hours') ?? {}
    return width / units
  }
  expect(axesOf(file).opsz).toMatchObject({ min: 9, max: 144 })
  expect(widthAt(9)).toBeCloseTo(8.65, 1)
  expect(widthAt(144)).toBeCloseTo(7.02, 1)
})
