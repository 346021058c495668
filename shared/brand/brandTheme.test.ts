import { expect, it } from 'vitest'
import { brandRegistryRules } from './brandRules'
import { brandThemeVariables, ensureContrast, hexToHslTriplet, hslToHex } from '~/packages/core/brand/brandTheme'

it.each([
  ['#2843dc', '231 72% 51%'],
  ['#ffffff', '0 0% 100%'],
  ['#808080', '0 0% 50%'],
])('writes %s as %s, and reads it back', (color, triplet) => {
  expect(hexToHslTriplet(color)).toBe(triplet)
  const [hue = 0, saturation = 0, lightness = 0] = triplet.split(' ').map(Number.parseFloat)
  expect(hexToHslTriplet(hslToHex(hue - 360, saturation, lightness))).toBe(triplet)
})

it.each([
  ['readable already', '#2843dc', '#ffffff', '#2843dc'],
  ['too dark for a dark ground', '#33483f', '#14171f', /^#[6-9]/],
  ['too light for paper', '#ffd400', '#ffffff', /^#[5-8]/],
  ['no colour', 'pine', '#ffffff', 'pine'],
])('corrects a colour that is %s', (_, color, ground, corrected) => {
  expect(ensureContrast(color, ground)).toMatch(corrected)
})

it('leaves out what a theme does not say, and corrects only where that is wanted', () => {
  const colors = { primary: '#33483F', primaryDark: 'none', accent: 'url(x)' }
  expect(brandThemeVariables({ colors }, true)).toMatchObject({
    '--brand-primary': '#33483f',
    '--primary': '154 17% 24%',
  })
  expect(brandThemeVariables({ colors })).not.toHaveProperty('--accent')
  const corrected = brandThemeVariables({ colors, auto_accessibility: true }, true)
  expect(corrected['--brand-primary']).not.toBe('#33483f')
  expect(brandThemeVariables({})).toEqual({})
})

it('paints registered brands with a text that can be read, and lets no row write rules of its own', () => {
  const brand = { css_class: 'brand-kiln', accent_color: '#FFD400', is_system: false }
  expect(brandRegistryRules([brand])).toBe(
    '.brand-kiln { --primary: 50 100% 50%; --ring: 50 100% 50%; --primary-foreground: 221 41% 12%; }',
  )
  const refused = [
    { ...brand, css_class: 'brand-Kiln' },
    { ...brand, css_class: 'brand-a{}html' },
    { ...brand, accent_color: '#fff' },
    { ...brand, accent_color: 'red;}' },
    { ...brand, is_system: true },
  ]
  expect(brandRegistryRules(refused)).toBe('')
})
