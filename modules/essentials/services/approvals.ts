import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type Approval = {
  id: string
  entity_type: string
  entity_id: string | null
  approval_type: string
  status: string
  message: string | null
  requested_by: string | null
  approver_ids: string[] | null
  rejection_reason: string | null
  approved_by: string | null
  rejected_by: string | null
  approved_at: string | null
  rejected_at: string | null
  expires_at: string | null
  created_at: string
  trigger_context: Json | null
}

/** Nobody has answered yet. */
const openStatuses = new Set(['pending', 'under_review'])

/** Only what nobody has looked at runs out. */
export function approvalStatus({ status, expires_at }: Pick<Approval, 'status' | 'expires_at'>, now: Date): string {
  return status === 'pending' && expires_at && Date.parse(expires_at) < now.getTime() ? 'expired' : status
}

export type Desk = { userId: string; isAdmin: boolean; now: Date }

/** Those that wait for this person, the most pressing first, and everything else that they asked for or decided. */
export function sortApprovals(approvals: Approval[], { userId, isAdmin, now }: Desk) {
  const isOpen = (approval: Approval) => openStatuses.has(approvalStatus(approval, now))
  const isAsked = ({ approver_ids }: Approval) => (approver_ids?.length ? approver_ids.includes(userId) : isAdmin)
  const isMine = (approval: Approval) => approval.requested_by === userId || isAsked(approval)
  const waiting = approvals.filter((approval) => isOpen(approval) && isAsked(approval))
  return {
    waiting: waiting.toSorted((a, b) => (a.expires_at ?? '9').localeCompare(b.expires_at ?? '9')),
    others: approvals.filter((approval) => !waiting.includes(approval) && isMine(approval)),
  }
}

const firstNames = ['title', 'template_name', 'project_name', 'file_name', 'deal_title']

/** What it is about, by its name. */
export function approvalSubject({ trigger_context, message, entity_type }: Approval): string {
  const context = jsonObject(trigger_context)
  const named = firstNames.map((key) => context[key]).find((value) => typeof value === 'string' && value !== '')
  return typeof named === 'string' ? named : message || entity_type
}

const types: Record<string, Text> = {
  design_export: text('essentials:approvals.designExport', 'Export a design'),
  deal_discount: text('essentials:approvals.dealDiscount', 'Give a discount'),
  task_status: text('essentials:approvals.taskStatus', 'Move a task on'),
  asset_share: text('essentials:approvals.assetShare', 'Share files'),
  file_download: text('essentials:approvals.fileDownload', 'Download a file'),
  file_share: text('essentials:approvals.fileShare', 'Share a file'),
  file_print: text('essentials:approvals.filePrint', 'Print a file'),
}

/** What somebody wants to do; a type from elsewhere reads as it is written. */
export function approvalTypeLabel(type: string): Text {
  const words = type.replace(/[\s_-]+/g, ' ').trim()
  return types[type] ?? { key: '', english: words.charAt(0).toUpperCase() + words.slice(1) }
}
