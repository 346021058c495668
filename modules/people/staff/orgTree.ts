type Person = { id: string; reports_to: string | null; employment_status: string | null }

export type OrgNode<One> = { employee: One; children: OrgNode<One>[] }

/** Who reports to whom among the people who work here now. Whoever has no manager there begins a tree. */
export function buildOrgTree<One extends Person>(employees: One[]): OrgNode<One>[] {
  const active = employees.filter((one) => one.employment_status === 'active')
  const nodes = new Map(active.map((employee) => [employee.id, { employee, children: [] as OrgNode<One>[] }]))
  const roots: OrgNode<One>[] = []
  for (const node of nodes.values()) {
    const leader = nodes.get(node.employee.reports_to ?? '')
    if (leader) leader.children.push(node)
    else roots.push(node)
  }
  return roots
}

export type Placed<One> = {
  employee: One
  /** How many people stand above them. */
  depth: number
  /** In rows from the top; a manager stands in the middle of their people. */
  row: number
  reports: number
  /** The rows of the first and the last of their people, where these show. */
  span?: [first: number, last: number]
}

/** Where everybody stands, one row for each who has nobody below them. Those below `folded` people do not show. */
export function placeOrgTree<One extends Person>(roots: OrgNode<One>[], folded: ReadonlySet<string>) {
  const placed: Placed<One>[] = []
  let rows = 0
  const place = ({ employee, children }: OrgNode<One>, depth: number): number => {
    const shown = folded.has(employee.id) ? [] : children
    const below = shown.map((child) => place(child, depth + 1))
    const [first, last] = [below[0], below.at(-1)]
    const span: [number, number] | undefined = first !== undefined && last !== undefined ? [first, last] : undefined
    const row = span ? (span[0] + span[1]) / 2 : rows++
    placed.push({ employee, depth, row, reports: children.length, span })
    return row
  }
  for (const root of roots) place(root, 0)
  return { placed, rows, columns: placed.reduce((most, { depth }) => Math.max(most, depth + 1), 0) }
}
