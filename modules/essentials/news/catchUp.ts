import { jsonObject } from '~/packages/db/jsonObject'
import { approvalAddress, approvalSubject, type Approval } from '~/shared/flow/approvals/approvals'
import { customerModuleOf, textOf, tierOf, type CustomerModule, type Notification, type Tier } from './notifications'

/** Something that waits for the person, besides notifications: an approval, or work that goes on in the background. */
export type Request = {
  id: string
  title: string
  subtitle: string
  kind: string
  status: string
  /** In per cent, where the work has a known length. */
  progress?: number
  createdAt: string
  href?: string
  fileUrl?: string
}

/** One entry of the feed, wherever it comes from. */
export type CatchUpItem = {
  id: string
  baselineTier: Tier
  sender: string
  title: string
  preview: string
  sortTs: string
  /** Named only to people who belong to several. */
  workspaceName?: string
} & ({ source: 'notification' | CustomerModule; ref: Notification } | { source: 'request'; ref: Request })

export function notificationItem(notification: Notification, workspaceNames: Map<string, string>): CatchUpItem {
  const module = customerModuleOf(notification)
  return {
    id: `${module ? 'growth' : 'notification'}:${notification.id}`,
    source: module ?? 'notification',
    baselineTier: tierOf(notification),
    sender: notification.title,
    title: '',
    preview: notification.message ?? '',
    sortTs: notification.created_at,
    workspaceName: workspaceNames.get(notification.workspace_id ?? ''),
    ref: notification,
  }
}

export function approvalRequest(approval: Approval): Request {
  const { requester_name } = jsonObject(approval.trigger_context)
  return {
    id: approval.id,
    kind: 'approval',
    title: approvalSubject(approval),
    subtitle: [textOf(requester_name), approval.message].filter(Boolean).join(': '),
    status: approval.status,
    createdAt: approval.created_at,
    href: approvalAddress(approval.id),
  }
}

export function requestItem(request: Request): CatchUpItem {
  const { id, title, subtitle, kind, status, progress, createdAt } = request
  const isMeasured = progress !== undefined && (kind === 'export' || status === 'running')
  return {
    id: `request:${id}`,
    source: 'request',
    baselineTier: kind === 'approval' ? 'urgent' : 'fyi',
    sender: title,
    title: subtitle,
    preview: isMeasured ? `${Math.round(progress)}%` : status.replaceAll('_', ' '),
    sortTs: createdAt,
    ref: request,
  }
}

/** What is asked of the person stands among the entries itself, so the news of it is left out. */
export function mergeItems(news: CatchUpItem[], requests: CatchUpItem[]): CatchUpItem[] {
  const asked = new Set(requests.map(({ ref }) => ref.id))
  const isTwice = (item: CatchUpItem) =>
    item.source !== 'request' && item.ref.type === 'approval_requested' && asked.has(item.ref.related_entity_id ?? '')
  return [...news.filter((item) => !isTwice(item)), ...requests]
}

/** Running work ends by itself, and an approval by a decision; all else is done when the person says so. */
export function canBeDone(item: CatchUpItem): boolean {
  if (item.source !== 'request') return true
  return item.ref.kind !== 'approval' && !['queued', 'running'].includes(item.ref.status)
}

export const tiers: Tier[] = ['urgent', 'important', 'fyi']

/** The feed in its groups, each with the newest first. */
export function groupItems(items: CatchUpItem[]): { tier: Tier; items: CatchUpItem[] }[] {
  // The database writes all times alike, so that they sort as texts: thousands of entries are sorted at every change.
  const newestFirst = items.toSorted((a, b) => (a.sortTs < b.sortTs ? 1 : -1))
  return tiers.map((tier) => ({ tier, items: newestFirst.filter((item) => item.baselineTier === tier) }))
}
