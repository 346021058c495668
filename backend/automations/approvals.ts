import { randomUUID } from 'node:crypto'
import type { ToldRecord } from '~/packages/core/automations/catalogueItems'
import { writeValue } from '~/packages/core/automations/writeValue'
import {
  automationApp,
  AutomationProblem,
  type ActionCall,
  type AutomationRecord,
} from '~/backend/server/automations/automationApp'

const approval: AutomationRecord = {
  kind: 'approval',
  label: 'Approval',
  fields: [
    { key: 'subject', label: 'About', type: 'text' },
    {
      key: 'status',
      label: 'Answer',
      type: 'text',
      options: [
        { value: 'approved', label: 'Approved' },
        { value: 'rejected', label: 'Rejected' },
      ],
    },
    { key: 'asked_by', label: 'Asked by', type: 'text', value_source: 'members' },
    { key: 'decided_by', label: 'Decided by', type: 'text', value_source: 'members' },
    { key: 'reason', label: 'Reason', type: 'text' },
  ],
  told: { name: 'subject', facts: ['status', 'asked_by', 'decided_by', 'reason'] },
  read: `select approval_subject(a) as subject, a.status, r.display_name as asked_by, r.user_id as asked_by_id,
      d.display_name as decided_by, d.user_id as decided_by_id, a.rejection_reason as reason
    from workflow_approvals a left join profiles r on r.user_id::text = a.requested_by
      left join profiles d on d.user_id = coalesce(a.approved_by, a.rejected_by)
    where a.id = $1`,
}

/** What whoever decides is told of the record: its own name, and what its kind says is worth knowing. */
function toldOf({ recordKind, values }: Pick<ActionCall, 'recordKind' | 'values'>): ToldRecord | undefined {
  if (!recordKind) return undefined
  const { kind, fields, told } = recordKind
  const valueOf = (key: string) => writeValue(values[`${kind}.${key}`])
  const facts = fields
    .filter(({ key }) => told.facts.includes(key) && valueOf(key) !== '')
    .map(({ key, label, options, currency }) => {
      const option = options?.find(({ value }) => value === valueOf(key))
      if (option) return { label, value: option.label, isOurs: true }
      return { label, value: valueOf(key), ...(currency && { currency: valueOf(currency) }) }
    })
  return { name: valueOf(told.name), facts }
}

export default automationApp({
  name: 'Approvals',
  icon: 'stamp',
  order: 40,
  triggers: { 'approval.decided': { name: 'An approval is decided', icon: 'stamp', record: approval } },
  actions: {
    ask_approval: {
      name: 'Ask for an approval',
      icon: 'stamp',
      settings: [
        { key: 'assign_to', label: 'Who decides', type: 'people', required: true },
        { key: 'subject', label: 'What it is about', type: 'text' },
        { key: 'message', label: 'Message', type: 'long_text' },
      ],
      async run({ workspaceId, personId, automation, pool, record, recordKind, values: given, text }) {
        const chosen = new Set(pool.flatMap((one) => one.people))
        const people = [...chosen].filter((id) => id !== personId)
        if (people.length === 0) throw new AutomationProblem(chosen.size > 0 ? 'only_asker' : 'nobody_there')
        const id = randomUUID()
        const values = [
          id,
          workspaceId,
          record?.kind ?? 'automation',
          record?.id ?? null,
          personId,
          people,
          text('message') || null,
          JSON.stringify({ title: text('subject') || automation, record: toldOf({ recordKind, values: given }) }),
        ]
        return {
          record: { kind: 'approval', id },
          // Only the backend says who decides about what automations ask.
          afterwards: (service) =>
            service.query(
              `insert into workflow_approvals (id, workspace_id, entity_type, entity_id, approval_type, source_app, requested_by, created_by,
                 assign_to_type, approver_ids, assign_to_user_ids, message, trigger_context)
               values ($1, $2, $3, $4, 'automation', 'workflows', $5::uuid::text, $5::uuid, 'specific_users', $6, $6, $7, $8)`,
              values,
            ),
        }
      },
    },
  },
})
