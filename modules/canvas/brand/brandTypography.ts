import { brandTypographyToElementUpdates } from '~/modules/canvas/text/textStyles'
import { weightOf } from '~/modules/canvas/text/fonts'
import { normalStyle, textPatch } from '~/modules/canvas/text/textPatch'
import { type BrandKit, type BrandTypographyStyle, brandTypographyStyles } from '~/shared/brand/brandKits'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

/** From this size or weight on a text is a heading. */
const [headingSize, headingWeight] = [24, 600]
const isHeading = (size: number, weight: number) => size >= headingSize || weight >= headingWeight

/** The text style of a brand that comes closest to a text. Where styles have no sizes, headings take those for headings. */
export function nearestTextStyle(
  size: number | undefined,
  weight: number | undefined,
  styles: BrandTypographyStyle[],
): BrandTypographyStyle | undefined {
  if (size === undefined && weight === undefined) return undefined
  const [wantedSize, wantedWeight] = [size ?? 0, weight ?? 0]
  const distance = ({ fontSize = 0, fontWeight }: BrandTypographyStyle) =>
    2 * Math.abs(fontSize - wantedSize) + 0.1 * Math.abs(Number(weightOf(fontWeight)) - wantedWeight)
  const sized = styles.filter(({ fontSize }) => fontSize !== undefined)
  if (sized.length > 0) return sized.reduce((best, style) => (distance(style) < distance(best) ? style : best))
  const keys = isHeading(wantedSize, wantedWeight) ? ['h1', 'h2'] : ['body', 'caption']
  return keys.flatMap((key) => styles.find((style) => style.key === key) ?? [])[0] ?? styles[0]
}

export type BrandTypefaces = { fonts: { family: string; role: string }[]; textStyles: BrandTypographyStyle[] }

/**
 * The typeface, weight and spacing of the brand for a text. In a finished page it keeps its size. Without text styles only a
 * foreign typeface gives way.
 */
export function applyBrandTypography(element: CanvasElement, { fonts, textStyles }: BrandTypefaces): ElementPatch {
  const { fontSize = 0, fontWeight, fontFamily = '' } = element
  const weight = fontWeight === undefined ? 0 : Number(weightOf(fontWeight)) || 0
  const style = nearestTextStyle(fontSize, weight, textStyles)
  if (style) {
    const { fontSize: _size, fill: _color, ...look } = brandTypographyToElementUpdates(style)
    return look
  }
  const [first] = fonts
  const isOfBrand = fonts.some(({ family }) => family.toLowerCase() === fontFamily.toLowerCase())
  if (!first || !fontFamily || isOfBrand) return {}
  const role = isHeading(fontSize, weight) ? 'heading' : 'body'
  return { fontFamily: (fonts.find((font) => font.role === role) ?? first).family }
}

const isSame = (field: string, one: unknown, other: unknown): boolean =>
  field === 'textTransform' || field === 'lineHeight'
    ? (one ?? 'none') === (other ?? 'none')
    : normalStyle(field as 'fill', one) === normalStyle(field as 'fill', other)

export type TextUpdate = { id: string; updates: ElementPatch }

/** What has to change in the texts that follow the text styles of a kit. What somebody has set otherwise since stays. */
export function collectBrandTypographyUpdates(pages: DesignPage[], kit: BrandKit): TextUpdate[] {
  const styles = new Map(
    brandTypographyStyles(kit).map((style) => [String(style.key), brandTypographyToElementUpdates(style)]),
  )
  if (styles.size === 0) return []
  return pages.flatMap(({ elements }) =>
    elements.flatMap((element): TextUpdate[] => {
      const { id, type, brandKitId, brandTypographyKey = '', brandTypographySnapshot: taken = {} } = element
      const wanted = type === 'text' && brandKitId === kit.id ? styles.get(brandTypographyKey) : undefined
      const before: Record<string, unknown> = { ...taken }
      const updates = Object.entries(wanted ?? {}).filter(([field, value]) => {
        const own = element[field as keyof ElementPatch]
        return !isSame(field, own, value) && (!(field in before) || isSame(field, own, before[field]))
      })
      return updates.length > 0
        ? [{ id, updates: { ...Object.fromEntries(updates), brandTypographySnapshot: wanted } }]
        : []
    }),
  )
}

/** A text after its look has changed, in its fields and in the markup of its words. */
export const withLook = (element: CanvasElement, look: ElementPatch): CanvasElement =>
  Object.keys(look).length > 0 ? { ...element, ...textPatch(element, look) } : element
