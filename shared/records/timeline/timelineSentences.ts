import {
  ArrowRight,
  CalendarCheck,
  CalendarClock,
  ClipboardList,
  FileSignature,
  LifeBuoy,
  Mail,
  MailX,
  Merge,
  MessageSquareText,
  Phone,
  PhoneMissed,
  Plus,
  ReceiptText,
  ShoppingBag,
  StickyNote,
  Trash2,
  Voicemail,
  WandSparkles,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { TimelineSentence } from '~/shared/nav/feature'
import { activityKind } from './activityTypes'
import type { TimelineLine } from './timelineLines'

type Look = Omit<TimelineSentence, 'inbound'>

/** Not every call tells who made it. */
const notedCall = text('crm:timeline.phoned', '<b>{{who}}</b> talked to {{contact}} on the phone')

/** What people do with those outside; other activities come with their features. */
const activities: Record<string, TimelineSentence> = {
  email: {
    icon: Mail,
    tone: 'blue',
    sentence: text('crm:timeline.mailed', '<b>{{who}}</b> wrote to {{contact}}: {{subject}}'),
    inbound: text('crm:timeline.mailedUs', '<b>{{contact}}</b> wrote: {{subject}}'),
  },
  call: {
    icon: Phone,
    tone: 'green',
    sentence: text('crm:timeline.called', '<b>{{who}}</b> called {{contact}}'),
    inbound: text('crm:timeline.calledUs', '<b>{{contact}}</b> called'),
  },
  missed_call: {
    icon: PhoneMissed,
    tone: 'red',
    sentence: text('crm:timeline.notReached', '<b>{{who}}</b> called {{contact}} and did not reach them'),
    inbound: text('crm:timeline.missed', '<b>{{contact}}</b> called, and nobody answered'),
  },
  voicemail: {
    icon: Voicemail,
    tone: 'amber',
    sentence: text('crm:timeline.leftMessage', '<b>{{who}}</b> left {{contact}} a voice message'),
    inbound: text('crm:timeline.leftUsMessage', '<b>{{contact}}</b> left a voice message'),
  },
  meeting: {
    icon: CalendarCheck,
    tone: 'teal',
    sentence: text('crm:timeline.met', '<b>{{who}}</b> met {{contact}}: {{subject}}'),
  },
  booking: {
    icon: CalendarClock,
    tone: 'teal',
    sentence: text('crm:timeline.booked', '<b>{{contact}}</b> booked {{subject}}'),
  },
  form: {
    icon: ClipboardList,
    tone: 'purple',
    sentence: text('crm:timeline.filledIn', '<b>{{contact}}</b> filled in the form {{subject}}'),
  },
  ticket: {
    icon: LifeBuoy,
    tone: 'orange',
    sentence: text('crm:timeline.asked', '<b>{{contact}}</b> asked for help: {{subject}}'),
  },
  signed: {
    icon: FileSignature,
    tone: 'green',
    sentence: text('crm:timeline.signed', '<b>{{contact}}</b> signed {{subject}}'),
  },
  declined: {
    icon: FileSignature,
    tone: 'red',
    sentence: text('crm:timeline.declined', '<b>{{contact}}</b> declined to sign {{subject}}'),
  },
  comment: {
    icon: MessageSquareText,
    tone: 'purple',
    sentence: text('crm:timeline.commented', '<b>{{contact}}</b> commented on {{subject}}'),
  },
  order: {
    icon: ShoppingBag,
    tone: 'green',
    sentence: text('crm:timeline.ordered', '<b>{{contact}}</b> ordered: {{subject}}'),
  },
  payment: {
    icon: ReceiptText,
    tone: 'green',
    sentence: text('crm:timeline.paid', 'A payment for the invoice {{subject}} came in'),
  },
  sms: {
    icon: MessageSquareText,
    tone: 'blue',
    sentence: text('crm:timeline.texted', '<b>{{who}}</b> sent {{contact}} an SMS'),
    inbound: text('crm:timeline.textedUs', '<b>{{contact}}</b> sent an SMS'),
  },
  unsubscribed: {
    icon: MailX,
    tone: 'neutral',
    sentence: text('crm:timeline.unsubscribed', '<b>{{contact}}</b> unsubscribed from news and offers'),
  },
  complained: {
    icon: MailX,
    tone: 'red',
    sentence: text('crm:timeline.complained', '<b>{{contact}}</b> reported an email as spam'),
  },
  meeting_planned: {
    icon: CalendarClock,
    tone: 'teal',
    sentence: text('crm:timeline.meets', '<b>{{who}}</b> will meet {{contact}}: {{subject}}'),
  },
  note: {
    icon: StickyNote,
    tone: 'amber',
    sentence: text('crm:timeline.noted', '<b>{{who}}</b> wrote a note'),
  },
}
const otherActivity: Look = {
  icon: CalendarCheck,
  tone: 'neutral',
  sentence: text('crm:timeline.other', '{{label}}: <b>{{subject}}</b>'),
}

const created: Look = {
  icon: Plus,
  tone: 'neutral',
  sentence: text('crm:timeline.created', '<b>{{who}}</b> created <b>{{record}}</b>'),
}
/** Nobody here has added them: they wrote, booked or ordered. */
const came: Look = {
  icon: Plus,
  tone: 'neutral',
  sentence: text('crm:timeline.came', '<b>{{record}}</b> is new here. Source: {{source}}'),
}
const changed: Look = {
  icon: ArrowRight,
  tone: 'neutral',
  sentence: text('crm:timeline.changed', '<b>{{who}}</b> changed {{changes}}'),
}
const changedElsewhere = text('crm:timeline.changedOf', '<b>{{who}}</b> changed {{changes}} of <b>{{record}}</b>')
const deleted: Look = {
  icon: Trash2,
  tone: 'neutral',
  sentence: text('crm:timeline.deleted', '<b>{{who}}</b> deleted <b>{{record}}</b>'),
}
const mended: Look = {
  icon: WandSparkles,
  tone: 'purple',
  sentence: text('crm:timeline.mended', '<b>{{who}}</b> corrected {{changes}}'),
}
const merged: Look = {
  icon: Merge,
  tone: 'neutral',
  sentence: text('crm:timeline.merged', '<b>{{who}}</b> merged <b>{{record}}</b> into this one'),
}
/** Entries that bring their own words. */
const titled: Look = {
  icon: ArrowRight,
  tone: 'neutral',
  sentence: text('crm:timeline.titled', '<b>{{who}}</b>: {{title}}'),
}

/** A call that came in stands with whoever took it. */
const answeredCall = text('crm:timeline.answered', '<b>{{who}}</b> took a call from {{contact}}')

/** Which sentence a line reads, and its sign. `pageId` is the record on whose page it stands, `offered` what features say. */
export function lookOf(line: TimelineLine, pageId: string, offered: Record<string, TimelineSentence>): Look {
  if (line.source === 'change') {
    if (line.activity_type === 'created')
      return line.actor_id === null && sourceOf(line) ? came : (offered[`${line.entity_type}_created`] ?? created)
    if (line.activity_type === 'deleted') return deleted
    if (line.activity_type === 'ai_data_fix') return mended
    if (line.activity_type === 'merged') return merged
    if (line.activity_type !== 'updated') return activities[line.activity_type] ?? offered[line.activity_type] ?? titled
    return line.record?.id === pageId ? changed : { ...changed, sentence: changedElsewhere }
  }
  const { inbound, ...look } = activities[activityKind(line.activity_type)] ??
    offered[line.activity_type] ?? { ...otherActivity, inbound: undefined }
  if (line.activity_type === 'call' && !line.direction) return { ...look, sentence: notedCall }
  const isInbound = line.direction === 'inbound' || line.activity_type === 'INCOMING_EMAIL'
  if (!inbound || !isInbound) return look
  const isAnswered = line.activity_type === 'call' && line.actor_id !== null
  return { ...look, sentence: isAnswered ? answeredCall : inbound }
}

/** How long a call or a meeting took, in minutes. */
export function minutesOf({ metadata }: TimelineLine): number | undefined {
  const seconds = jsonObject(metadata).duration_seconds
  return typeof seconds === 'number' && seconds > 0 ? Math.max(1, Math.round(seconds / 60)) : undefined
}

/** How the company came to know a person. */
export const sourceOf = ({ metadata }: TimelineLine): string => jsonText(jsonObject(metadata).lead_source)

/** When it happened: an instant, or a day where nobody said an hour. */
export const atOf = ({ source, happened_at, metadata }: TimelineLine): string =>
  (source === 'activity' && jsonText(jsonObject(metadata).day)) || happened_at

/** Where the thing itself is read: the mail, the ticket, the signed paper. */
export function linkOf({ metadata }: TimelineLine): string | undefined {
  const { link } = jsonObject(metadata)
  return typeof link === 'string' ? link : undefined
}

/** The file in which a call was recorded. */
export function recordingOf({ metadata }: TimelineLine): string | undefined {
  const { recording_url } = jsonObject(metadata)
  return typeof recording_url === 'string' && recording_url !== '' ? recording_url : undefined
}

/** What people call the columns that many records have, within a sentence; others come with their features. */
export const fieldNames: Record<string, Text> = {
  name: text('crm:field.name', 'name'),
  email: text('crm:field.email', 'email'),
  phone: text('crm:field.phone', 'phone'),
  company_id: text('crm:field.company', 'company'),
  contact_id: text('crm:field.contact', 'contact'),
  owner_id: text('crm:field.owner', 'owner'),
  assigned_to: text('crm:field.assignee', 'assignee'),
  title: text('crm:field.title', 'title'),
  due_date: text('crm:field.dueDate', 'due date'),
  status: text('crm:field.status', 'status'),
  notes: text('crm:field.notes', 'notes'),
  description: text('crm:field.notes', 'notes'),
  value: text('crm:field.value', 'value'),
  currency: text('crm:field.currency', 'currency'),
  priority: text('crm:field.priority', 'priority'),
}
