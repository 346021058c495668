import type { Translate } from '~/packages/core/translations'
import { readSentence } from '~/packages/core/languages/readSentence'
import { text, type Text } from '~/packages/core/text'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Database } from '~/packages/db/database.types'

/**
 * The backend writes news in English, as it knows nobody's language. Here stand its sentences by what they tell of, and the
 * beginning of their kind: readers find them in their own language. Words of people stay as they are.
 */
export const noticeTexts: Record<string, Text[]> = {
  approval_: [
    text('notices:approvalWanted', '{{subject}} waits for your approval'),
    text('notices:approvalGiven', '{{name}} approved {{subject}}'),
    text('notices:approvalRefused', '{{name}} rejected {{subject}}'),
    text('notices:approvalLate', 'Nobody answered in time: {{subject}}'),
  ],
  app_request: [text('notices:appWanted', '{{name}} asks for {{app}}')],
  automation_stopped: [text('notices:automationStopped', '“{{name}}” was stopped')],
  calendar_: [
    text('notices:eventSoon', '{{title}} begins soon'),
    text('notices:eventInvitation', '{{name}} invites you to {{title}}'),
    text('notices:eventMoved', '{{name}} changed the time or place of {{title}}'),
    text('notices:eventWithoutYou', '{{name}} meets without you: {{title}}'),
    text('notices:eventCancelled', '{{name}} cancelled {{title}}'),
    text('notices:eventAccepted', '{{name}} comes to {{title}}'),
    text('notices:eventDeclined', '{{name}} cannot come to {{title}}'),
    text('notices:eventOtherTime', '{{name}} proposes another time for {{title}}'),
  ],
  chat_: [
    text('notices:messageIn', '{{name}} in #{{channel}}'),
    text('notices:messageLater', 'You wanted to come back to this message'),
  ],
  broadcast_mention: [text('notices:messageIn', '{{name}} in #{{channel}}')],
  connection_expired: [text('notices:connectionEnded', '{{service}} has to be connected again')],
  design_: [
    text('notices:designShared', '{{name}} shared “{{title}}” with you'),
    text('notices:designComment', '{{name}} commented on {{title}}'),
    text('notices:designApproved', '{{name}} approved {{title}}'),
    text('notices:designChanges', '{{name}} asked for changes to {{title}}'),
  ],
  envelope: [
    text('notices:signPlease', 'Please sign: {{title}}'),
    text('notices:signedByAll', 'All have signed: {{title}}'),
    text('notices:signedBy', '{{name}} has signed: {{title}}'),
    text('notices:signDeclined', '{{name}} has declined: {{title}}'),
    text('notices:signLate', 'Not signed in time: {{title}}'),
    text('notices:signNotSent', 'An envelope could not be sent: {{title}}'),
    text('notices:signNoCopy', '{{number}} people got no copy: {{title}}'),
  ],
  import_done: [text('notices:imported', 'Imported: {{name}}'), text('notices:importedBank', 'Bank lines from Xero')],
  invoice: [text('notices:paidTwice', '{{amount}} came by card for {{invoice}}, which was closed already')],
  member_request: [text('notices:joinWanted', '{{address}} asks to join {{workspace}}')],
  mention: [
    text('notices:mentionInNamed', '{{name}} mentioned you in “{{title}}”'),
    text('notices:mentionInSome', '{{name}} mentioned you in a {{kind}}'),
    text('notices:mentionIn', '{{name}} mentioned you in {{title}}'),
    text('notices:mentionOn', '{{name}} mentioned you on {{title}}'),
    text('notices:mention', '{{name}} mentioned you'),
  ],
  proposal: [
    text('notices:proposalOpened', 'Proposal opened: {{title}}'),
    text('notices:proposalSignedPart', 'Proposal signed ({{signed}} of {{all}}): {{title}}'),
    text('notices:proposalSigned', 'Proposal signed: {{title}}'),
    text('notices:proposalDeclined', 'Proposal declined: {{title}}'),
  ],
  recurring_invoice: [
    text('notices:invoiceComing', 'An invoice for {{customer}} comes on {{day}}'),
    text('notices:invoiceNotSent', '{{invoice}} was not sent'),
  ],
  task_: [
    text('notices:taskGiven', '{{name}} gave you a task'),
    text('notices:taskForGroup', '{{name}} asks your group for something'),
    text('notices:taskDue', 'A task is due soon'),
    text('notices:taskLater', 'You wanted to be reminded of this task'),
  ],
  ticket_: [
    text('notices:ticketLate', 'A ticket is past its time'),
    text('notices:ticketAnswer', 'A customer has answered'),
    text('notices:ticketYours', 'A ticket is yours now'),
    text('notices:ticketsYours', '{{number}} tickets are yours now'),
  ],
  work_request_: [
    text('notices:requestApproval', '{{name}} needs your approval'),
    text('notices:requestNew', '{{name}} asks you for something'),
    text('notices:requestApproved', '{{name}} approved your request'),
    text('notices:requestDeclined', '{{name}} declined your request'),
    text('notices:requestWaiting', 'A request is waiting for you'),
    text('notices:requestPassed', '{{name}} passed a request on to you'),
    text('notices:requestBegun', '{{name}} works on your request'),
    text('notices:requestDone', '{{name}} finished your request'),
  ],
}

/** The same for what stands below the title, where nobody wrote it. */
export const noticeDetails: Record<string, Text[]> = {
  approval_: [text('notices:approvalAgain', 'You can ask again')],
  automation_stopped: [text('notices:automationWhy', 'Open it to see why')],
  connection_expired: [
    text(
      'notices:connectionEndedText',
      'Until then nothing comes in from there. Connect it again and everything goes on.',
    ),
  ],
  import_done: [
    text('notices:importedAll', '{{added}} new, {{known}} already here, {{refused}} could not come in'),
    text('notices:importedKnown', '{{added}} new, {{known}} already here'),
    text('notices:importedNew', '{{added}} new'),
  ],
  invoice: [text('notices:paidTwiceText', 'If that is too much, pay it back at Stripe')],
  member_request: [
    text('notices:joinByLink', 'By the link "{{link}}"'),
    text('notices:joinByDomain', 'Addresses at {{domain}} may ask'),
  ],
}

/** "5 January" as the reader writes it. */
function writeDay(day: string, language: string): string {
  const time = Date.parse(`${day} 2000 UTC`)
  const format = new Intl.DateTimeFormat(language, { day: 'numeric', month: 'long', timeZone: 'UTC' })
  return Number.isNaN(time) ? day : format.format(time)
}

/** What the backend wrote for a kind of news, in the language of the reader. */
export function sayNotice(
  t: Translate,
  { language }: Reader,
  kind: string | null,
  words: string,
  texts = noticeTexts,
): string {
  const known = Object.entries(texts).flatMap(([start, some]) => (kind?.startsWith(start) ? some : []))
  for (const one of known) {
    const values = readSentence(one.english, words)
    if (values) return t(one.key, one.english, values.day ? { ...values, day: writeDay(values.day, language) } : values)
  }
  return words
}

export type Notice = Pick<Database['public']['Tables']['notifications']['Row'], 'type' | 'message' | 'details'>
/** The reader's language and, where a page does not know it by itself, their time zone. */
type Reader = { language: string; timeZone?: string }

/** When an event takes place, by the clock of the reader. A whole day is the same everywhere. */
function writeEventTime({ details }: Notice, { language, timeZone }: Reader): string | undefined {
  const { start_time, end_time, all_day, timezone } = jsonObject(details)
  const [start, end] = [Date.parse(jsonText(start_time)), Date.parse(jsonText(end_time))]
  if (Number.isNaN(start + end)) return undefined
  const format = all_day
    ? new Intl.DateTimeFormat(language, { dateStyle: 'medium', timeZone: jsonText(timezone) || 'UTC' })
    : new Intl.DateTimeFormat(language, { dateStyle: 'medium', timeStyle: 'short', timeZone })
  const time = format.formatRange(start, all_day ? end - 60_000 : end)
  // Whoever reads it elsewhere may be somewhere else by now.
  return timeZone && !all_day ? `${time} (${timeZone.replaceAll('_', ' ')})` : time
}

/** What stands below the title of news, in the language of the reader. */
export const sayNoticeDetail = (t: Translate, reader: Reader, notice: Notice): string =>
  writeEventTime(notice, reader) ?? sayNotice(t, reader, notice.type, notice.message ?? '', noticeDetails)
