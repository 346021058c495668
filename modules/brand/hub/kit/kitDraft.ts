/*
 * Turns a stored kit into a draft and compares two drafts to find what to save and what designs
 * can follow. The functions are pure and work on a `before` and an `after`: kitEdits covers colors
 * and fonts, changedTextStyles the text styles, and kitChange the replacements for designs. Colors
 * and fonts are paired by id and text styles by key, so ids have to stay the same throughout an
 * edit.
 */
import {
  type BrandColor,
  type BrandFont,
  brandColorsOf,
  brandFontsOf,
  type BrandKitEditAction,
  cmykOfHex,
} from '~/packages/core/brand/brandKitEdits'
import { type BrandKit, type BrandTypographyStyle, brandTypographyStyles } from '~/shared/brand/brandKits'
import type { KitChange } from '~/shared/brand/brandKitsData'
import { colorChanges } from '~/packages/core/brand/colorChanges'
import type { BrandChangePropagation } from '~/modules/brand/hub/uses/colorChanges'
import { hslOfParts } from '~/packages/core/brand/brandTheme'

/** A kit while somebody edits it. */
export type KitDraft = {
  name: string
  colors: BrandColor[]
  fonts: BrandFont[]
  textStyles: BrandTypographyStyle[]
  assetIds: string[]
}

type Stored = Pick<BrandKit, 'name' | 'colors' | 'fonts'> & { texts?: BrandKit['texts'] }

export const draftOf = (kit: Stored, assetIds: string[]): KitDraft => ({
  name: kit.name,
  colors: brandColorsOf(kit.colors),
  fonts: brandFontsOf(kit.fonts),
  textStyles: brandTypographyStyles({ texts: kit.texts ?? null }),
  assetIds,
})

/**
 * Compares the written JSON: a property that is undefined equals one that is absent, but the same
 * properties in another order count as different.
 */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** The parts of a colour that differ, by the names that an edit has for them. */
function colorChange(before: Partial<BrandColor>, after: BrandColor): Partial<BrandKitEditAction> {
  // Undefined stands for unchanged and null for emptied. Usage that goes from "Doors" to "" gives
  // null, while untouched usage gives undefined.
  const changed = <Value>(part: keyof BrandColor, value: Value) =>
    isSame(before[part], after[part]) ? undefined : value
  return {
    colorName: changed('name', after.name),
    colorType: changed('type', after.type),
    hexValue: changed('hex', after.hex),
    usage: changed('usage', after.usage || null),
    gradientType: changed('gradientType', after.gradientType),
    gradientAngle: changed('angle', after.angle),
    gradientStops: changed('stops', after.stops),
    cmyk: changed('cmyk', after.cmyk ?? null),
  }
}

/** What was changed in a draft, and nothing else: whatever colleagues changed meanwhile stays. */
export function kitEdits(before: KitDraft, after: KitDraft): BrandKitEditAction[] {
  const isGone = (list: { id: string }[]) => (one: { id: string }) => !list.some(({ id }) => id === one.id)
  // A color with a known id becomes an update, even with a new name, and an unknown id an
  // addition. Moving a color within the list gives no edit.
  const colors = after.colors.flatMap((color): BrandKitEditAction[] => {
    const old = before.colors.find(({ id }) => id === color.id)
    if (!old) return [{ action: 'add_color', targetId: color.id, ...colorChange({}, color) }]
    return isSame(old, color) ? [] : [{ action: 'update_color', targetId: color.id, ...colorChange(old, color) }]
  })
  const fonts = after.fonts.flatMap((font): BrandKitEditAction[] => {
    const old = before.fonts.find(({ id }) => id === font.id)
    // Unlike a color, a changed font is sent with both its family and its label, even if only one
    // of them differs.
    const edit = { targetId: font.id, fontFamily: font.family, fontRole: font.label || null }
    if (!old) return [{ action: 'add_font', ...edit }]
    return isSame(old, font) ? [] : [{ action: 'update_font', ...edit }]
  })
  return [
    ...before.colors.filter(isGone(after.colors)).map(({ id }) => ({ action: 'remove_color' as const, targetId: id })),
    ...before.fonts.filter(isGone(after.fonts)).map(({ id }) => ({ action: 'remove_font' as const, targetId: id })),
    ...colors,
    ...fonts,
  ]
}

/** The text styles that differ, as a whole each. */
export function changedTextStyles(before: KitDraft, after: KitDraft): KitChange['text_styles'] {
  // The key is split off because it becomes the name of the entry and is not part of the style.
  const changed = after.textStyles.flatMap(({ key, ...style }) => {
    const { key: _, ...old } = before.textStyles.find((one) => one.key === key) ?? { key }
    // A style that is new has an empty `old` to compare with. The second test keeps it in the
    // result even if it has no properties of its own and would look the same.
    return isSame(old, style) && before.textStyles.some((one) => one.key === key) ? [] : [[key, style] as const]
  })
  const gone = before.textStyles.filter(({ key }) => !after.textStyles.some((one) => one.key === key))
  // Null marks a style that was removed: dropping h1 and changing body gives { body: {…}, h1: null
  // }. Undefined is returned when nothing differs.
  const all = [...changed, ...gone.map(({ key }) => [key, null] as const)]
  return all.length > 0 ? Object.fromEntries(all) : undefined
}

/** What designs can follow after a kit has changed, by the name of what changed, or of the kit where that is several things. */
export function kitChange(before: KitDraft, after: KitDraft): BrandChangePropagation {
  const colors = colorChanges(before.colors, after.colors)
  const fonts = Object.fromEntries(
    before.fonts.flatMap(({ id, family }) => {
      // A font that was removed has no successor here, so no replacement is offered for it.
      const next = after.fonts.find((font) => font.id === id)?.family
      // What wears a font that the kit still has for something else looks as it should.
      const isKept = after.fonts.some((font) => font.family === family)
      // With two entries of "Golos Text", changing one to "Spectral" gives nothing, as the other
      // still has the old family. Changing both gives { "Golos Text": "Spectral" }.
      return next && !isKept ? [[family, next]] : []
    }),
  )
  // Upper and lower case do not count, so #b9563a and #B9563A are the same color. Added colors
  // have no old value and are left out.
  const named = after.colors.filter(({ id, hex }) => {
    const old = before.colors.find((color) => color.id === id)
    return old && old.hex.toUpperCase() !== hex.toUpperCase()
  })
  const names = [...named.map(({ name }) => name), ...Object.keys(fonts)]
  // One changed color gives its new name, and one replaced font its old family. With none or
  // several, or an empty name, the kit's name is used.
  return { assetName: (names.length === 1 && names[0]) || after.name, colors, fonts }
}

/** A colour as designers, pages and printers write it. */
export function colorValues({ hex, cmyk }: Pick<BrandColor, 'hex' | 'cmyk'>): { label: string; value: string }[] {
  // Reads two hex digits at a time: '#33483f' gives 51, 72 and 63. Anything after the sixth digit
  // is ignored.
  const parts = [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))
  const [red = 0, green = 0, blue = 0] = parts.map((part) => part / 255)
  const { hue, saturation, lightness } = hslOfParts(red, green, blue)
  // Print values stored with the color go before those worked out from its hex.
  const { c, m, y, k } = cmyk ?? cmykOfHex(hex)
  return [
    { label: 'HEX', value: hex.toUpperCase() },
    { label: 'RGB', value: parts.join(', ') },
    { label: 'HSL', value: `${Math.round(hue)}, ${Math.round(saturation)}%, ${Math.round(lightness)}%` },
    { label: 'CMYK', value: [c, m, y, k].join(', ') },
  ]
}
