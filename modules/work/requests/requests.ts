import { text, type Text } from '~/packages/core/text'
import { isObject } from '~/packages/db/isObject'
import type { RecordList } from '~/shared/records/recordList'
import type { Tone } from '~/shared/ui/tones'

export const requestStatuses = [
  { id: 'new', label: text('work:requests.new', 'New'), color: '#3b82f6', tone: 'blue' },
  { id: 'accepted', label: text('work:requests.accepted', 'Accepted'), color: '#f59e0b', tone: 'amber' },
  { id: 'escalated', label: text('work:requests.escalated', 'Escalated'), color: '#f97316', tone: 'orange' },
  { id: 'completed', label: text('work:requests.completed', 'Completed'), color: '#22c55e', tone: 'green' },
  { id: 'rejected', label: text('work:requests.rejected', 'Rejected'), color: '#ef4444', tone: 'red' },
  { id: 'closed', label: text('work:requests.closed', 'Closed'), color: '#6b7280', tone: 'neutral' },
] as const satisfies { id: string; label: Text; color: string; tone: Tone }[]

export type RequestStatus = (typeof requestStatuses)[number]['id']
const statusIds: string[] = requestStatuses.map(({ id }) => id)
/** What is over is shown only to whoever asks for it. */
export const usualStatuses = ['new', 'accepted', 'escalated', 'completed']

export const requestList: RecordList = {
  id: 'work-requests',
  name: text('work:requests.title', 'Requests'),
  href: '/essentials/flow/requests',
  sort: '-requested_at',
  views: ['board', 'list'],
  beside: 'request',
  filters: [
    { id: 'requested_by', kind: 'person', label: text('work:requests.from', 'Asked by') },
    { id: 'assigned_to', kind: 'person', label: text('work:assignedTo', 'Assigned to') },
    {
      id: 'status',
      kind: 'choice',
      label: text('work:status', 'Status'),
      choices: requestStatuses.map(({ id, label, tone }) => ({ value: id, label, tone })),
    },
    { id: 'request_type_id', kind: 'choice', label: text('work:requests.type', 'Kind') },
    { id: 'priority', kind: 'choice', label: text('work:priority', 'Priority') },
  ],
}

/** What a request is about, with the words that tell it. The first that fits counts, also inside a longer word. */
const categories = {
  HR: 'hr, leave, onboard, people, payroll, benefit, holiday',
  IT: 'it, access, bug, software, hardware, system, tech, login, password, device',
  Finance: 'finance, expense, budget, reimburse, payment, invoice, refund',
  Purchase: 'purchase, procure, buy, vendor, supplier, order, equipment',
  Safety: 'safety, incident, hazard, near miss, injury',
  Content: 'content, design, marketing, creative, copy, asset',
  Facilities: 'facilit, maintenance, repair, office, building',
  General: '',
}
export type RequestCategory = keyof typeof categories

export const requestCategories: { id: RequestCategory; label: Text }[] = [
  { id: 'HR', label: text('work:requests.categories.hr', 'HR') },
  { id: 'IT', label: text('work:requests.categories.it', 'IT') },
  { id: 'Finance', label: text('work:requests.categories.finance', 'Finance') },
  { id: 'Purchase', label: text('work:requests.categories.purchase', 'Purchase') },
  { id: 'Safety', label: text('work:requests.categories.safety', 'Safety') },
  { id: 'Content', label: text('work:requests.categories.content', 'Content') },
  { id: 'Facilities', label: text('work:requests.categories.facilities', 'Facilities') },
  { id: 'General', label: text('work:requests.categories.general', 'General') },
]

/** What a request seems to be about. Short words match inside longer ones, so it is no more than a proposal. */
export function classifyRequestCategory(words: string | undefined): RequestCategory {
  const said = words?.toLowerCase() ?? ''
  const found = Object.entries(categories).find(
    ([, hints]) => hints && hints.split(', ').some((hint) => said.includes(hint)),
  )
  return (found?.[0] ?? 'General') as RequestCategory
}

type Override = { title?: string; color?: string }

/** How a person wants the board in this browser. */
export type RequestBoardPreferences = {
  /** How the figures above the board are shown: in one line, or each by itself. */
  statsMode: 'compact' | 'detailed'
  visibleColumns: string[]
  columnOrder: string[]
  columnOverrides: Record<string, Override>
}

/** Names and colours that mean something; a stored value may be older than the columns. */
export function sanitizeColumnOverrides(value: unknown): Record<string, Override> {
  if (!isObject(value)) return {}
  return Object.fromEntries(
    Object.entries(value).flatMap(([id, override]) => {
      if (!statusIds.includes(id) || !isObject(override)) return []
      const { title, color } = override
      const kept: Override = {}
      if (typeof title === 'string' && title.trim()) kept.title = title
      if (typeof color === 'string' && /^#[0-9a-f]{6}$/i.test(color)) kept.color = color
      return kept.title || kept.color ? [[id, kept]] : []
    }),
  )
}

const knownColumns = (value: unknown) =>
  Array.isArray(value) ? [...new Set(value.filter((id): id is string => statusIds.includes(id)))] : undefined

export function readRequestBoardPreferences(stored: unknown): RequestBoardPreferences {
  const { statsMode, visibleColumns, columnOrder, columnOverrides } = isObject(stored) ? stored : {}
  const order = knownColumns(columnOrder) ?? []
  return {
    statsMode: statsMode === 'detailed' ? 'detailed' : 'compact',
    visibleColumns: knownColumns(visibleColumns) ?? usualStatuses,
    columnOrder: [...order, ...statusIds.filter((id) => !order.includes(id))],
    columnOverrides: sanitizeColumnOverrides(columnOverrides),
  }
}

type Approved = { status: string | null; approval_status: string | null }

/** Until its approval is given nobody works on a request. */
export const waitsForApproval = ({ status, approval_status }: Approved) =>
  status === 'new' && approval_status === 'pending'

export const requestAddress = (id: string) => `${requestList.href}?request=${id}`

export type AskedWork = { id: string; title: string; description?: string | null; request_number: string | null }

/** The task in which a request goes on, done by whoever makes it. */
export const taskOfRequest = ({ id, title, description, request_number }: AskedWork, userId: string) => ({
  title,
  description: description ?? '',
  people: [userId],
  request: { value: id, label: request_number ?? title },
})
