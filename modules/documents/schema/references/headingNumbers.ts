import type { Node } from '@tiptap/pm/model'

/** Counts headings by their levels, of which there are nine. */
export type HeadingCounters = number[]

export const createHeadingCounters = (): HeadingCounters => Array.from({ length: 10 }, () => 0)

export function levelOf({ attrs }: Node): number {
  const level = Number(attrs.level)
  return Number.isFinite(level) ? Math.min(9, Math.max(1, level)) : 1
}

export function countHeading(counters: HeadingCounters, heading: Node): void {
  const level = levelOf(heading)
  counters[level] = (counters[level] ?? 0) + 1
  counters.fill(0, level + 1)
}

/** The number of the chapter of a level, as "2.1". Levels that the text has not begun with are left out. */
export const headingNumber = (counters: HeadingCounters, level: number): string =>
  counters
    .slice(1, level + 1)
    .filter(Boolean)
    .join('.')
