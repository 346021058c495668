import { recoloredWords, textPatch } from '~/modules/canvas/text/textPatch'
import { colorOfGround, type Grounds, groundsOf } from '~/modules/canvas/text/groundOfText'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** A colour at hand, with what it is for: "text", "background", "primary", "secondary" or "accent". */
export type OfferedColor = { value: string; role?: string }

/** What is good to read; below the next ones a text or a shape gets another colour. */
const [readable, leastForText, leastForShapes] = [4.5, 3, 1.25]
/** So much of a page is covered by a ground only. */
const groundShare = 0.6
const ink = '#121a2b'

const solid = (color: string) => parseCssColor(color)?.slice(0, 7)

const known = new Map<string, number>()
/** Thousands of elements have few colours. */
function contrast(one: string, other: string): number {
  const key = one + other
  const before = known.get(key)
  if (before !== undefined) return before
  if (known.size > 5000) known.clear()
  const ratio = contrastOf(one, other)
  known.set(key, ratio)
  return ratio
}

/** The first that stands out enough from a ground, else the one that does so most. */
function firstSeen(ground: string, colors: OfferedColor[], roles: string[], neutral: string[], enough: number): string {
  const ofRoles = roles.flatMap((role) => colors.find((color) => color.role === role) ?? [])
  const offered = [...ofRoles, ...colors].flatMap(({ value }) => solid(value) ?? []).concat(neutral)
  const seen = (color: string) => contrast(color, ground)
  return (
    offered.find((color) => seen(color) >= enough) ??
    offered.reduce((best, color) => (seen(color) > seen(best) ? color : best))
  )
}

export const pickTextColor = (ground: string, colors: OfferedColor[]): string =>
  firstSeen(ground, colors, ['text', 'background', 'primary', 'secondary', 'accent'], ['#ffffff', '#111111'], readable)

export const pickShapeColor = (ground: string, colors: OfferedColor[]): string =>
  firstSeen(ground, colors, ['accent', 'secondary', 'primary', 'text', 'background'], ['#111111', '#ffffff'], 2)

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path'])
const lying = new WeakMap<DesignPage, Grounds>()

/** Whoever tries one palette after the other asks for the same page each time. */
function groundsIn(page: DesignPage): Grounds {
  const before = lying.get(page)
  if (before) return before
  const byId = new Map(page.elements.map((element) => [element.id, element]))
  const grounds = groundsOf(page, (id) => byId.get(id))
  lying.set(page, grounds)
  return grounds
}

/**
 * Gives shapes that have disappeared into what lies behind them a colour that stands out. What was hardly to be seen before, as
 * the shading of a drawing, is meant to be so.
 */
export function fixShapeContrast(
  page: DesignPage,
  colors: OfferedColor[],
  before = page,
  { boxes, behind } = groundsIn(page),
): DesignPage {
  const fixed = new Map<number, string>()
  const colorAt = (level: number | undefined, at: DesignPage) =>
    colorOfGround(level === undefined ? undefined : at.elements[level], at)
  const elements = page.elements.map((element, level): CanvasElement => {
    const color = shapes.has(element.type) && !element.locked ? colorOfGround(element, page) : undefined
    if (!color) return element
    const { width, height } = boxes[level]!
    const ground = behind(level, width * height)
    if (ground === undefined && width * height > groundShare * page.width * page.height) return element
    const below = (ground !== undefined && fixed.get(ground)) || colorAt(ground, page)
    if (!below || contrast(color, below) >= leastForShapes) return element
    const [was, wasBelow] = [colorAt(level, before), colorAt(ground, before)]
    if (before !== page && was && wasBelow && contrast(was, wasBelow) < leastForShapes) return element
    const next = pickShapeColor(below, colors)
    if (contrast(next, below) <= contrast(color, below)) return element
    fixed.set(level, next)
    return { ...element, fill: next }
  })
  return fixed.size > 0 ? { ...page, elements } : page
}

/** Gives texts that can hardly be read on their ground a colour in which they can. Over pictures and gradients they stay. */
export function fixTextContrast(
  page: DesignPage,
  colors: OfferedColor[],
  { behind }: Grounds = groundsIn(page),
): DesignPage {
  let isFixed = false
  const elements = page.elements.map((element, level): CanvasElement => {
    const { type, fill = ink, locked, textBackgroundColor: own } = element
    if (type !== 'text' || typeof fill !== 'string' || locked) return element
    const marked = own && own !== 'transparent' ? solid(own) : undefined
    const ground = marked ?? colorOfGround(page.elements[behind(level) ?? -1], page)
    if (!ground) return element
    const replace = (color: unknown) => {
      const shown = typeof color === 'string' ? solid(color) : undefined
      return shown && contrast(shown, ground) < leastForText ? pickTextColor(ground, colors) : undefined
    }
    const whole = replace(fill)
    const next = whole ? { ...element, ...textPatch(element, { fill: whole }) } : element
    const words = recoloredWords(next, replace)
    if (!whole && Object.keys(words).length === 0) return element
    isFixed = true
    return { ...next, ...words }
  })
  return isFixed ? { ...page, elements } : page
}

/** A page in new colours on which all can be seen that could be seen before. */
export function keepReadable(page: DesignPage, colors: OfferedColor[], before: DesignPage): DesignPage {
  // Other colours move nothing.
  const grounds = groundsIn(before)
  return fixTextContrast(fixShapeContrast(page, colors, before, grounds), colors, grounds)
}
