import { replacedElements } from '~/modules/canvas/document/replacedElements'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { readAlphaColor } from './alphaColor'

/** However much of it shines through, it is one colour; nothing for gradients and what is not seen. */
function plainColor(paint: unknown): string | undefined {
  if (typeof paint !== 'string' || !/^(#|rgb)/i.test(paint)) return undefined
  const { color, opacity } = readAlphaColor(paint)
  return opacity > 0 ? color : undefined
}

/** The colours that words of a text have for themselves. */
function colorsOfWords({ type, fill, content }: CanvasElement): string[] {
  if (type !== 'text' || !Array.isArray(content)) return []
  const own = new Set(content.flatMap((run) => plainColor(run.fill) ?? []))
  own.delete(plainColor(fill) ?? '')
  return [...own]
}

const colorsOf = (element: CanvasElement): unknown[] => {
  const { fill, stroke, tableConfig } = element
  return [
    fill,
    stroke,
    ...colorsOfWords(element),
    ...(tableConfig?.cells.flat().map(({ textColor }) => textColor) ?? []),
  ]
}

function countedColors(pages: DesignPage[]): string[] {
  const uses = new Map<string, number>()
  const paints = pages.flatMap((page) => [page.background?.color, ...page.elements.flatMap(colorsOf)])
  for (const color of paints.map(plainColor)) if (color) uses.set(color, (uses.get(color) ?? 0) + 1)
  return [...uses].toSorted(([, first], [, second]) => second - first).map(([color]) => color)
}

const isPaintedAlike = (page: DesignPage, old: DesignPage | undefined) =>
  page === old ||
  (page.background === old?.background &&
    replacedElements(old?.elements ?? [], page.elements)?.every(
      ([before, after]) =>
        before.fill === after.fill &&
        before.stroke === after.stroke &&
        before.tableConfig === after.tableConfig &&
        (before.content === after.content || String(colorsOfWords(before)) === String(colorsOfWords(after))),
    ))

let last: { pages: DesignPage[]; colors: string[] } | undefined

/** The plain colours of a design in lower case, the most used first. They are counted again when one has changed. */
export function usedColors(pages: DesignPage[]): string[] {
  const isSame = last?.pages.length === pages.length && pages.every((page, at) => isPaintedAlike(page, last?.pages[at]))
  last = { pages, colors: isSame && last ? last.colors : countedColors(pages) }
  return last.colors
}

const mostSwatches = 14

/** Those at hand where a colour is picked. */
export const colorSwatches = (pages: DesignPage[]) =>
  usedColors(pages)
    .slice(0, mostSwatches)
    .map((value) => ({ value, label: value.toUpperCase() }))
