import type { OwnTypefaces } from '~/modules/exchange/services/importing/ownTypefaces'
import { familyHere } from '~/modules/exchange/services/importing/pdf/pdfTypeface'
import { taggedFamily } from '~/packages/core/documents/fontNames'
import { attributeOf, childAt, childrenOf, type OfficePackage } from './officePackage'

/** Marks in the head of a wrapped font: it is packed; each byte of it is changed. */
const [packed, changed] = [0x4, 0x1000_0000]
const changedBy = 0x50

/** Presentations wrap a font in a head of its own, which browsers refuse. Nothing for one that is packed. */
export function unwrappedFont(bytes: Uint8Array): Uint8Array<ArrayBuffer> | undefined {
  if (bytes.length < 36) return undefined
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  // Some programs write the font as it is.
  if (view.getUint16(34, true) !== 0x504c) return new Uint8Array(bytes)
  const [size, marks] = [view.getUint32(4, true), view.getUint32(12, true)]
  if (marks & packed || size === 0 || size > bytes.length) return undefined
  const font = new Uint8Array(bytes.subarray(bytes.length - size))
  return marks & changed ? font.map((byte) => byte ^ changedBy) : font
}

const forms = [
  { name: 'regular', weight: 400, isItalic: false },
  { name: 'bold', weight: 700, isItalic: false },
  { name: 'italic', weight: 400, isItalic: true },
  { name: 'boldItalic', weight: 700, isItalic: true },
]

/** The typefaces within a presentation that nobody here has: how texts name them, and how the design does. */
export async function slideFonts(
  source: OfficePackage,
  start: string,
  typefaces: OwnTypefaces,
): Promise<Map<string, string>> {
  const targets = source.targets(start)
  const found = new Map<string, string>()
  for (const entry of childrenOf(childAt(source.xml(start), 'embeddedFontLst'), 'embeddedFont')) {
    const name = childAt(entry, 'font')?.getAttribute('typeface')
    if (!name || familyHere(name, { weight: 400, isItalic: false })) continue
    const files = forms.flatMap(({ name: form, ...look }) => {
      const file = source.file(targets.get(attributeOf(childAt(entry, form), 'id') ?? '') ?? '')
      const bytes = file && unwrappedFont(file)
      return bytes ? [{ bytes, ...look }] : []
    })
    const [first] = files
    if (!first) continue
    // Its forms are one family, so that bold letters find the bold one.
    const family = taggedFamily(name, first.bytes)
    const taken = await Promise.all(files.map((file) => typefaces.take({ family, ...file })))
    if (taken.includes(true)) found.set(name.toLowerCase(), family)
  }
  return found
}
