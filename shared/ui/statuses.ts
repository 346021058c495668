import { text, type Text } from '~/packages/core/text'
import type { Tone } from './tones'

/** What a colour means: neutral has not started or ended without result, blue is under way, teal has a time, amber waits for someone, orange needs attention, red is late or refused, green is a good end, purple is on its way or made by AI. */
const statuses: Record<string, [Tone, Text]> = {
  draft: ['neutral', text('common:status.draft', 'Draft')],
  archived: ['neutral', text('common:status.archived', 'Archived')],
  cancelled: ['neutral', text('common:status.cancelled', 'Cancelled')],
  canceled: ['neutral', text('common:status.cancelled', 'Cancelled')],
  closed: ['neutral', text('common:status.closed', 'Closed')],
  inactive: ['neutral', text('common:status.inactive', 'Inactive')],
  refunded: ['neutral', text('common:status.refunded', 'Refunded')],
  expired: ['neutral', text('common:status.expired', 'Expired')],
  withdrawn: ['neutral', text('common:status.withdrawn', 'Withdrawn')],
  todo: ['neutral', text('common:status.todo', 'To do')],
  sent: ['blue', text('common:status.sent', 'Sent')],
  viewed: ['blue', text('common:status.viewed', 'Viewed')],
  open: ['blue', text('common:status.open', 'Open')],
  new: ['blue', text('common:status.new', 'New')],
  processing: ['blue', text('common:status.processing', 'Processing')],
  preparing: ['blue', text('common:status.preparing', 'Preparing')],
  running: ['blue', text('common:status.running', 'Running')],
  in_progress: ['blue', text('common:status.inProgress', 'In progress')],
  scheduled: ['teal', text('common:status.scheduled', 'Scheduled')],
  booked: ['teal', text('common:status.booked', 'Booked')],
  beta: ['teal', text('common:status.beta', 'Beta')],
  pending: ['amber', text('common:status.pending', 'Pending')],
  in_review: ['amber', text('common:status.inReview', 'In review')],
  awaiting_signature: ['amber', text('common:status.awaitingSignature', 'Awaiting signature')],
  trial: ['amber', text('common:status.trial', 'Trial')],
  paused: ['amber', text('common:status.paused', 'Paused')],
  needs_human: ['amber', text('common:status.needsHuman', 'Needs human')],
  escalated: ['orange', text('common:status.escalated', 'Escalated')],
  at_risk: ['orange', text('common:status.atRisk', 'At risk')],
  due_today: ['orange', text('common:status.dueToday', 'Due today')],
  overdue: ['red', text('common:status.overdue', 'Overdue')],
  failed: ['red', text('common:status.failed', 'Failed')],
  rejected: ['red', text('common:status.rejected', 'Rejected')],
  declined: ['red', text('common:status.declined', 'Declined')],
  lost: ['red', text('common:status.lost', 'Lost')],
  blocked: ['red', text('common:status.blocked', 'Blocked')],
  ready: ['green', text('common:status.ready', 'Ready')],
  paid: ['green', text('common:status.paid', 'Paid')],
  won: ['green', text('common:status.won', 'Won')],
  done: ['green', text('common:status.done', 'Done')],
  completed: ['green', text('common:status.completed', 'Completed')],
  approved: ['green', text('common:status.approved', 'Approved')],
  accepted: ['green', text('common:status.accepted', 'Accepted')],
  active: ['green', text('common:status.active', 'Active')],
  published: ['green', text('common:status.published', 'Published')],
  resolved: ['green', text('common:status.resolved', 'Resolved')],
  signed: ['green', text('common:status.signed', 'Signed')],
  shipped: ['purple', text('common:status.shipped', 'Shipped')],
  ai_handled: ['purple', text('common:status.aiHandled', 'AI handled')],
}

/** A status as it is stored, in any spelling of "In progress". One that is unknown reads as it was written. */
export function describeStatus(status: string): { tone: Tone; label?: Text; words: string } {
  const words = status.trim().replace(/[\s_-]+/g, ' ')
  const [tone, label] = statuses[words.toLowerCase().replaceAll(' ', '_')] ?? []
  return { tone: tone ?? 'blue', label, words: words.charAt(0).toUpperCase() + words.slice(1) }
}
