import { jsonObject } from '~/packages/db/jsonObject'
import { leastScore, type Tier } from '~/shared/catchUp/priority'
import { noticeOf, type CatchUpItem } from './catchUp'
import { textOf, type Notification } from './notifications'

/** The record that a notice only announces, which stands among the entries itself while it waits. */
function announcedBy({ type, related_entity_id, details, link }: Notification): string {
  if (type === 'approval_requested' || type === 'task_assigned') return related_entity_id ?? ''
  if (type === 'calendar_invite') return textOf(jsonObject(details).event_id)
  return type === 'contact_answered' ? (new URLSearchParams(link?.split('?')[1]).get('message') ?? '') : ''
}

/** What is asked of the person stands among the entries itself, so the news of it is left out, and done with it. */
export function mergeItems(news: CatchUpItem[], requests: CatchUpItem[], offers: CatchUpItem[] = []): CatchUpItem[] {
  const asked = new Set([...requests, ...offers].map(({ ref }) => ref.id))
  const told = new Map<string, string[]>()
  const left = news.filter((item) => {
    const notice = noticeOf(item)
    const record = notice ? announcedBy(notice) : ''
    if (!asked.has(record)) return true
    told.set(record, [...(told.get(record) ?? []), item.ref.id])
    return false
  })
  const withNotices = (item: CatchUpItem) => {
    const notices = told.get(item.ref.id)
    return notices ? { ...item, notices } : item
  }
  return [...left, ...requests, ...offers.map(withNotices)]
}

/** Running work ends by itself, and an approval by a decision; all else is done when the person says so. */
export function canBeDone(item: CatchUpItem): boolean {
  if (item.source === 'offer') return item.ref.actions.some(({ shortcut }) => shortcut === doneKey)
  if (item.source !== 'request') return true
  return item.ref.kind !== 'approval' && !['queued', 'running'].includes(item.ref.status)
}

/** The key of the action by which one is done with an entry. */
export const doneKey = 'E'

export const tiers: Tier[] = ['urgent', 'important', 'fyi']

const scoreOf = ({ score, baselineTier }: CatchUpItem) => score ?? leastScore[baselineTier]

/** The feed in its groups, each with what matters most first, and of the same weight the newest. */
export function groupItems(items: CatchUpItem[]): { tier: Tier; items: CatchUpItem[] }[] {
  // The database writes all times alike, so that they sort as texts: thousands of entries are sorted at every change.
  const inOrder = items.toSorted((a, b) => scoreOf(b) - scoreOf(a) || (a.sortTs < b.sortTs ? 1 : -1))
  return tiers.map((tier) => ({ tier, items: inOrder.filter((item) => item.baselineTier === tier) }))
}
