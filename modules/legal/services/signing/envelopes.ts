import { Ban, CalendarClock, CircleCheck, CircleX, Hourglass, PencilLine, Send } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'

export type EnvelopeStatus = 'draft' | 'scheduled' | 'sent' | 'completed' | 'voided' | 'expired' | 'declined'

export const envelopeStatuses: States<EnvelopeStatus> = {
  draft: { label: text('common:status.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  scheduled: { label: text('esignature:status.scheduled', 'Scheduled'), icon: CalendarClock, tone: 'purple' },
  sent: { label: text('common:status.sent', 'Sent'), icon: Send, tone: 'blue' },
  completed: { label: text('esignature:status.completed', 'Completed'), icon: CircleCheck, tone: 'green' },
  voided: { label: text('esignature:status.voided', 'Recalled'), icon: Ban, tone: 'neutral' },
  expired: { label: text('esignature:status.expired', 'Expired'), icon: Hourglass, tone: 'orange' },
  declined: { label: text('esignature:status.declined', 'Declined'), icon: CircleX, tone: 'red' },
}

export const envelopeStatus = (stored: string | null): EnvelopeStatus | undefined =>
  (Object.keys(envelopeStatuses) as EnvelopeStatus[]).find((status) => status === stored)

const lost = new Set(['voided', 'expired', 'declined'])

/** Nobody signs it any more: it was called back, declined, or not signed in time. */
export const isRecalled = (status: string): boolean => lost.has(status)

export const envelopeAddress = (id: string) => `/ops/autosign/envelopes/${id}`
export const envelopeEditorAddress = (id: string) => `/ops/autosign/envelope-editor?id=${id}`

/** How the envelopes that were made from one template have ended. */
export function templateEnvelopeStats(envelopes: { template_id: string | null; status: string }[], templateId: string) {
  const own = envelopes.filter((envelope) => envelope.template_id === templateId)
  const count = (...statuses: string[]) => own.filter(({ status }) => statuses.includes(status)).length
  const [completed, gone] = [count('completed'), count(...lost)]
  return {
    total: own.length,
    drafts: count('draft'),
    scheduled: count('scheduled'),
    inFlight: count('sent'),
    completed,
    lost: gone,
    successRate: completed + gone === 0 ? null : Math.round((completed / (completed + gone)) * 100),
  }
}
