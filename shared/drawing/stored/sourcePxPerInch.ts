/**
 * Finds the pixel size of an SVG from its opening tag alone: width and height come first, and the
 * viewBox stands in when either is missing or not above zero.
 */
type Size = { width: number; height: number }

function lengthIn(tag: string, name: string): number | undefined {
  // Lengths such as 10mm or 100% do not match, so the viewBox decides.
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
