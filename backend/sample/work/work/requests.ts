import { autumnGlazes } from '~/backend/sample/create/designs/autumnGlazes'
import { pictureOf } from '~/backend/sample/create/designs/pictureOf'
import type { Sql } from '~/backend/server/database/database'
import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const types: [name: string, description: string, answerHours: number, doneHours: number][] = [
  ['Photos', 'Pictures of new pieces for the shop and the press', 24, 120],
  ['Material', 'Clay, glazes, cartons and tools', 8, 72],
  ['Repair', 'Something in the studio or the shop does not work', 4, 48],
]

type Request = [title: string, type: string, from: string, to: string, status: string, day: number, priority?: string]

const requests: Request[] = [
  ['Pictures of the new planters', 'Photos', 'Oskar Nyman', 'Freya Holm', 'new', 0],
  ['Portraits for the fair badges', 'Photos', 'Priya Raman', 'Freya Holm', 'accepted', -2],
  ['Cut-outs of the cobalt bottle', 'Photos', 'Aiko Maeda', 'Freya Holm', 'completed', -9],
  ['Cartons for 12 bowls', 'Material', 'Marco Conti', 'Samir Haddad', 'new', -1],
  ['Celadon glaze, 20 litres', 'Material', 'Aiko Maeda', 'Samir Haddad', 'accepted', -3],
  ['Gloves in size M', 'Material', 'Ida Solheim', 'Marco Conti', 'closed', -15, 'low'],
  ['Kiln 2 heats too slowly', 'Repair', 'Tomas Novak', 'Bilal Khan', 'escalated', -4, 'high'],
  ['Light above the packing table', 'Repair', 'Marco Conti', 'Tomas Novak', 'rejected', -11, 'low'],
]

const after = (instant: string, hours: number) => new Date(Date.parse(instant) + hours * 3_600_000).toISOString()

export const requestTypeRows = () =>
  types.map(([name, description, sla_response_hours, sla_resolution_hours]) => ({
    id: sampleId(`Request type ${name}`),
    workspace_id: halden,
    name,
    description,
    default_priority: 'medium',
    sla_response_hours,
    sla_resolution_hours,
  }))

/** What colleagues have to know about pictures. */
export const requestFieldRows = () =>
  (
    [
      ['purpose', 'Purpose', 'text', null],
      ['ground', 'Ground', 'select', ['White', 'Oak', 'Studio']],
    ] as const
  ).map(([field_name, field_label, field_type, options_json], display_order) => ({
    id: sampleId(`Request field ${field_label}`),
    workspace_id: halden,
    request_type_id: sampleId('Request type Photos'),
    field_name,
    field_label,
    field_type,
    options_json: options_json && [...options_json],
    display_order,
  }))

export const requestRows = (start: SampleStart) =>
  requests.map(([title, typeName, from, to, status, day, priority = 'medium'], index) => {
    const [, , answerHours, doneHours] = types.find(([name]) => name === typeName)!
    const asked = start.at(day, '09:20')
    return {
      id: sampleId(`Request ${title}`),
      workspace_id: halden,
      request_number: `REQ-${String(index + 1).padStart(4, '0')}`,
      title,
      status: 'new',
      priority,
      impact: 'medium',
      request_source: 'manual',
      request_type_id: sampleId(`Request type ${typeName}`),
      ai_metadata: typeName === 'Photos' ? { custom_fields: { purpose: 'Shop and press', ground: 'White' } } : {},
      requested_by: sampleId(from),
      assigned_to: sampleId(to),
      requested_at: asked,
      accepted_at: ['new', 'rejected'].includes(status) ? null : after(asked, 2),
      sla_response_due_at: after(asked, answerHours),
      sla_deadline: after(asked, doneHours),
      created_by: sampleId(from),
      created_at: asked,
    }
  })

/** Where one of them went on, as a task. */
export const requestLinkRows = () => [
  {
    id: sampleId('Task of the request about kiln 2'),
    workspace_id: halden,
    request_id: sampleId('Request Kiln 2 heats too slowly'),
    linked_entity_type: 'task',
    linked_entity_id: sampleId('Task Change the heating coils of kiln 2'),
    created_by: sampleId('Bilal Khan'),
  },
]

/** Brings each request to where it stands, as whoever works on it does. */
export async function workOnRequests(sql: Sql) {
  const actAs = (claims?: object) =>
    sql.query(`select set_config('request.jwt.claims', $1, true)`, [claims ? JSON.stringify(claims) : ''])
  for (const [title, , , to, status] of requests.filter(([, , , , stands]) => stands !== 'new')) {
    const id = sampleId(`Request ${title}`)
    const steps = ['completed', 'closed'].includes(status) ? ['accepted', status] : [status]
    await actAs({ sub: sampleId(to), role: 'service_role' })
    for (const step of steps) await sql.query('update hub_work_requests set status = $2 where id = $1', [id, step])
  }
  await actAs()
  await sql.query(
    `update work_request_updates u set created_at = r.requested_at + case new_status when 'accepted' then interval '2 hours' else interval '1 day' end
     from hub_work_requests r where r.id = u.request_id and r.workspace_id = $1`,
    [halden],
  )
}

type Approval = {
  name: string
  app: string
  kind: [entity: string, approval: string]
  from: string
  approvers: string[]
  asked: number
  hours: number
  message: string
  /** What the preview shows of it. */
  facts?: Record<string, string | number | null>
}

const approvals: Approval[] = [
  {
    name: 'Autumn glazes',
    app: 'studio',
    kind: ['project', 'design_export'],
    from: 'Aiko Maeda',
    approvers: ['Maya Okafor'],
    asked: 0,
    hours: 72,
    message: 'The printer needs the poster today at 16:00',
    facts: { thumbnail_url: pictureOf(autumnGlazes[0]) },
  },
  {
    name: 'Retail launch, 14 stores',
    app: 'crm',
    kind: ['deal', 'deal_discount'],
    from: 'Jonas Lind',
    approvers: ['Maya Okafor', 'Elin Berg'],
    asked: -1,
    hours: 120,
    message: 'The March price for three more stores',
    facts: { deal_amount: 128000, deal_currency: 'EUR', deal_stage: 'Negotiation' },
  },
  {
    name: 'Glaze photography',
    app: 'dam',
    kind: ['asset', 'asset_share'],
    from: 'Freya Holm',
    approvers: ['Maya Okafor'],
    asked: -9,
    hours: 24,
    message: 'A magazine asks for the pictures',
  },
  {
    name: 'Wedding collection',
    app: 'sales',
    kind: ['deal', 'deal_discount'],
    from: 'Nadia Rossi',
    // The group Sales.
    approvers: ['Jonas Lind', 'Priya Raman', 'Nadia Rossi'],
    asked: -1,
    hours: 96,
    message: 'Five per cent off for paying at once',
    facts: { deal_amount: 9750, deal_currency: 'EUR', deal_stage: 'Proposal' },
  },
]

export const approvalRows = (start: SampleStart) =>
  approvals.map(({ name, app, kind: [entity_type, approval_type], from, approvers, asked, hours, message, facts }) => ({
    id: sampleId(`Approval ${name}`),
    workspace_id: halden,
    entity_type,
    entity_id: sampleId(name),
    approval_type,
    source_app: app,
    requested_by: sampleId(from),
    assign_to_type: 'specific_users',
    assign_to_user_ids: approvers.map(sampleId),
    approver_ids: approvers.map(sampleId),
    status: 'pending',
    message,
    timeout_hours: hours,
    expires_at: after(start.at(asked, '08:10'), hours),
    trigger_context: {
      title: name,
      requester_name: from,
      ...(entity_type === 'deal' && { deal_title: name }),
      ...facts,
    },
    created_by: sampleId(from),
    created_at: start.at(asked, '08:10'),
  }))
