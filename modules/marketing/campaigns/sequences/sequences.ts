/*
 * Holds the shape of a mail sequence and the rules that decide whether it can be saved in a given
 * state. Waits live in two forms: an amount with a unit while someone edits, and plain minutes for
 * storage, with a pair of functions converting between them. Validation answers the first problem
 * as data, with the place of the mail where there is one, so that other code can word it and lead
 * to the field.
 */
import { CirclePause, FilePen, Play } from 'lucide-react'
import { hasContent, htmlOf, type MailBody } from '~/modules/marketing/campaigns/composer/mailBody'
import { checkMail } from '~/packages/core/marketing/checkMail'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type SequenceStatus = 'draft' | 'active' | 'paused'

export const sequenceStatuses: States<SequenceStatus> = {
  draft: { label: text('sequences:status.draft', 'Draft'), icon: FilePen, tone: 'neutral' },
  active: { label: text('sequences:status.active', 'Active'), icon: Play, tone: 'green' },
  paused: { label: text('sequences:status.paused', 'Paused'), icon: CirclePause, tone: 'amber' },
}

export const sequenceStatus = (stored: string): SequenceStatus | undefined =>
  stored in sequenceStatuses ? (stored as SequenceStatus) : undefined

export const sequenceList: RecordList = {
  id: 'sequences',
  name: text('sequences:sequences', 'Sequences'),
  href: '/marketing/sequences',
  sort: '-created_at',
  filters: [
    {
      id: 'status',
      kind: 'choice',
      label: text('marketing:statusLabel', 'Status'),
      choices: Object.entries(sequenceStatuses).map(([value, { label }]) => ({ value, label })),
    },
  ],
}

export const sequenceAddress = (id: string): string => `${sequenceList.href}/${id}`

/**
 * The factors for both directions of the conversion. The keys also define which units exist, so a
 * new unit needs its place in the list inside delayOf as well.
 */
export const minutesIn = { minutes: 1, hours: 60, days: 1440, weeks: 10_080 }
export type DelayUnit = keyof typeof minutesIn

/** "2 days" for 2880 minutes: the largest unit that leaves no rest. */
export function delayOf(minutes: number): { delayAmount: number; delayUnit: DelayUnit } {
  // The order decides the result, because the first unit that divides evenly wins. 4320 leaves a
  // rest for weeks but none for days, so it becomes 3 days.
  const units: DelayUnit[] = ['weeks', 'days', 'hours', 'minutes']
  // Zero divides evenly by everything and would show as 0 weeks, hence the separate branch for
  // days. A fraction such as 1.5 fits no unit and falls back to minutes.
  const delayUnit = minutes > 0 ? units.find((unit) => minutes % minutesIn[unit] === 0) : 'days'
  return { delayAmount: minutes / minutesIn[delayUnit ?? 'minutes'], delayUnit: delayUnit ?? 'minutes' }
}

/**
 * The way back from delayOf. Fractions are allowed in the amount, so 1.5 hours gives 90, and a
 * negative amount gives 0. Read again, those 90 come back as 90 minutes, since they are no whole
 * number of hours.
 */
export const delayMinutes = ({ delayAmount, delayUnit }: Pick<Step, 'delayAmount' | 'delayUnit'>): number =>
  Math.max(0, Math.round(delayAmount * minutesIn[delayUnit]))

export type Step = MailBody & {
  id: string
  name: string
  delayAmount: number
  delayUnit: DelayUnit
  subject: string
}

export type Sequence = {
  name: string
  description: string
  trigger: 'list_added' | 'manual'
  list: string | null
  mailbox: string | null
  steps: Step[]
}

/**
 * The id is made here, before anything is stored, because edits and the open mail are tracked by
 * it.
 */
export const newStep = (delay: number): Step => ({
  id: crypto.randomUUID(),
  name: '',
  ...delayOf(delay),
  subject: '',
  body: '',
  bodyFormat: 'text',
  jsonContent: null,
})

/**
 * The place counts from 0, and the field is the one that should get the cursor.
 */
export type Lack = { at: number; field: 'subject' | 'body' }
export type SequenceProblem =
  | { kind: 'name' | 'noSteps' | 'mailbox' | 'list' }
  | ({ kind: 'step'; missing: 'subject' | 'body' | 'both' } & Lack)
  | ({ kind: 'spam'; name: string; reason: string } & Lack)

/** What keeps a sequence from being saved in a state, the first thing first. */
export function validateSequence(sequence: Sequence, target: SequenceStatus): SequenceProblem | undefined {
  const { name, steps, mailbox, trigger, list } = sequence
  if (!name.trim()) return { kind: 'name' }
  // A draft or a paused sequence needs only a name, so unfinished work can be stored. Everything
  // below applies to activation.
  if (target !== 'active') return undefined
  if (steps.length === 0) return { kind: 'noSteps' }
  for (const [at, { subject, body }] of steps.entries()) {
    const [lacksSubject, lacksBody] = [!subject.trim(), !hasContent(body)]
    if (!lacksSubject && !lacksBody) continue
    const missing = lacksSubject && lacksBody ? 'both' : lacksSubject ? 'subject' : 'body'
    // When both are missing, the cursor goes to the subject first.
    return { kind: 'step', at, missing, field: lacksSubject ? 'subject' : 'body' }
  }
  if (!mailbox) return { kind: 'mailbox' }
  if (trigger === 'list_added' && !list) return { kind: 'list' }
  // A second pass of its own, so that spam is reported only once every mail has its content and
  // the mailbox and list are settled.
  for (const [at, step] of steps.entries()) {
    const { block, reasons } = checkMail({ subject: step.subject, html: htmlOf(step) })
    if (block) return { kind: 'spam', at, field: 'subject', name: step.name || step.subject, reason: reasons[0] ?? '' }
  }
  return undefined
}

/** Fields in its mails that nothing fills. */
export const unknownIn = ({ steps }: Sequence): string[] => [
  ...new Set(steps.flatMap((step) => checkMail({ subject: step.subject, html: htmlOf(step) }).unknown)),
]
