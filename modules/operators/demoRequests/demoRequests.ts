import { CircleCheck, CircleX, Clock, Inbox, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { ListState, RecordList } from '~/shared/records/recordList'
import type { Tone } from '~/shared/ui/tones'

/** What operators choose from. Forms and other systems may have written more. */
export const leadStates: { value: string; label: Text }[] = [
  { value: 'new', label: text('common:status.new', 'New') },
  { value: 'in_progress', label: text('common:status.inProgress', 'In progress') },
  { value: 'contacted', label: text('admin:demoLeadsDashboard.contacted', 'Contacted') },
  { value: 'completed', label: text('common:status.completed', 'Completed') },
  { value: 'declined', label: text('common:status.declined', 'Declined') },
  { value: 'spam', label: text('admin:demoLeadsDashboard.spam', 'Spam') },
]

const looks: { tone: Tone; icon: LucideIcon; states: string[] }[] = [
  { tone: 'green', icon: CircleCheck, states: ['contacted', 'done', 'complete', 'completed'] },
  { tone: 'red', icon: CircleX, states: ['rejected', 'declined', 'spam'] },
  { tone: 'amber', icon: Clock, states: ['in_progress', 'in progress', 'reviewing'] },
]

/** The colour and sign of a state, in whatever case it was written. */
export function leadLook(status: string): { tone: Tone; icon: LucideIcon } {
  const found = looks.find(({ states }) => states.includes(status.toLowerCase()))
  return found ?? { tone: 'blue', icon: Inbox }
}

export const isLongMessage = (message: string): boolean => message.length > 80

/** By their tables: what people ask for on the website, each kind with a form of its own there. */
export const requestKinds = [
  { value: 'chat_leads', label: text('nav:demoRequests', 'Demo Requests') },
  { value: 'feature_requests', label: text('admin:demoLeadsDashboard.wishes', 'Feature requests') },
  { value: 'roi_signups', label: text('admin:demoLeadsDashboard.signUps', 'Sign-ups') },
] as const
export type RequestKind = (typeof requestKinds)[number]['value']

/** The first one where the address names none, or one that is unknown. */
export const kindIn = ({ filters }: Pick<ListState, 'filters'>): RequestKind =>
  requestKinds.find(({ value }) => value === filters.of?.[0])?.value ?? 'chat_leads'

export const leadList: RecordList = {
  id: 'demo-leads',
  name: text('nav:demoRequests', 'Demo Requests'),
  href: '/super-admin/demo-leads',
  sort: '-created_at',
  filters: [
    { id: 'of', label: text('admin:demoLeadsDashboard.kind', 'Kind of request'), kind: 'choice', isSingle: true },
  ],
}
