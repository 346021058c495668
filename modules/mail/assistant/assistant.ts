import type { Translate } from '~/packages/core/translations'
import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'

type Row = Database['public']['Tables']['mail_ea_actions']['Row']

/** In the order in which they are shown: last what there is most of, and what the assistant may do by itself. */
export const actionKinds = [
  'draft_reply',
  'flag_missed',
  'calendar_event',
  'crm_log_email',
  'crm_update_contact',
  'rescue_spam',
  'archive_junk',
] as const
export type ActionKind = (typeof actionKinds)[number]

/** A proposal of the assistant, or what it did by itself, with the message that it is about. */
export type EaAction = Pick<
  Row,
  'id' | 'workspace_id' | 'mailbox_id' | 'kind' | 'status' | 'message_id' | 'payload' | 'applied_at' | 'created_at'
> & { message: { message_id_header: string | null; received_at: string } | null }

export const payloadOf = ({ payload }: Pick<EaAction, 'payload'>): JsonObject => jsonObject(payload)

/** Pages that show everything of it at once are not for these: each reply is read, and each missed mail looked at. */
export const canApplyAll = (kind: ActionKind, count: number): boolean =>
  count > 1 && kind !== 'flag_missed' && kind !== 'draft_reply' && kind !== 'calendar_event'

/** What the assistant may change of a contact. */
export const contactFieldNames = (t: Translate): Record<string, string> => ({
  phone: t('comms:ea.phone', 'phone'),
  last_name: t('comms:ea.lastName', 'last name'),
  job_title: t('comms:ea.jobTitle', 'job title'),
})

type ReplyDraft = { to: string; subject: string; text: string }

/** The reply that an action proposes. */
export function replyOf(action: Pick<EaAction, 'payload'>): ReplyDraft {
  const payload = payloadOf(action)
  const subject = jsonText(payload.subject)
  return {
    to: jsonText(payload.reply_to) || jsonText(payload.from_address),
    subject: /^re:/i.test(subject) ? subject : `Re: ${subject}`.trim(),
    text: jsonText(payload.draft_text),
  }
}

const minute = 60_000

/** "2h ago" */
export function formatAgo(time: string | null | undefined, t: Translate, now = Date.now()): string {
  if (!time) return ''
  const minutes = Math.max(0, Math.round((now - Date.parse(time)) / minute))
  if (minutes < 1) return t('comms:ea.justNow', 'just now')
  if (minutes < 60) return t('comms:ea.minutesAgo', '{{count}}m ago', { count: minutes })
  const hours = Math.round(minutes / 60)
  if (hours < 24) return t('comms:ea.hoursAgo', '{{count}}h ago', { count: hours })
  return t('comms:ea.daysAgo', '{{count}}d ago', { count: Math.round(hours / 24) })
}

/** Who wrote what: for whoever gets the task and has not read the mail. */
export function buildFollowUpDescription(action: EaAction, t: Translate): string {
  const payload = payloadOf(action)
  const from = [jsonText(payload.from_name), jsonText(payload.from_address)].filter(Boolean).join(', ')
  return [
    from && t('comms:ea.taskFrom', 'Email from {{from}}', { from }),
    jsonText(payload.subject) &&
      t('comms:ea.taskSubject', 'Subject: {{subject}}', { subject: jsonText(payload.subject) }),
  ]
    .filter(Boolean)
    .join('\n')
}
