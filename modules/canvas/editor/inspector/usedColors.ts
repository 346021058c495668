import { replacedElements } from '~/modules/canvas/document/replacedElements'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

const isPlain = (paint: unknown): paint is string => typeof paint === 'string' && /^#[0-9a-f]{6}$/i.test(paint)

const colorsOf = ({ fill, stroke, tableConfig }: CanvasElement): unknown[] => [
  fill,
  stroke,
  ...(tableConfig?.cells.flat().map(({ textColor }) => textColor) ?? []),
]

function countedColors(pages: DesignPage[]): string[] {
  const uses = new Map<string, number>()
  const paints = pages.flatMap((page) => [page.background?.color, ...page.elements.flatMap(colorsOf)])
  for (const paint of paints.filter(isPlain)) {
    const color = paint.toLowerCase()
    uses.set(color, (uses.get(color) ?? 0) + 1)
  }
  return [...uses].toSorted(([, first], [, second]) => second - first).map(([color]) => color)
}

const isPaintedAlike = (page: DesignPage, old: DesignPage | undefined) =>
  page === old ||
  (page.background === old?.background &&
    replacedElements(old?.elements ?? [], page.elements)?.every(
      ([before, after]) =>
        before.fill === after.fill && before.stroke === after.stroke && before.tableConfig === after.tableConfig,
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
