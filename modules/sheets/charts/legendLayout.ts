/**
 * Lists the places of a legend and turns one into a direction and an alignment. What is not left,
 * right or top is laid out at the bottom, even 'none', so callers must skip the legend themselves.
 */
export const legendPlaces = ['none', 'top', 'bottom', 'left', 'right'] as const
export type LegendPlace = (typeof legendPlaces)[number]

type Layout = {
  layout: 'horizontal' | 'vertical'
  verticalAlign: 'top' | 'middle' | 'bottom'
  align: 'left' | 'center' | 'right'
}

/** Beside a chart its legend runs down, else along. */
export function legendLayout(position: string | undefined): Layout {
  if (position === 'left' || position === 'right')
    return { layout: 'vertical', verticalAlign: 'middle', align: position }
  return { layout: 'horizontal', verticalAlign: position === 'top' ? 'top' : 'bottom', align: 'center' }
}
