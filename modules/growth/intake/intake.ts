import { text, type Text } from '~/packages/core/text'

/** Why a mail is no request for the sales team, by rule or because somebody said so. */
export const dismissReasons: Record<string, Text> = {
  own_mail: text('crm:salesIntake.inbox.reason.ownMail', 'From a colleague'),
  newsletter: text('crm:salesIntake.inbox.reason.newsletter', 'Newsletter'),
  automatic: text('crm:salesIntake.inbox.reason.automatic', 'Sent automatically'),
  spam: text('crm:salesIntake.inbox.reason.spam', 'Spam'),
  known_customer: text('crm:salesIntake.inbox.reason.known', 'Has an open deal'),
  no_request: text('crm:salesIntake.inbox.reason.noRequest', 'Asks for nothing'),
  not_for_us: text('crm:salesIntake.inbox.reason.notForUs', 'Not for us'),
  duplicate: text('crm:salesIntake.inbox.reason.duplicate', 'Asked twice'),
}

/** What people choose from; the others are found by rule. */
export const chosenReasons = ['not_for_us', 'no_request', 'duplicate', 'spam'] as const

/** "known_customer: Retail launch" as its reason and a detail. */
export function readReason(error: string | null): { reason?: Text; detail?: string } {
  const colon = (error ?? '').indexOf(':')
  const code = (colon < 0 ? (error ?? '') : error!.slice(0, colon)).trim()
  const detail = colon < 0 ? '' : error!.slice(colon + 1).trim()
  return { reason: Object.hasOwn(dismissReasons, code) ? dismissReasons[code] : undefined, detail: detail || undefined }
}

export const confidenceTone = (value: number) => (value >= 0.8 ? 'green' : value >= 0.5 ? 'amber' : 'neutral')
