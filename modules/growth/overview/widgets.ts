import type { CardSize } from '~/shared/nav/feature'

/** A card as a person has placed it. Each kind stands on the page once, in the order of the list. */
export type DashboardWidget = { kind: string; size: CardSize }

/** Puts a card in the place of another one, and moves those between them up. */
export function moveWidget(widgets: DashboardWidget[], kind: string, target: string): DashboardWidget[] {
  const moved = widgets.find((widget) => widget.kind === kind)
  const place = widgets.findIndex((widget) => widget.kind === target)
  if (!moved || place === -1 || kind === target) return widgets
  return widgets.filter((widget) => widget !== moved).toSpliced(place, 0, moved)
}

/** How many of the three columns a card spans. */
export const columnsOf: Record<CardSize, 1 | 2 | 3> = { small: 1, medium: 2, large: 3 }
