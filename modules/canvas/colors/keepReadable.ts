import { recoloredWords, textPatch } from '~/modules/canvas/text/textPatch'
import { colorOfGround, groundFinder } from '~/modules/canvas/text/groundOfText'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { contrastOf } from '~/shared/brand/brandTheme'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { pageBox } from '~/shared/drawing/page/elementGeometry'

/** A colour at hand, with what it is for: "text", "background", "primary", "secondary" or "accent". */
export type OfferedColor = { value: string; role?: string }

/** What is good to read; below the next ones a text or a shape gets another colour. */
const [readable, leastForText, leastForShapes] = [4.5, 3, 1.25]
/** So much of a page is covered by a ground only. */
const groundShare = 0.6
const ink = '#121a2b'

const solid = (color: string) => parseCssColor(color)?.slice(0, 7)

/** The first that stands out enough from a ground, else the one that does so most. */
function firstSeen(ground: string, colors: OfferedColor[], roles: string[], neutral: string[], enough: number): string {
  const ofRoles = roles.flatMap((role) => colors.find((color) => color.role === role) ?? [])
  const offered = [...ofRoles, ...colors].flatMap(({ value }) => solid(value) ?? []).concat(neutral)
  const contrast = (color: string) => contrastOf(color, ground)
  return (
    offered.find((color) => contrast(color) >= enough) ??
    offered.reduce((best, color) => (contrast(color) > contrast(best) ? color : best))
  )
}

export const pickTextColor = (ground: string, colors: OfferedColor[]): string =>
  firstSeen(ground, colors, ['text', 'background', 'primary', 'secondary', 'accent'], ['#ffffff', '#111111'], readable)

export const pickShapeColor = (ground: string, colors: OfferedColor[]): string =>
  firstSeen(ground, colors, ['accent', 'secondary', 'primary', 'text', 'background'], ['#111111', '#ffffff'], 2)

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path'])
const finderIn = ({ elements }: DesignPage) => {
  const byId = new Map(elements.map((element) => [element.id, element]))
  return (id: string) => byId.get(id)
}

/**
 * Gives shapes that have disappeared into what lies behind them a colour that stands out. What was hardly to be seen before, as
 * the shading of a drawing, is meant to be so.
 */
export function fixShapeContrast(page: DesignPage, colors: OfferedColor[], before = page): DesignPage {
  const [find, formerly] = [finderIn(page), finderIn(before)]
  const groundOf = groundFinder(page, find)
  const fixed = new Map<string, string>()
  const elements = page.elements.map((element): CanvasElement => {
    const color = shapes.has(element.type) && !element.locked ? colorOfGround(element, page) : undefined
    if (!color) return element
    const { width, height } = pageBox(element, find)
    const ground = groundOf(element, width * height)
    if (!ground && width * height > groundShare * page.width * page.height) return element
    const behind = (ground && fixed.get(ground.id)) ?? colorOfGround(ground, page)
    if (!behind || contrastOf(color, behind) >= leastForShapes) return element
    const [old, oldGround] = [formerly(element.id), ground && formerly(ground.id)]
    const [was, wasBehind] = [old && colorOfGround(old, before), colorOfGround(oldGround, before)]
    if (before !== page && was && wasBehind && contrastOf(was, wasBehind) < leastForShapes) return element
    const next = pickShapeColor(behind, colors)
    if (contrastOf(next, behind) <= contrastOf(color, behind)) return element
    fixed.set(element.id, next)
    return { ...element, fill: next }
  })
  return fixed.size > 0 ? { ...page, elements } : page
}

/** Gives texts that can hardly be read on their ground a colour in which they can. Over pictures and gradients they stay. */
export function fixTextContrast(page: DesignPage, colors: OfferedColor[]): DesignPage {
  const groundOf = groundFinder(page, finderIn(page))
  let isFixed = false
  const elements = page.elements.map((element): CanvasElement => {
    const { type, fill = ink, locked, textBackgroundColor: own } = element
    if (type !== 'text' || typeof fill !== 'string' || locked) return element
    const marked = own && own !== 'transparent' ? solid(own) : undefined
    const ground = marked ?? colorOfGround(groundOf(element), page)
    if (!ground) return element
    const replace = (color: unknown) => {
      const shown = typeof color === 'string' ? solid(color) : undefined
      return shown && contrastOf(shown, ground) < leastForText ? pickTextColor(ground, colors) : undefined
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
export const keepReadable = (page: DesignPage, colors: OfferedColor[], before: DesignPage): DesignPage =>
  fixTextContrast(fixShapeContrast(page, colors, before), colors)
