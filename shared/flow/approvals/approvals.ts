import { text, type Text } from '~/packages/core/text'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type Approval = Database['public']['Tables']['workflow_approvals']['Row']

export const approvalsAddress = '/essentials/flow/approvals'
export const approvalAddress = (id: string): string => `${approvalsAddress}/${id}`

/** As people read it: what nobody has looked at in time has expired, and so has a yes that held for some time only. */
export function approvalStatus({ status, expires_at }: Pick<Approval, 'status' | 'expires_at'>, now: Date): string {
  return (status === 'pending' || status === 'approved') && expires_at && Date.parse(expires_at) < now.getTime()
    ? 'expired'
    : status
}

export const isOpenApproval = (status: string): boolean => status === 'pending' || status === 'under_review'

/** The first of these facts that holds a text. */
export function firstFact(facts: object, keys: string[]): string | undefined {
  const values: Record<string, unknown> = { ...facts }
  return keys.map((key) => values[key]).find((value): value is string => typeof value === 'string' && value !== '')
}

const names = ['title', 'template_name', 'project_name', 'file_name', 'deal_title']

/** What it is about, by its name. */
export const approvalSubject = ({ trigger_context, message, entity_type }: Approval): string =>
  firstFact(jsonObject(trigger_context), names) ?? (message || entity_type)

type Profile = { displayName: string; email: string; avatarUrl: string }
export type ApprovalPeople = Map<string, Profile>

/** Who asks, as well as anybody knows. */
export function approvalRequesterLabel(
  { requested_by, trigger_context }: Pick<Approval, 'requested_by' | 'trigger_context'>,
  profile?: Pick<Profile, 'displayName' | 'email'>,
): string {
  const told = firstFact(jsonObject(trigger_context), ['requester_name', 'requester_display_name', 'actor_name'])
  const id = requested_by ?? 'Unknown'
  return profile?.displayName || profile?.email || told || (id.length > 12 ? `${id.slice(0, 8)}…` : id)
}

const types: Record<string, Text> = {
  design_export: text('essentials:approvals.designExport', 'Export a design'),
  design_download: text('essentials:approvals.designDownload', 'Download a design'),
  design_share: text('essentials:approvals.designShare', 'Share a design'),
  design_distribute: text('essentials:approvals.designDistribute', 'Post a design on other platforms'),
  design_duplicate: text('essentials:approvals.designDuplicate', 'Copy a design'),
  design_print: text('essentials:approvals.designPrint', 'Print a design'),
  deal_discount: text('essentials:approvals.dealDiscount', 'Give a discount'),
  bill: text('essentials:approvals.payBill', 'Pay a bill'),
  automation: text('essentials:approvals.goAhead', 'Go ahead'),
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

/** A person on an approval. Of somebody whom nobody knows the beginning of the id is left. */
export function describeApprovalPerson(id: string, userId: string, people: ApprovalPeople, ownLabel: string) {
  const { displayName = '', email = '', avatarUrl = '' } = people.get(id) ?? {}
  const isYou = id === userId
  return { name: isYou ? ownLabel : displayName || email || `User ${id.slice(0, 8)}…`, email, avatarUrl, isYou }
}

/** The inbox as a table, with its head. */
export function approvalRows(approvals: Approval[], people: ApprovalPeople): string[][] {
  const nameOf = (id: string) => people.get(id)?.displayName || people.get(id)?.email || id
  const head =
    'ID,Request,Status,Type,Bundle,Source app,Requester,Requester email,Assignees,Template / entity,Created at,Updated at'
  return [
    head.split(','),
    ...approvals.map((approval) => {
      const { id, message, entity_type, entity_id, requested_by, approver_ids } = approval
      const subject = firstFact(jsonObject(approval.trigger_context), names.slice(1, 4).concat('title')) ?? ''
      return [
        id,
        message || subject || `${entity_type} · ${entity_id ?? ''}`,
        approval.status,
        approval.approval_type,
        approval.bundle ?? '',
        approval.source_app ?? '',
        requested_by ? nameOf(requested_by) : '',
        people.get(requested_by ?? '')?.email ?? '',
        (approver_ids ?? []).map(nameOf).join('; '),
        subject,
        approval.created_at,
        approval.updated_at,
      ]
    }),
  ]
}
