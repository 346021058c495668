import { priorityNames, statusNames, ticketPriorities, ticketsAddress, ticketStatuses } from '~/shared/tickets/ticket'
import { text, type Text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import { datePresets } from './datePresets'

export type TicketTab = 'mine' | 'unassigned' | 'overdue' | 'open' | 'resolved' | 'product'

export const ticketTabs: Record<TicketTab, Text> = {
  mine: text('support:tab.mine', 'Mine'),
  unassigned: text('support:tab.unassigned', 'Unassigned'),
  overdue: text('support:tab.overdue', 'Overdue'),
  open: text('support:tab.open', 'All open'),
  resolved: text('support:tab.resolved', 'Resolved'),
  // What people ask and report about the product itself; only one workspace answers that.
  product: text('support:tab.product', 'Product'),
}
const tabNames = Object.keys(ticketTabs) as TicketTab[]

/** Beside the lists of tickets: mail that is none yet, and what several of them report. */
export const otherTabs = {
  inbox: text('support:inbox.title', 'Inbox'),
  groups: text('support:similar.groups', 'Groups'),
}
export type OtherTab = keyof typeof otherTabs
export const otherTabOf = (chosen: string | undefined): OtherTab | undefined =>
  chosen === 'inbox' || chosen === 'groups' ? chosen : undefined

export const tabsFor = (isSupportWorkspace: boolean) =>
  tabNames.filter((tab) => tab !== 'product' || isSupportWorkspace)
export const tabOf = (chosen: string | undefined): TicketTab => tabNames.find((tab) => tab === chosen) ?? 'open'

export const ticketList: RecordList = {
  id: 'tickets',
  name: text('support:title', 'Tickets'),
  href: ticketsAddress,
  sort: '-created_at',
  views: ['table', 'board'],
  filters: [
    { id: 'tab', kind: 'choice', isSingle: true, label: text('support:view', 'View') },
    { id: 'pipeline', kind: 'choice', isSingle: true, label: text('support:pipeline', 'Pipeline') },
    {
      id: 'status',
      kind: 'choice',
      isSingle: true,
      label: text('support:statusLabel', 'Status'),
      choices: statusNames.map((value) => ({ value, ...ticketStatuses[value] })),
    },
    {
      id: 'priority',
      kind: 'choice',
      isSingle: true,
      label: text('support:ticketBoard.priority', 'Priority'),
      choices: priorityNames.map((value) => ({ value, ...ticketPriorities[value] })),
    },
    { id: 'assignee', kind: 'person', column: 'assigned_to', label: text('support:assignee', 'Assignee') },
    {
      id: 'date',
      kind: 'choice',
      isSingle: true,
      label: text('support:dateLabel', 'Date'),
      choices: datePresets,
    },
    { id: 'feature', kind: 'choice', isSingle: true, label: text('support:feature', 'Feature') },
    { id: 'workspace', kind: 'choice', isSingle: true, label: text('support:workspace', 'Workspace') },
  ],
}
