import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { DesignMetadata } from '~/modules/create/services/store/design'

export type RulerUnit = 'px' | 'mm' | 'in'

type Steps = { major: number; minor: number; label: number }

const stepsByUnit: Record<
  RulerUnit,
  [nearest: [number, number], near: [number, number], far: [number, number], farthest: [number, number]]
> = {
  mm: [
    [5, 1],
    [10, 5],
    [20, 10],
    [50, 10],
  ],
  in: [
    [0.25, 0.125],
    [0.5, 0.25],
    [1, 0.5],
    [2, 1],
  ],
  px: [
    [50, 10],
    [100, 50],
    [200, 100],
    [500, 100],
  ],
}

/** How far apart the lines of a ruler are, in its unit. */
export function rulerTickSteps(unit: RulerUnit, zoomPercent: number): Steps {
  const zoom = zoomPercent / 100
  const [major, minor] = stepsByUnit[unit][zoom >= 2 ? 0 : zoom >= 1 ? 1 : zoom >= 0.5 ? 2 : 3]
  return { major, minor, label: major }
}

export const pixelsPerUnit = (unit: RulerUnit, pxPerInch: number): number =>
  unit === 'px' ? 1 : unit === 'in' ? pxPerInch : pxPerInch / 25.4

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
export function pageUnits(
  { width, height }: Pick<DesignPage, 'width' | 'height'>,
  { source_px_per_inch: told }: DesignMetadata,
) {
  const [short, long] = [Math.min(width, height), Math.max(width, height)]
  const isPaper = (pxPerInch: number) =>
    papers.some(([narrow, high]) =>
      [narrow * pxPerInch - short * 25.4, high * pxPerInch - long * 25.4].every((rest) => Math.abs(rest) <= 25.4),
    )
  const found = (told ? [told, ...resolutions] : resolutions).find(isPaper)
  return { isPaper: found !== undefined || told !== undefined, pxPerInch: found ?? told ?? 96 }
}
