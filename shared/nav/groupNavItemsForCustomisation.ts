import { navItemId, type NavGroup, type NavItem } from './navItems'

export type NavArrangement = {
  /** Places that a workspace gave to entries. */
  order: ReadonlyMap<string, number>
  /** Groups that entries were moved to. */
  groups: ReadonlyMap<string, string>
  /** Entries whose pages the workspace uses. */
  used: ReadonlySet<string>
}

type ArrangedRow = { nav_item_id: string; position: number | null; group_id: string | null; is_used: boolean }

export function arrangementOf(rows: ArrangedRow[]): NavArrangement {
  const order = rows.flatMap((row) => (row.position === null ? [] : [[row.nav_item_id, row.position] as const]))
  const groups = rows.flatMap((row) => (row.group_id === null ? [] : [[row.nav_item_id, row.group_id] as const]))
  const used = rows.filter((row) => row.is_used).map((row) => row.nav_item_id)
  return { order: new Map(order), groups: new Map(groups), used: new Set(used) }
}

/**
 * The entries of each group as the workspace arranged them. Those that were given a place come first; a group that
 * is gone gives its entries back.
 */
export function groupNavItemsForCustomisation<Item extends NavItem>(
  groups: NavGroup<Item>[],
  { order, groups: moved }: Pick<NavArrangement, 'order' | 'groups'>,
): Map<string, Item[]> {
  const lists = new Map<string, Item[]>(groups.map((group) => [group.id, []]))
  for (const group of groups) {
    for (const item of group.items) {
      const list = lists.get(moved.get(navItemId(item)) ?? group.id) ?? lists.get(group.id)
      list?.push(item)
    }
  }
  const placeOf = (item: Item) => order.get(navItemId(item)) ?? Infinity
  // Infinity minus itself is no number; entries without a place keep their order.
  for (const list of lists.values()) list.sort((a, b) => placeOf(a) - placeOf(b) || 0)
  return lists
}
