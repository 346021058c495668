import { CircleCheck, CircleDashed, Layers, Stamp } from 'lucide-react'
import { text } from '~/packages/core/text'
import { approvalsAddress } from '~/shared/flow/approvals/approvals'
import type { RecordList } from '~/shared/records/recordList'

/** Which approvals one looks at; the first ones to begin with. */
export const approvalViews = [
  { id: 'waiting', label: text('essentials:approvals.waiting', 'Waiting for me'), icon: Stamp, tone: 'amber' },
  { id: 'open', label: text('essentials:approvals.openOnes', 'Open'), icon: CircleDashed, tone: 'blue' },
  { id: 'decided', label: text('essentials:approvals.decided', 'Decided'), icon: CircleCheck, tone: 'green' },
  { id: 'all', label: text('essentials:approvals.all', 'All'), icon: Layers, tone: undefined },
] as const

export type ApprovalView = (typeof approvalViews)[number]['id']

export const approvalViewOf = (chosen: string[] | undefined): ApprovalView =>
  approvalViews.find(({ id }) => id === chosen?.[0])?.id ?? 'waiting'

export const approvalList: RecordList = {
  id: 'approvals',
  name: text('essentials:approvals.title', 'Approvals'),
  href: approvalsAddress,
  sort: '-created_at',
  filters: [
    { id: 'show', kind: 'choice', isSingle: true, label: text('essentials:approvals.show', 'Show') },
    {
      id: 'source_app',
      kind: 'choice',
      label: text('essentials:approvals.from', 'From'),
      choices: [
        { value: 'dam', label: text('essentials:approvals.files', 'Files') },
        { value: 'brand', label: text('essentials:approvals.brand', 'Brand') },
        { value: 'studio', label: text('essentials:approvals.designs', 'Designs') },
        { value: 'crm', label: text('essentials:approvals.customers', 'Customers') },
        { value: 'sales', label: text('essentials:approvals.sales', 'Sales') },
        { value: 'support', label: text('essentials:approvals.support', 'Support') },
        { value: 'hr', label: text('essentials:approvals.people', 'People') },
        { value: 'finance', label: text('essentials:approvals.finance', 'Finance') },
        { value: 'knowledge', label: text('essentials:approvals.knowledge', 'Knowledge') },
        { value: 'ops', label: text('essentials:approvals.operations', 'Operations') },
        { value: 'workflows', label: text('nav:automations', 'Automations') },
        { value: 'flow', label: text('essentials:approvals.tasks', 'Tasks') },
      ],
    },
    { id: 'requested_by', kind: 'person', label: text('essentials:approvals.askedBy', 'Asked by') },
    {
      id: 'asked',
      kind: 'days',
      isInstant: true,
      column: 'created_at',
      label: text('essentials:approvals.askedOn', 'Asked'),
    },
  ],
}
