import { jsonObject } from '~/packages/db/jsonObject'
import { firstFact, type Approval, type ApprovalPeople } from './approvals'

const names = ['template_name', 'project_name', 'file_name', 'title']

/** The inbox as a table, with its head. */
export function approvalRows(approvals: Approval[], people: ApprovalPeople): string[][] {
  const nameOf = (id: string) => people.get(id)?.displayName || people.get(id)?.email || id
  const head =
    'ID,Request,Status,Type,Bundle,Source app,Requester,Requester email,Assignees,Template / entity,Created at,Updated at'
  return [
    head.split(','),
    ...approvals.map((approval) => {
      const { id, message, entity_type, entity_id, requested_by, approver_ids } = approval
      const subject = firstFact(jsonObject(approval.trigger_context), names) ?? ''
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
