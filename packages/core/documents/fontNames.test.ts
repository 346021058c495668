import { expect, it } from 'vitest'
import { canonicalFamilyKey, familyFromPostScriptName, weightFromName } from './fontNames'

it.each([
  ['ABCDEF+ArialMT', 'Arial', 'arial'],
  ['ABCDEF+GolosText-SemiBold', 'Golos Text', 'golostext'],
  ['TimesNewRomanPSMT', 'Times New Roman', 'timesnewroman'],
  ['Sora-ExtraBoldItalic', 'Sora Extra Bold', 'sora'],
])('knows %s as %s', (name, family, key) => {
  expect([canonicalFamilyKey(name), canonicalFamilyKey(family)]).toEqual([key, key])
})

it.each([
  ['GolosText-SemiBold', 'Golos Text'],
  ['TimesNewRomanPS-BoldMT', 'Times New Roman'],
  ['Bold', 'Bold'],
])('calls %s %s', (name, shown) => {
  expect(familyFromPostScriptName(name)).toBe(shown)
})

it('reads weights by name and number', () => {
  expect([' SemiBold ', '350', 'Extra Bold', ''].map(weightFromName)).toEqual(['600', '350', '400', '400'])
})
