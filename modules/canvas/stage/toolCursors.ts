import { darkText, readableTextColor } from '~/shared/ui/readableTextColor'

const between = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** A drawing as a cursor: its hot spot in pixels, and what shows where browsers refuse it. */
function drawnCursor(size: number, x: number, y: number, drawing: string): string {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">${drawing}</svg>`
  return `url("data:image/svg+xml,${encodeURIComponent(svg)}") ${x} ${y}, crosshair`
}

/** Seen on light and dark ground, with nothing over the place that it means. */
export function crosshairCursor(): string {
  const arms = 'M12 3V9M12 15V21M3 12H9M15 12H21'
  return drawnCursor(
    24,
    12,
    12,
    `<path d="${arms}" stroke="#000" stroke-width="1.5"/><path d="${arms}" stroke="#fff" stroke-width=".5"/>`,
  )
}

/** A ring in a colour that hardly differs from paper would not be seen. */
const ringColor = (color: string) => (readableTextColor(color) === darkText ? '#555' : color)

/** As large as the line that it draws. */
export function brushCursor(size: number, color: string): string {
  const diameter = between(size, 4, 100)
  const middle = (diameter + 8) / 2
  const ring = `cx="${middle}" cy="${middle}" r="${diameter / 2}" fill="none"`
  return drawnCursor(
    diameter + 8,
    middle,
    middle,
    `<circle ${ring} stroke="${ringColor(color)}" stroke-width="1.5" opacity=".8"/><circle ${ring} stroke="#fff" stroke-width=".5" opacity=".5"/>` +
      `<circle cx="${middle}" cy="${middle}" r="1.5"/><circle cx="${middle}" cy="${middle}" r="1" fill="#fff"/>`,
  )
}

/** As large as what it wipes away. */
export function eraserCursor(size: number): string {
  const diameter = between(2 * size, 8, 80)
  const middle = (diameter + 8) / 2
  const place = `cx="${middle}" cy="${middle}"`
  return drawnCursor(
    diameter + 8,
    middle,
    middle,
    `<circle ${place} r="${diameter / 2}" fill="#fff" stroke="#666" stroke-width="1.5" opacity=".9"/><circle ${place} r="2" fill="#666"/>`,
  )
}

/** A speech bubble, whose corner marks the place. */
export function commentCursor(): string {
  const bubble = 'M3 0H19a3 3 0 0 1 3 3V15a3 3 0 0 1-3 3H10L5 23V18H3a3 3 0 0 1-3-3V3a3 3 0 0 1 3-3Z'
  const shadow =
    '<filter id="s" x="-20%" y="-20%" width="150%" height="150%"><feDropShadow dx="1" dy="2" stdDeviation="1" flood-opacity=".35"/></filter>'
  return drawnCursor(
    36,
    5,
    3,
    `${shadow}<path transform="translate(3 2)" filter="url(#s)" d="${bubble}" fill="#fff" stroke="#222" stroke-width="2" stroke-linejoin="round"/>`,
  )
}
