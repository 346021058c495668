import { Ban, CircleCheck, FileSignature, PencilLine, Send } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type EnvelopeGroup = 'waiting' | 'drafts' | 'completed' | 'recalled'

export const envelopeGroups: States<EnvelopeGroup> = {
  waiting: { label: text('esignature:waiting', 'Waiting'), icon: Send, tone: 'blue' },
  drafts: { label: text('esignature:drafts', 'Drafts'), icon: PencilLine, tone: 'neutral' },
  completed: { label: text('esignature:completed', 'Completed'), icon: CircleCheck, tone: 'green' },
  recalled: { label: text('esignature:notSigned', 'Not signed'), icon: Ban, tone: 'neutral' },
}
export const allEnvelopes = { label: text('esignature:all', 'All'), icon: FileSignature }

export const statusesOf: Record<EnvelopeGroup, string[]> = {
  waiting: ['sent'],
  drafts: ['draft', 'scheduled'],
  completed: ['completed'],
  recalled: ['voided', 'expired', 'declined'],
}

export const envelopeList: RecordList = {
  id: 'envelopes',
  name: text('nav:sign', 'Sign'),
  href: '/ops/autosign/envelopes',
  sort: '-created_at',
  filters: [
    { id: 'state', kind: 'choice', label: text('esignature:statusLabel', 'Status') },
    { id: 'created_by', kind: 'person', label: text('esignature:sender', 'Sender') },
    { id: 'created', kind: 'days', isInstant: true, column: 'created_at', label: text('crm:created', 'Created') },
  ],
}
