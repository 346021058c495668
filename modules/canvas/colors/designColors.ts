import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { colorsOfElement, plainColor, repainted } from './elementColors'

type Painted = { elements: CanvasElement[]; background?: PageBackground; headerColor?: string }

/** The colour or the gradient of a page that shows one. */
function colorsOfGround({ type, color, gradient }: PageBackground = {}): string[] {
  const colors: string[] = []
  const note = (paint: unknown) => {
    const found = plainColor(paint)
    if (found) colors.push(found)
    return undefined
  }
  if (type === 'gradient') repainted(gradient, note)
  else if (type !== 'image') note(color)
  return colors
}

function ranked(pages: Painted[]): string[] {
  const uses = new Map<string, number>()
  const add = (color: string) => uses.set(color, (uses.get(color) ?? 0) + 1)
  for (const { background, elements, headerColor } of pages) {
    colorsOfGround(background).forEach(add)
    for (const element of elements) for (const color of colorsOfElement(element)) add(color)
    const ofHeader = plainColor(headerColor)
    if (ofHeader) add(ofHeader)
  }
  return [...uses].toSorted(([, first], [, second]) => second - first).map(([color]) => color)
}

/** The colours of a page as "#B9563A", the most used first. */
export const extractDesignColors = (elements: CanvasElement[], background?: PageBackground): string[] =>
  ranked([{ elements, background }])

let last: { pages: DesignPage[]; colors: string[] } | undefined

/** The same for a whole design. They are counted again when a page has changed. */
export function colorsOfDesign(pages: DesignPage[]): string[] {
  if (last?.pages !== pages) last = { pages, colors: ranked(pages) }
  return last.colors
}
