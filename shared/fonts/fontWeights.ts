import { type Text, text } from '~/packages/core/text'
import { fontVariants } from '~/packages/core/documents/webFonts'

type Capabilities = { hasBold: boolean; hasItalic: boolean; hasBoldItalic: boolean; availableWeights: number[] }
type Family = { family_name: string | null; font_variants: { weight: number | null; style: string | null }[] }

const known = new Map<string, Capabilities>()

/** Keeps which forms the uploaded typefaces of a workspace have. */
export function registerFontCapabilities(families: Family[]): void {
  for (const { family_name: name, font_variants: variants } of families) {
    const heavy = variants.filter(({ weight }) => (weight ?? 400) >= 600)
    if (!name) continue
    known.set(name.toLowerCase(), {
      hasBold: heavy.length > 0,
      hasItalic: variants.some(({ style }) => /italic|oblique/i.test(style ?? '')),
      hasBoldItalic: heavy.some(({ style }) => /italic/i.test(style ?? '')),
      availableWeights: [...new Set(variants.map(({ weight }) => weight ?? 400))].sort(
        (first, second) => first - second,
      ),
    })
  }
}

/** The weights that a family has; none where nothing is known of it. */
export function weightsOf(family: string): number[] {
  const own = known.get(family.toLowerCase())?.availableWeights
  if (own?.length) return own
  const upright = fontVariants(family)?.filter((variant) => !variant.includes('italic')) ?? []
  return upright.map(Number).filter((weight) => !Number.isNaN(weight))
}

/** The weight of a family that comes closest to the wanted one; of two as close the lighter. */
export function closestFontWeight(family: string, wanted: number | string | undefined): string {
  const read = typeof wanted === 'number' ? wanted : Number.parseInt(wanted === 'bold' ? '700' : (wanted ?? ''), 10)
  const weight = Number.isNaN(read) ? 400 : read
  const [first = 400, ...others] = weightsOf(family)
  return String(others.reduce((best, each) => (Math.abs(each - weight) < Math.abs(best - weight) ? each : best), first))
}

/** The weight of a text that gets another family: its own where nobody knows those of the family. */
export const weightIn = (family: string, now: string): string =>
  weightsOf(family).length > 0 ? closestFontWeight(family, now) : now

/** Whether bold words look different from others. */
export function hasBold(family = ''): boolean {
  const weights = weightsOf(family)
  return !weights.length || closestFontWeight(family, 700) !== closestFontWeight(family, 400)
}

export const hasItalic = (family = ''): boolean =>
  known.get(family.toLowerCase())?.hasItalic ??
  fontVariants(family)?.some((variant) => variant.includes('italic')) ??
  true

const fontWeights: { value: string; label: Text }[] = [
  { value: '100', label: text('editor:weight.thin', 'Thin') },
  { value: '200', label: text('editor:weight.extraLight', 'Extra light') },
  { value: '300', label: text('editor:weight.light', 'Light') },
  { value: '400', label: text('editor:weight.regular', 'Regular') },
  { value: '500', label: text('editor:weight.medium', 'Medium') },
  { value: '600', label: text('editor:weight.semibold', 'Semibold') },
  { value: '700', label: text('editor:weight.bold', 'Bold') },
  { value: '800', label: text('editor:weight.extraBold', 'Extra bold') },
  { value: '900', label: text('editor:weight.black', 'Black') },
]
const usual = [400, 500, 600, 700]

/** The weights to choose from in a family, with the one that a text has now. */
export function offeredWeights(family = '', now?: string): { value: string; label: Text }[] {
  const known = weightsOf(family)
  const offered = known.length ? known : usual
  return fontWeights.filter(({ value }) => value === now || offered.includes(Number(value)))
}
