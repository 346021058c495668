import type { BrandColor } from './brandKitEdits'
import { applyBrandChange, colorKey } from './brandUses'

type Color = Pick<BrandColor, 'hex'> & Partial<BrandColor>

/** What to do with the colours of before: those that have another value by now, as "#33483F". A gradient has none of its own. */
export function colorChanges(before: Color[], after: Color[]): Record<string, string> {
  const changed = before.flatMap((old, index) => {
    const next = old.id ? after.find(({ id }) => id === old.id) : after[index]
    if (!old.hex || !next?.hex || [old.type, next.type].includes('gradient')) return []
    return colorKey(old.hex) === colorKey(next.hex) ? [] : [[colorKey(old.hex), colorKey(next.hex)] as const]
  })
  return Object.fromEntries(changed)
}

/** The gradients of a kit follow its colours, but for the stops that were changed in the same moment. */
export function withGradients(before: BrandColor[], after: BrandColor[]): BrandColor[] {
  const changes = colorChanges(before, after)
  return after.map((color) => {
    if (color.type !== 'gradient' || !color.stops) return color
    const old = before.find(({ id }) => id === color.id)?.stops
    const stops = color.stops.map((stop, at) => {
      const next = old?.[at]?.color === stop.color ? changes[colorKey(stop.color)] : undefined
      return next ? { ...stop, color: next } : stop
    })
    return { ...color, stops, hex: stops[0]?.color ?? color.hex }
  })
}

/** Whatever else of the brand keeps colours: text styles, palettes and combinations. The same value where nothing changes. */
export const withColors = <Value>(stored: Value, colors: Record<string, string>): Value =>
  applyBrandChange(stored, { colors }, String)

/** Colours that got another value while their print colour stayed as somebody has typed it. */
export const printedAsBefore = (before: BrandColor[], after: BrandColor[]): BrandColor[] =>
  after.filter(({ id, hex, cmyk, type }) => {
    const old = before.find((one) => one.id === id)
    return type === 'solid' && old?.cmyk && cmyk && colorKey(old.hex) !== colorKey(hex) && isSame(old.cmyk, cmyk)
  })

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other)
