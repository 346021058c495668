import {
  canonicalFamilyKey,
  familyFromPostScriptName,
  nearestFamilies,
  withoutTag,
} from '~/packages/core/documents/fontNames'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { inferDescriptor } from '~/shared/fonts/FontRegistry'
import { findWorkspaceFont } from '~/shared/fonts/resolveFallbackFont'
import type { PdfFont } from './pdfTextState'

export type Typeface = { family: string; weight: number; isItalic: boolean }

/** Where a name says nothing to anybody, the file still tells what kind of letters it means. */
function standInFor(family: string, kind: string | undefined): string {
  const nearest = nearestFamilies(family)
  if (kind === 'monospace' && nearest !== kind) return 'Courier New'
  return kind === 'serif' && !nearest.endsWith(', serif') ? 'Times New Roman' : family
}

/** The typeface that a font of a file means, by the name under which people here know it. */
export function typefaceOf({ name = '', bold, black, italic, fallbackName }: PdfFont): Typeface {
  // Some programs number their fonts.
  const bare = withoutTag(name).replace(/-\d+$/, '')
  const key = canonicalFamilyKey(bare)
  const served = documentFonts.find((font) => canonicalFamilyKey(font) === key)
  const { weight, style } = inferDescriptor('', bare)
  return {
    family:
      served ??
      findWorkspaceFont(bare)?.font_family ??
      standInFor(familyFromPostScriptName(bare) || 'Golos Text', fallbackName),
    weight: weight === 400 && (bold || black) ? (black ? 900 : 700) : weight,
    isItalic: style !== 'normal' || !!italic,
  }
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
