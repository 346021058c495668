/*
 * Turns the raw status of a call into a look, a tone and words. `callStatusVariant` sorts the
 * status first and `callStatusTone` builds on it, while `callStatusText` looks up its words apart
 * from that. A new status therefore needs an entry both in a list of the variant and in `words`.
 */
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

/** A call goes on while it has one of these. */
export const ACTIVE_CALL_STATUSES = ['queued', 'ringing', 'in-progress', 'connected']

/** How a status looks, from what began to what went wrong. */
export function callStatusVariant(status: string | null): 'default' | 'secondary' | 'destructive' | 'outline' {
  // Null becomes an empty string, which stands in no list and so ends as outline.
  const known = (status ?? '').replace('no-answer', 'no_answer')
  if (['connected', 'answered', 'completed', 'voicemail_left'].includes(known)) return 'default'
  if (['queued', 'ringing', 'in-progress', 'initiated', 'callback_scheduled'].includes(known)) return 'secondary'
  if (['no_answer', 'busy', 'failed', 'canceled', 'declined'].includes(known)) return 'destructive'
  return 'outline'
}

/**
 * Keyed by what `callStatusVariant` can return, so a variant without a tone does not compile.
 */
const tones: Record<ReturnType<typeof callStatusVariant>, Tone> = {
  default: 'green',
  secondary: 'blue',
  destructive: 'red',
  outline: 'neutral',
}
export const callStatusTone = (status: string | null): Tone => tones[callStatusVariant(status)]

/**
 * Keys are compared after the replacement in `callStatusText`: 'no-answer' is found under
 * no_answer.
 */
const words: Record<string, Text> = {
  queued: text('calls:status.queued', 'Queued'),
  ringing: text('calls:status.ringing', 'Ringing'),
  'in-progress': text('calls:status.inProgress', 'In progress'),
  connected: text('calls:status.inProgress', 'In progress'),
  initiated: text('calls:status.initiated', 'Started'),
  callback_scheduled: text('calls:status.callback', 'To call back'),
  answered: text('calls:status.answered', 'Answered'),
  completed: text('calls:status.completed', 'Completed'),
  voicemail_left: text('calls:status.voicemail', 'Voicemail'),
  no_answer: text('calls:status.noAnswer', 'No answer'),
  busy: text('calls:status.busy', 'Busy'),
  failed: text('calls:status.failed', 'Failed'),
  canceled: text('calls:status.canceled', 'Cancelled'),
  declined: text('calls:status.declined', 'Declined'),
}

/**
 * Undefined for null or a status without words, so callers need something else to show.
 */
export const callStatusText = (status: string | null): Text | undefined =>
  words[(status ?? '').replace('no-answer', 'no_answer')]
