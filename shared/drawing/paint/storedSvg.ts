import { cleanSvg } from '~/shared/markup/cleanMarkup'

export type StoredDrawing = { viewBox?: string; markup: string }

// The same drawing often stands on many pages, and every change of an element draws it again.
const known = new Map<string, StoredDrawing>()
const mostKept = 300

const placeAttributes =
  /^(xmlns|xml:|version|id$|width$|height$|x$|y$|viewBox$|preserveAspectRatio$|enable-background$)/

/** What stands inside the outer `svg`, with the colours and widths that this one hands down. */
function innerDrawing(markup: string): StoredDrawing {
  const whole = /^\s*<svg([^>]*)>([^]*)<\/svg>\s*$/i.exec(markup)
  if (!whole) return { markup }
  const attributes = Array.from((whole[1] ?? '').matchAll(/([\w:-]+)="([^"]*)"/g), ([, name = '', value = '']) => ({
    name,
    value,
  }))
  const valueOf = (wanted: string) => attributes.find(({ name }) => name === wanted)?.value
  const [width, height] = [Number.parseFloat(valueOf('width') ?? ''), Number.parseFloat(valueOf('height') ?? '')]
  const handed = attributes
    .filter(({ name }) => !placeAttributes.test(name))
    .map(({ name, value }) => ` ${name}="${value}"`)
  return {
    viewBox: valueOf('viewBox') ?? (width > 0 && height > 0 ? `0 0 ${width} ${height}` : undefined),
    markup: handed.length ? `<g${handed.join('')}>${whole[2]}</g>` : (whole[2] ?? ''),
  }
}

/** A stored drawing, cleaned of all that could act or reach out. */
export function storedDrawing(content: string | undefined): StoredDrawing {
  if (!content?.trim()) return { markup: '' }
  const kept = known.get(content)
  if (kept) return kept
  const drawing = innerDrawing(cleanSvg(content))
  if (known.size >= mostKept) known.clear()
  known.set(content, drawing)
  return drawing
}

/** Names within a drawing hold for the whole page, so two drawings that both call a gradient "a" would share it. */
export function withOwnIds(markup: string, owner: string): string {
  const ids = new Set(Array.from(markup.matchAll(/\sid="([^"]+)"/g), ([, id = '']) => id))
  if (!ids.size) return markup
  const prefix = `${owner.replace(/[^\w-]/g, '')}-`
  const own = (id: string) => (ids.has(id) ? `${prefix}${id}` : id)
  return markup
    .replace(/(\sid=")([^"]+)/g, (_, start: string, id: string) => start + own(id))
    .replace(/(href="#)([^"]+)/g, (_, start: string, id: string) => start + own(id))
    .replace(/(url\((?:&quot;|['"])?#)([^)'"&]+)/g, (_, start: string, id: string) => start + own(id))
}

const isPainted = (paint: string) => !/^(none|transparent|url\()/i.test(paint.trim())

const repaint = (markup: string, property: 'fill' | 'stroke', paint: string) =>
  markup
    .replace(new RegExp(`(\\s${property}=")([^"]*)`, 'g'), (found, start: string, old: string) =>
      isPainted(old) ? start + paint : found,
    )
    .replace(new RegExp(`([\\s";{]${property}:\\s*)([^;"}]+)`, 'g'), (found, start: string, old: string) =>
      isPainted(old) ? start + paint : found,
    )

export const isLineArt = (markup: string): boolean => /\sstroke=/.test(markup) && !/class="recharts/.test(markup)

/** Lines take the paint; areas that were filled take the ground. */
export function recolorLineArt(markup: string, paint: string | undefined, ground: string | undefined): string {
  const lines = paint ? repaint(markup, 'stroke', paint) : markup
  return ground ? repaint(lines, 'fill', ground) : lines
}

/** All that is filled takes the paint, also what had no colour of its own. */
export const recolorFill = (markup: string, paint: string): string =>
  `<g fill="${paint}">${repaint(markup, 'fill', paint)}</g>`

/** A drawing in the colour of its element, where that has one. */
export function markupInPaint(markup: string, paint: string | undefined, ground?: string): string {
  if (isLineArt(markup)) return recolorLineArt(markup, paint, ground)
  return paint ? recolorFill(markup, paint) : markup
}
