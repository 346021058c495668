import { expect, it } from 'vitest'
import { darkText, readableTextColor } from './readableTextColor'

it.each([
  ['#FFFFFF', darkText],
  ['000000', '#ffffff'],
  ['#a0a0a0', darkText],
  ['#999999', '#ffffff'],
  ['rebeccapurple', darkText],
  [null, darkText],
])('on %s it writes in %s', (ground, text) => {
  expect(readableTextColor(ground)).toBe(text)
})
