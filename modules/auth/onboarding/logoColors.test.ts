/*
 * Feeds hand-made RGBA pixels to `dominantColors`, without a canvas.
 */
import { expect, it } from 'vitest'
import { dominantColors } from './logoColors'

const dots = (count: number, ...color: number[]) => Array.from({ length: count }, () => color).flat()

it('finds the colours of a logo on white', () => {
  const pixels = [
    ...dots(90, 255, 255, 255, 255),
    ...dots(50, 200, 20, 20, 0),
    ...dots(20, 51, 72, 40, 255),
    ...dots(10, 52, 74, 42, 255),
    ...dots(15, 200, 164, 92, 255),
  ]
  // The two greens fall into one heap of 30 and are averaged: red is (20 × 51 + 10 × 52) / 30,
  // rounded to 51, which is 33 in hex. White and the transparent red don't count.
  expect(dominantColors(pixels)).toEqual({ primary: '#334929', secondary: '#c8a45c' })
  expect(dominantColors(dots(9, 20, 20, 20, 255))).toEqual({})
})
