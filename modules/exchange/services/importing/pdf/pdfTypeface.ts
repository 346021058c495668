import {
  canonicalFamilyKey,
  familyFromPostScriptName,
  nearestFamilies,
  taggedFamily,
  withoutTag,
} from '~/packages/core/documents/fontNames'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { inferDescriptor } from '~/shared/fonts/FontRegistry'
import { findWorkspaceFont } from '~/shared/fonts/resolveFallbackFont'
import type { OwnTypefaces } from '~/modules/exchange/services/importing/ownTypefaces'
import type { PdfFont } from './pdfTextState'

export type Typeface = { family: string; weight: number; isItalic: boolean }

/** Where a name says nothing to anybody, the file still tells what kind of letters it means. */
function standInFor(family: string, kind: string | undefined): string {
  const nearest = nearestFamilies(family)
  if (kind === 'monospace' && nearest !== kind) return 'Courier New'
  return kind === 'serif' && !nearest.endsWith(', serif') ? 'Times New Roman' : family
}

/**
 * The family of a name that everybody here has, or that the workspace has uploaded. One can write on in it. Where a look is
 * wanted, uploads that are only bold or slanted don't count for letters that are neither: browsers can't take that away.
 */
export function familyHere(name: string, look?: Pick<Typeface, 'weight' | 'isItalic'>): string | undefined {
  const key = canonicalFamilyKey(name)
  const served = documentFonts.find((font) => canonicalFamilyKey(font) === key)
  if (served) return served
  const own = findWorkspaceFont(name, look && String(look.weight), look?.isItalic ? 'italic' : 'normal')
  const isTooBold = look && look.weight < 600 && Number(own?.font_weight) >= 600
  const isTooSlanted = look && !look.isItalic && own?.font_style === 'italic'
  return own && !isTooBold && !isTooSlanted ? own.font_family : undefined
}

/** What the name of a font says, with what else the file tells of it. */
function readName({ name = '', bold, black, italic }: PdfFont) {
  // Some programs number their fonts.
  const bare = withoutTag(name).replace(/-\d+$/, '')
  const { weight, style } = inferDescriptor('', bare)
  return {
    bare,
    weight: weight === 400 && (bold || black) ? (black ? 900 : 700) : weight,
    isItalic: style !== 'normal' || !!italic,
  }
}

/** The typeface that a font of a file means, by the name under which people here know it. */
export function typefaceOf(font: PdfFont): Typeface {
  const { bare, ...look } = readName(font)
  const nearest = () => standInFor(familyFromPostScriptName(bare) || 'Golos Text', font.fallbackName)
  return { family: familyHere(bare) ?? nearest(), ...look }
}

/** Pages of a file share its fonts. */
const known = new WeakMap<PdfFont, Promise<Typeface | undefined>>()

/** The font itself, where nobody here has its typeface and browsers can read it. */
export function ownTypefaceOf(font: PdfFont, typefaces: OwnTypefaces): Promise<Typeface | undefined> {
  const own = known.get(font) ?? takeTypeface(font, typefaces)
  known.set(font, own)
  return own
}

async function takeTypeface(font: PdfFont, typefaces: OwnTypefaces): Promise<Typeface | undefined> {
  const { bare, ...look } = readName(font)
  const { data, missingFile, isType3Font } = font
  if (!data || missingFile || isType3Font || familyHere(bare, look)) return undefined
  const bytes = new Uint8Array(data)
  const family = taggedFamily(familyFromPostScriptName(bare), bytes)
  return (await typefaces.take({ family, bytes, ...look })) ? { family, ...look } : undefined
}

let canvas: CanvasRenderingContext2D | null | undefined
const loaded = new Map<string, Promise<void>>()

const cssOf = ({ family, weight, isItalic }: Typeface, size: number) =>
  `${isItalic ? 'italic ' : ''}${weight} ${size}px ${JSON.stringify(family)}, "Golos Text", sans-serif`

/** In milliseconds. A typeface that is still on its way then is measured as the nearest one. */
const patience = 4000

/** Typefaces are measured once they are here; one that nobody has gives way to the nearest. */
export function loadTypeface(typeface: Typeface): Promise<void> {
  const css = cssOf(typeface, 16)
  const loading =
    loaded.get(css) ??
    ensureFontLoaded(typeface.family, [], [typeface.weight])
      .then(() => document.fonts.load(css))
      .then(
        () => undefined,
        () => undefined,
      )
  loaded.set(css, loading)
  return Promise.race([loading, new Promise<void>((resolve) => setTimeout(resolve, patience))])
}

export function widthIn(typeface: Typeface, size: number, text: string): number {
  canvas ??= document.createElement('canvas').getContext('2d')
  if (!canvas) return text.length * size * 0.5
  canvas.font = cssOf(typeface, size)
  return canvas.measureText(text).width
}

/** From the top of its letters to their feet, and from there down. */
export function heightsIn(typeface: Typeface, size: number): { above: number; below: number } {
  widthIn(typeface, size, 'x')
  const measured = canvas?.measureText('x')
  return {
    above: Math.round(measured?.fontBoundingBoxAscent ?? size * 0.95),
    below: Math.round(measured?.fontBoundingBoxDescent ?? size * 0.25),
  }
}
