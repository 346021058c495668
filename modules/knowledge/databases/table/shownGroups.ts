import type { Group, GroupValue } from '~/modules/knowledge/databases/databases'

/** What stands in one line of a table: the head of a group, or the row at a place of the order. */
export type Line = { group: Group; isFolded: boolean } | { place: number }

/** How a group is known while it is folded. */
export const groupKey = (value: GroupValue) => JSON.stringify(value)

/** The lines of a table with groups, of which folded ones show their head alone. Nothing is made for what is not in view. */
export function linesOf(count: number, groups: Group[] | undefined, folded: ReadonlySet<string>) {
  if (!groups) return { count, lineAt: (index: number): Line => ({ place: index }) }
  const heads: { line: number; place: number; group: Group; isFolded: boolean }[] = []
  let [line, place] = [0, 0]
  for (const group of groups) {
    const isFolded = folded.has(groupKey(group.value))
    heads.push({ line, place, group, isFolded })
    line += 1 + (isFolded ? 0 : group.count)
    place += group.count
  }
  return {
    count: line,
    lineAt(index: number): Line {
      const head = heads.findLast((one) => one.line <= index)
      if (!head) return { place: index }
      if (head.line === index) return { group: head.group, isFolded: head.isFolded }
      return { place: head.place + index - head.line - 1 }
    },
  }
}
