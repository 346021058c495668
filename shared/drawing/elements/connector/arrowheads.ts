/** The ends that a connector can have. */
export const arrowheads = [
  'none',
  'line-arrow',
  'triangle-arrow',
  'reversed-triangle',
  'circle-arrow',
  'diamond-arrow',
] as const

export type Arrowhead = (typeof arrowheads)[number]

/** A head in its own box, whose point `refX`, `refY` lies on the end of the line and whose right side lies ahead. */
export type ArrowheadMarker = {
  path: string
  width: number
  height: number
  refX: number
  refY: number
  /** An area in the colour of the line; else a line itself. */
  filled: boolean
  /** So far back from its end the line is hidden by the head, and need not be drawn. */
  covers: number
}

const size = { width: 10, height: 10, refY: 5 }

const markers: Record<Exclude<Arrowhead, 'none'>, ArrowheadMarker> = {
  'line-arrow': { ...size, path: 'M0 0L10 5L0 10', refX: 10, filled: false, covers: 1 },
  'triangle-arrow': { ...size, path: 'M0 0L10 5L0 10Z', refX: 10, filled: true, covers: 5 },
  'reversed-triangle': { ...size, path: 'M10 0L0 5L10 10Z', refX: 0, filled: true, covers: 0 },
  'circle-arrow': { ...size, path: 'M1 5A4 4 0 1 1 9 5A4 4 0 1 1 1 5Z', refX: 5, filled: true, covers: 2 },
  'diamond-arrow': { ...size, path: 'M5 0L10 5L5 10L0 5Z', refX: 5, filled: true, covers: 2 },
}

/** Nothing for an end without a head, or with one that nobody knows. */
export const arrowheadMarker = (kind: string | undefined): ArrowheadMarker | undefined =>
  kind && Object.hasOwn(markers, kind) ? markers[kind as keyof typeof markers] : undefined
