/*
 * Reads the drawn path back into squares to compare it with the encoder's own, and checks which
 * texts are no more than the beginning of an address.
 */
import { encode } from 'uqr'
import { expect, it } from 'vitest'
import { codeFields, leadsNowhere } from './codeFields'

it('draws every dark square of a code, and no other', () => {
  const words = 'https://halden.example/åpent?dag=lørdag'
  const { data, size } = encode(words, { ecc: 'M', border: 4 })
  const { svgContent = '', svgViewBox } = codeFields(words)
  // Starts all light and is filled run by run, so a run that is missing and one that is too long
  // both show.
  const drawn = data.map((row) => row.map(() => false))
  for (const [, x, y, length] of svgContent.matchAll(/M(\d+) (\d+)\.5h(\d+)/g))
    drawn[Number(y)]?.fill(true, Number(x), Number(x) + Number(length))
  expect(drawn).toEqual(data)
  expect(svgViewBox).toBe(`0 0 ${size} ${size}`)
})

it.each([
  ['https://', true],
  [' http:// ', true],
  ['', true],
  ['https://altura.example', false],
  ['WIFI:S:Altura;;', false],
])('knows whether a code with "%s" leads nowhere yet', (words, expected) => {
  expect(leadsNowhere(words)).toBe(expected)
})
