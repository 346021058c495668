/*
 * Checks that familyHere takes an uploaded family only where its weight suits the letters asked
 * for.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { setWorkspaceFonts } from '~/shared/fonts/resolveFallbackFont'
import { familyHere } from './pdfTypeface'

beforeEach(() => {
  const upload = (family_name: string, weight: number, style: string) => ({
    family_name,
    variants: [{ weight, style, url: '/font.woff2' }],
  })
  setWorkspaceFonts([upload('Altura Heading', 700, 'normal'), upload('Altura Text', 400, 'normal')])
})
afterEach(() => setWorkspaceFonts([]))

// At 400 the heading font is refused, as 400 is below 600 and its 700 is not; the text font passes
// at 700, since only the opposite case is barred.
it.each([
  ['Altura Heading', 400, undefined],
  ['Altura Heading', 700, 'Altura Heading'],
  ['Altura Text', 400, 'Altura Text'],
  ['Altura Text', 700, 'Altura Text'],
  ['Golos Text', 400, 'Golos Text'],
])('lets uploads stand in for the typeface of a file where they can look like it: %s %i', (name, weight, family) => {
  expect(familyHere(name, { weight, isItalic: false })).toBe(family)
})
