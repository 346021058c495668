import { colon } from '~/packages/core/languages/colon'
import { jsonObject } from '~/packages/db/jsonObject'
import type { OfferedItem } from '~/shared/catchUp/catchUpOffers'
import type { Tier } from '~/shared/catchUp/priority'
import { approvalAddress, approvalSubject, type Approval } from '~/shared/flow/approvals/approvals'
import { customerModuleOf, textOf, tierOf, type CustomerModule, type Notification } from './notifications'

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
  /** Why it stands there, in a few words. */
  reason?: string
  /** Among others of its group; those without stand below. */
  score?: number
  /** Notices that tell of the same, and are done with it. */
  notices?: string[]
} & (
  | { source: 'notification' | CustomerModule; ref: Notification }
  | { source: 'request'; ref: Request }
  | { source: 'offer'; ref: OfferedItem }
)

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
    subtitle: [textOf(requester_name), approval.message].filter(Boolean).join(colon()),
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

export const noticeOf = (item: CatchUpItem): Notification | undefined =>
  item.source === 'offer' || item.source === 'request' ? undefined : item.ref

export const offeredItem = (offer: OfferedItem): CatchUpItem => ({
  id: `offer:${offer.id}`,
  source: 'offer',
  baselineTier: offer.priority.tier,
  score: offer.priority.score,
  sender: offer.sender,
  title: offer.title,
  preview: offer.preview ?? '',
  reason: offer.reason,
  sortTs: offer.at,
  ref: offer,
})
