export type Tier = 'urgent' | 'important' | 'fyi'

export type PriorityScore = { score: number; tier: Tier }

const urgentFrom = 70
const importantFrom = 35
const soonMinutes = 15
const hour = 3_600_000

/** Mail that wants nothing of anybody, however new it is. */
const passiveCategories = ['newsletter', 'notification', 'spam']
export const isPassive = (category: string | null | undefined): boolean => passiveCategories.includes(category ?? '')

const tierFromScore = (score: number): Tier =>
  score >= urgentFrom ? 'urgent' : score >= importantFrom ? 'important' : 'fyi'

/** What an entry without points of its own counts as among others of its group. */
export const leastScore: Record<Tier, number> = { urgent: urgentFrom, important: importantFrom, fyi: 0 }

type InboxItem = {
  /** The person is among those it was written to. */
  directToMe?: boolean
  knownContact?: boolean
  unread?: boolean
  aiPriority?: string | null
  hasQuestionOrDeadline?: boolean
  needsReply?: boolean
  /** In milliseconds since it came. */
  ageMs?: number
  aiCategory?: string | null
}

/** How much a mail matters. */
export function scoreInboxItem(item: InboxItem): PriorityScore {
  const { ageMs = -1 } = item
  const score =
    (item.directToMe ? 30 : 0) +
    (item.knownContact ? 25 : 0) +
    (item.unread ? 15 : 0) +
    (item.aiPriority === 'high' ? 30 : item.aiPriority === 'medium' ? 15 : 0) +
    (item.hasQuestionOrDeadline ? 20 : 0) +
    (item.needsReply ? 20 : 0) +
    (ageMs < 0 || ageMs >= 24 * hour ? 0 : ageMs < hour ? 15 : 5)
  return { score, tier: isPassive(item.aiCategory) ? 'fyi' : tierFromScore(score) }
}

type EventItem = {
  isPast?: boolean
  /** Negative once it has begun. */
  minutesToStart?: number
  isInvite?: boolean
  inviteStatus?: string
  isToday?: boolean
  isAllDayToday?: boolean
  isOrganizer?: boolean
  hasMeetingLink?: boolean
}

/** How much an event matters. */
export function scoreCalendarEvent(event: EventItem): PriorityScore {
  if (event.isPast) return { score: 0, tier: 'fyi' }
  const { minutesToStart = -1, isToday = false } = event
  const isSoon = minutesToStart >= 0 && minutesToStart <= soonMinutes
  const isOpen = event.isInvite && event.inviteStatus === 'pending'
  const floor = Math.max(isSoon ? 70 : 0, isOpen ? (isToday ? 70 : 35) : 0, isToday || event.isAllDayToday ? 35 : 0)
  const score = floor + (event.isOrganizer && isToday ? 10 : 0) + (event.hasMeetingLink && isSoon ? 10 : 0)
  return { score, tier: tierFromScore(score) }
}

/** How much a task matters: by its day, and by what people say of it. `daysLeft` is negative for a late one. */
export function scoreTask({ daysLeft, priority }: { daysLeft?: number; priority: string | null }): PriorityScore {
  const byDay = daysLeft === undefined || daysLeft > 0 ? 0 : daysLeft < 0 ? 70 : 50
  const score = byDay + (priority === 'urgent' ? 35 : priority === 'high' ? 20 : 0)
  return { score, tier: tierFromScore(score) }
}
