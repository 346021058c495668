export const measurementUnits = ['px', 'mm', 'cm', 'in'] as const
export type MeasurementUnit = (typeof measurementUnits)[number]

/** Pixels of a page that make an inch. */
export const dpi = 96

const pixelsPer = { px: 1, mm: dpi / 25.4, cm: dpi / 2.54, in: dpi, pt: dpi / 72 }

/** What nobody knows counts as pixels. */
const factorOf = (unit: string | null | undefined): number =>
  (unit && new Map(Object.entries(pixelsPer)).get(unit)) || 1

export const toPx = (value: number, unit: string | null | undefined): number => value * factorOf(unit)
export const fromPx = (pixels: number, unit: string | null | undefined): number => pixels / factorOf(unit)

/** How many digits behind the comma people care for. */
export const digitsOf: Record<MeasurementUnit, number> = { px: 0, mm: 1, cm: 2, in: 2 }
