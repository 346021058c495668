type Size = { width: number; height: number }

/** The short and the long side of common papers and cards, in millimetres. */
const papers = [
  ...([
    [841, 1189],
    [594, 841],
    [420, 594],
    [297, 420],
    [210, 297],
    [148, 210],
    [105, 148],
    [74, 105],
  ] as const),
  ...([
    [55, 85],
    [50, 90],
    [50.8, 88.9],
    [99, 210],
    [215.9, 279.4],
  ] as const),
]
const resolutions = [72, 96, 150, 200, 300, 600]

/** Whether a page is measured in millimetres, and how many of its pixels make an inch. */
export function pageUnits({ width, height }: Size, { source_px_per_inch: told }: { source_px_per_inch?: number }) {
  const [short, long] = [Math.min(width, height), Math.max(width, height)]
  const isPaper = (pxPerInch: number) =>
    papers.some(([narrow, high]) =>
      [narrow * pxPerInch - short * 25.4, high * pxPerInch - long * 25.4].every((rest) => Math.abs(rest) <= 25.4),
    )
  const found = (told ? [told, ...resolutions] : resolutions).find(isPaper)
  return { isPaper: found !== undefined || told !== undefined, pxPerInch: found ?? told ?? 96 }
}

/** A side of a page in another unit. Pages have whole pixels, and their sizes were whole before. */
export function lengthIn(pixels: number, perUnit: number): number {
  const exact = pixels / perUnit
  const whole = Math.round(exact)
  return Math.abs(whole - exact) * perUnit <= 1 ? whole : Math.round(exact * 100) / 100
}

/** The size of a page in the unit in which it was made: that of paper in millimetres, as far as nobody says otherwise. */
export function sizeInUnit(page: Size, metadata: { source_px_per_inch?: number; source_unit?: string }) {
  const { isPaper, pxPerInch } = pageUnits(page, metadata)
  const unit = metadata.source_unit ?? (isPaper ? 'mm' : 'px')
  const perUnit = { mm: pxPerInch / 25.4, cm: pxPerInch / 2.54, in: pxPerInch, pt: pxPerInch / 72 }[unit] ?? 1
  return { unit, width: lengthIn(page.width, perUnit), height: lengthIn(page.height, perUnit) }
}
