import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { CanvasElement } from '~/modules/create/services/page/element'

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

/** Several fields ask with every drawing, and a design may have thousands of elements. */
const known = new WeakMap<DesignPage[], string[]>()

/** The plain colours of a design in lower case, the most used first. */
export function usedColors(pages: DesignPage[]): string[] {
  const colors = known.get(pages) ?? countedColors(pages)
  known.set(pages, colors)
  return colors
}

const mostSwatches = 14

/** Those at hand where a colour is picked. */
export const colorSwatches = (pages: DesignPage[]) =>
  usedColors(pages)
    .slice(0, mostSwatches)
    .map((value) => ({ value, label: value.toUpperCase() }))
