export type TicketFilter = {
  search: string
  status?: string
  priority?: string
  /** The name of whoever was chosen. */
  assignee?: string
  date?: string
  feature?: string
  workspace?: string
}

/** What a list is narrowed by, in one line: "status open · date last 7 days". */
export function describeTicketFilters({ search, workspace, date, ...chosen }: TicketFilter): string {
  const isChosen = (value: string | undefined) => Boolean(value) && value !== 'all'
  const parts = [
    search && `search "${search}"`,
    isChosen(chosen.status) && `status ${chosen.status}`,
    isChosen(chosen.priority) && `priority ${chosen.priority}`,
    chosen.assignee && `assignee ${chosen.assignee}`,
    isChosen(date) && `date ${date?.replaceAll('_', ' ')}`,
    isChosen(chosen.feature) && `feature ${chosen.feature}`,
    workspace && `workspace ${workspace.slice(0, 8)}…`,
  ]
  return parts.filter(Boolean).join(' · ') || 'No filters applied'
}
