/*
 * Checks the lookup in measured colour tables, and that CSS gradients read into values are written
 * back in one fixed spelling.
 */
import { expect, it } from 'vitest'
import { cmykLookupToRgb, cmykToRgb, setColorTable } from './colorProfiles'
import { cssGradientToGradient, gradientToCss, stopColorToCss } from './colorText'

it('shows inks by measured colours where there are any', () => {
  const inks = { c: 0, m: 100, y: 100, k: 0 }
  expect(cmykToRgb(inks)).toEqual({ type: 'rgb', r: 237, g: 28, b: 36 })
  // This must run before the table is set below, since tables belong to the module and stay for
  // later tests.
  expect(cmykLookupToRgb('warm', inks)).toBeNull()
  // Two samples an ink: paper, and on from there in steps of three.
  setColorTable('warm', { gridSize: 2, bytes: Uint8Array.from({ length: 48 }, (_, index) => index * 5) })
  expect(cmykLookupToRgb('warm', { c: 0, m: 0, y: 0, k: 0 })).toMatchObject({ r: 0, g: 5, b: 10 })
  // Full inks reach the last of 16 mixtures, whose bytes start at 15 * 3 = 45, and 45 * 5 is 225.
  expect(cmykLookupToRgb('warm', { c: 100, m: 100, y: 100, k: 100 })).toMatchObject({ r: 225, g: 230, b: 235 })
  // Black changes first, so half of it lies between mixtures 0 and 1: red is halfway from 0 to 15,
  // and 7.5 rounds to 8.
  expect(cmykLookupToRgb('warm', { c: 0, m: 0, y: 0, k: 50 })).toMatchObject({ r: 8, g: 13, b: 18 })
})

it.each([
  [
    'linear-gradient(90deg, rgb(255, 0, 0) 0%, rgba(0, 0, 0, 0.5) 100%)',
    'linear-gradient(90.0deg, rgb(255, 0, 0) 0%, rgba(0, 0, 0, 0.5) 100%)',
  ],
  ['linear-gradient(#f00, #000000)', 'linear-gradient(180.0deg, rgb(255, 0, 0) 0%, rgb(0, 0, 0) 100%)'],
  ['radial-gradient(circle, #f00, #000 40%)', 'radial-gradient(circle, rgb(255, 0, 0) 0%, rgb(0, 0, 0) 40%)'],
])('reads %s', (css, written) => {
  const gradient = cssGradientToGradient(css)
  expect(gradient && gradientToCss(gradient)).toBe(written)
})

it('writes colours for styles', () => {
  expect(stopColorToCss({ color: { type: 'gray', gray: 0.5 } })).toBe('rgb(128, 128, 128)')
  expect(cssGradientToGradient('#fff')).toBeNull()
})
