/*
 * Checks how typefaces are found by name, read from style names, stored, and written as rules into
 * a document. Most cases build a registry of their own. The one on quotes uses the shared registry
 * and the page itself, so what it adds stays there for later cases.
 */
import { expect, it, vi } from 'vitest'
import { ensureFontLoaded, injectScopedFontFace } from './fontLoading'
import { familiesIn } from './fontsBeside'
import { FontRegistry, getFontRegistry, getSubfamilyFromDescriptor, inferDescriptor } from './FontRegistry'
import { injectRegistryFont } from './injectRegistryFont'

/**
 * The content is of no matter, but the length is: the injection further down reports these 20
 * bytes.
 */
const fontData = new Uint8Array(20).fill(7)
const sora = { familyName: 'Sora', postscriptName: 'Sora-Regular', fontData }

it.each([
  ['Sora', true],
  ['ABCDEF+Sora', true],
  ['sora-bold', true],
  ['ABCDEF+Sora-Bold', false],
  ['Serif', false],
  ['', false],
])('finds the font of the name "%s": %s', (name, isFound) => {
  const registry = new FontRegistry()
  registry.registerEmbeddedFont(sora)
  expect(registry.findFont(name) !== undefined).toBe(isFound)
})

// The last column is what the descriptor is written back as, so "Semibold" comes out as
// "SemiBold".
it.each([
  ['ExtraBold Italic', 800, 'italic', 'ExtraBold Italic'],
  ['Semibold', 600, 'normal', 'SemiBold'],
  ['Light Oblique', 300, 'oblique', 'Light Oblique'],
  ['Regular', 400, 'normal', 'Regular'],
])('reads "%s"', (subfamily, weight, style, written) => {
  const descriptor = inferDescriptor('Sora', subfamily)
  expect(descriptor).toEqual({ family: 'Sora', weight, style })
  expect(getSubfamilyFromDescriptor(descriptor)).toBe(written)
})

it('keeps web fonts when an imported document is left, also one that could not be fetched', async () => {
  // The failed fetch must not reject the registration: the font is still returned, with the error
  // kept on it.
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'))
  const registry = new FontRegistry()
  const { id } = registry.registerEmbeddedFont(sora)
  const web = await registry.registerWebFont({ familyName: 'Anton', url: '/anton.woff2' })
  expect([web.isLoaded, web.loadError]).toEqual([false, 'offline'])
  expect(registry.releaseImportedFonts()).toEqual([id])
  expect([registry.findFont('Sora'), registry.findFont('Anton')]).toEqual([undefined, web])
})

it('comes back from storage as it was', () => {
  const registry = new FontRegistry()
  // A `Map` turns into an empty object in plain JSON, so this one shows whether it gets through
  // storage.
  const { id } = registry.registerEmbeddedFont({ ...sora, toUnicodeMap: new Map([[3, 'é']]) })
  expect(FontRegistry.deserialize(registry.serialize()).getFont(id)).toEqual(registry.getFont(id))
})

it('writes no rule of its own for a family whose name holds quotes', () => {
  injectScopedFontFace({ family: `Evil'} body{display:none} x{a:'`, url: `/x.woff2') ; }` })
  const sheet = document.querySelector('style[data-fls-font]')?.textContent ?? ''
  // Two quotes each around the family, the address and the format make six. Those in the name and
  // the address are written as `\27 `, so none of them can end a string early.
  expect(sheet.match(/'/g)).toHaveLength(6)
  const { id } = getFontRegistry().registerEmbeddedFont(sora)
  expect([injectRegistryFont(id), injectRegistryFont(id)]).toMatchObject([
    { injected: true, bytes: 20 },
    { reason: 'already-injected' },
  ])
})

it('makes every weight of a family known, not only the first file', async () => {
  // For a document other than the page, `ensureFontLoaded` only writes rules and waits for no
  // file.
  const target = document.implementation.createHTMLDocument()
  const files = ['400', '700'].map((weight) => ({ name: 'Kiln Sans', url: `/kiln-${weight}.woff2`, weight }))
  // Only 400 is asked for, and the name is in lower case, yet both files of the family must get a
  // rule.
  await ensureFontLoaded('kiln sans', files, [400], target)
  const rules = Array.from(target.querySelectorAll('style'), (sheet) => sheet.textContent)
  expect(rules).toEqual([expect.stringContaining('font-weight:400'), expect.stringContaining('font-weight:700')])
})

it('finds the typefaces that a mail names, also those of several words', () => {
  const mail =
    '<div style="font-family: &quot;Golos Text&quot;, Arial, sans-serif; color: red"><b style="font-family: Manrope">Hi</b></div>'
  // Names come in the order of the text, generic ones included, and without the quotes that the
  // attribute holds as entities.
  expect([...familiesIn(mail)]).toEqual(['Golos Text', 'Arial', 'sans-serif', 'Manrope'])
})
