import type { Account } from '~/packages/core/reports/accounts'

export type AccountNode<Row> = Row & { children: AccountNode<Row>[]; level: number }

type Row = Pick<Account, 'id' | 'code' | 'parent_id'>

/** Accounts below their parents, by their codes. Those whose parents lead round in a circle have no place. */
export function buildAccountTree<Kind extends Row>(accounts: Kind[]): AccountNode<Kind>[] {
  const ids = new Set(accounts.map(({ id }) => id))
  const childrenOf = new Map<string | null, Kind[]>()
  for (const account of accounts) {
    const above = account.parent_id && ids.has(account.parent_id) ? account.parent_id : null
    childrenOf.set(above, [...(childrenOf.get(above) ?? []), account])
  }
  const below = (parentId: string | null, level: number): AccountNode<Kind>[] =>
    (childrenOf.get(parentId) ?? [])
      .toSorted((a, b) => a.code.localeCompare(b.code))
      .map((account) => ({ ...account, level, children: below(account.id, level + 1) }))
  return below(null, 0)
}

/** The tree as lines, each below the one that it belongs to. */
export const treeLines = <Kind extends Row>(nodes: AccountNode<Kind>[]): AccountNode<Kind>[] =>
  nodes.flatMap((node) => [node, ...treeLines(node.children)])
