export type RulerUnit = 'px' | 'mm' | 'cm' | 'in'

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
  cm: [
    [0.5, 0.1],
    [1, 0.5],
    [2, 1],
    [5, 1],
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

/** Without pixels, which are whatever the page says. */
const inches = { mm: 1 / 25.4, cm: 1 / 2.54, in: 1 }

export const pixelsPerUnit = (unit: RulerUnit, pxPerInch: number): number =>
  unit === 'px' ? 1 : pxPerInch * inches[unit]
