import { contentOf, metadataOf, type Design } from './design'

type Size = { width: number; height: number }

function lengthIn(tag: string, name: string): number | undefined {
  const value = new RegExp(`\\s${name}\\s*=\\s*["']\\s*([\\d.]+)\\s*(?:px)?\\s*["']`, 'i').exec(tag)?.[1]
  return Number(value) > 0 ? Number(value) : undefined
}

/** The size that a drawing gives itself in pixels; null when it has none. */
export function readSvgIntrinsicSize(svg: unknown): Size | null {
  const tag = typeof svg === 'string' ? /<svg\b[^>]*>/i.exec(svg)?.[0] : undefined
  if (!tag) return null
  const [width, height] = [lengthIn(tag, 'width'), lengthIn(tag, 'height')]
  if (width && height) return { width, height }
  const box = /\sviewBox\s*=\s*["']([^"']*)["']/i.exec(tag)?.[1] ?? ''
  const [, , boxWidth = 0, boxHeight = 0] = box
    .trim()
    .split(/[\s,]+/)
    .map(Number)
  return boxWidth > 0 && boxHeight > 0 ? { width: boxWidth, height: boxHeight } : null
}

type Source = {
  canvas_width?: number | null
  canvas_height?: number | null
  legacy_svg_intrinsic?: Size | null
  metadata?: { source_px_per_inch?: number }
}

/** Sheets and cards in points: A2 to A6, letter, legal, tabloid, and business cards. */
const sizesInPoints: [number, number][] = [
  [1191, 1684],
  [842, 1191],
  [595, 842],
  [420, 595],
  [298, 420],
  [612, 792],
  [612, 1008],
  [792, 1224],
  [252, 144],
  [241, 156],
]
const tolerance = 1

const isSize = (width: number, height: number, [otherWidth, otherHeight]: [number, number], slack = tolerance) =>
  Math.abs(width - otherWidth) <= slack && Math.abs(height - otherHeight) <= slack

/** Whether the numbers of a design were made at 72 or at 96 units an inch. */
export function detectSourcePxPerInch(source: Source | null | undefined): 72 | 96 {
  const told = source?.metadata?.source_px_per_inch
  if (told === 72 || told === 96) return told
  const { canvas_width: width, canvas_height: height, legacy_svg_intrinsic: drawn } = source ?? {}
  if (!width || !height) return 96
  if (drawn) {
    if (isSize(width, height, [drawn.width, drawn.height])) return 72
    if (isSize(width, height, [(drawn.width * 96) / 72, (drawn.height * 96) / 72], 2 * tolerance)) return 96
  }
  const isInPoints = sizesInPoints.some((size) => isSize(width, height, size) || isSize(height, width, size))
  return isInPoints ? 72 : 96
}

export function detectDesignPxPerInch(design: Design | null | undefined): 72 | 96 {
  if (!design) return 96
  const content = contentOf(design)
  const [first] = content.legacy_svg_pages ?? []
  return detectSourcePxPerInch({
    canvas_width: design.canvas_width ?? design.width,
    canvas_height: design.canvas_height ?? design.height,
    legacy_svg_intrinsic: first && readSvgIntrinsicSize(first.svg_content ?? first.svg),
    metadata: metadataOf(content),
  })
}
