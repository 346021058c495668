import { text, type Text } from '~/packages/core/text'

/** How the same kind of activity is stored by the systems that bring them. */
const synonyms: Record<string, string[]> = {
  note: ['note', 'NOTE'],
  task: ['task', 'TASK'],
  email: ['email', 'EMAIL', 'INCOMING_EMAIL', 'OUTGOING_EMAIL', 'FORWARDED_EMAIL'],
  call: ['call', 'CALL'],
  meeting: ['meeting', 'MEETING'],
}

/** The kind that a stored type belongs to. */
export const activityKind = (type: string): string =>
  Object.keys(synonyms).find((kind) => synonyms[kind]?.includes(type)) ?? type.toLowerCase()

const labels: Record<string, Text> = {
  note: text('crm:activity.note', 'Note'),
  email: text('crm:activity.email', 'Email'),
  call: text('crm:activity.call', 'Call'),
  voicemail: text('crm:activity.voicemail', 'Voicemail'),
  meeting: text('crm:activity.meeting', 'Meeting'),
  task: text('crm:activity.task', 'Task'),
  email_outbound_sent: text('crm:activity.emailSent', 'Email Sent'),
  email_inbound_received: text('crm:activity.emailReceived', 'Email Received'),
  email_opened: text('crm:activity.emailOpened', 'Email Opened'),
  email_clicked: text('crm:activity.emailClicked', 'Email Clicked'),
  email_bounced: text('crm:activity.emailBounced', 'Email Bounced'),
}

/** "follow_up_call" reads "Follow Up Call". */
export function activityTypeLabel(type: string, t: (key: string, english: string) => string): string {
  const known = labels[type]
  if (known) return t(known.key, known.english)
  return type.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase())
}
