import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import type { Json } from '~/packages/db/database.types'

const handover: Json[] = [
  { id: 'start', step_type: 'trigger', action_type: 'sales.deal.stage_changed', config: {} },
  {
    id: 'won',
    step_type: 'condition',
    action_type: 'condition',
    config: { conditions: [{ field: 'deal.stage', operator: 'equals', value: 'won' }] },
  },
  {
    id: 'task',
    step_type: 'action',
    action_type: 'create_task',
    config: {
      title: 'Plan the delivery of {{deal.name}}',
      project_id: sampleId('Nordhem launch'),
      assign_to: [{ type: 'group', group_id: sampleId('Group Sales') }],
      due_in_days: 2,
    },
  },
]

const thanks: Json[] = [
  { id: 'start', step_type: 'trigger', action_type: 'sales.contact.created', config: {} },
  {
    id: 'mail',
    step_type: 'action',
    action_type: 'send_mail',
    config: {
      to: '{{contact.email}}',
      subject: 'Good to meet you',
      body: 'Hello {{contact.name}},\n\nthank you for stopping by. Our price list is on its way.\n\nJonas',
    },
  },
]

const done = (place: string, step: string): Json => ({ place, step, status: 'completed' })

export default sample({
  rows: (start) => {
    const run = (automation: string, steps: Json[], day: number, clock: string, values: object) => ({
      id: sampleId(`Run of ${automation} ${day} ${clock}`),
      workspace_id: halden,
      automation_id: sampleId(automation),
      steps,
      created_at: start.at(day, clock),
      finished_at: start.at(day, clock),
      ...values,
    })
    const automation = (name: string, author: string, steps: Json[], is_active: boolean) => ({
      id: sampleId(name),
      workspace_id: halden,
      name,
      steps,
      is_active,
      acts_for: sampleId(author),
      created_by: sampleId(author),
      created_at: start.at(-60, '10:00'),
    })
    const [deliveries, greetings] = ['Plan deliveries of won deals', 'Thank people from the fair']
    const deal = (name: string) => ({ entity_type: 'deal', entity_id: sampleId(name) })
    return {
      flow_automations: [
        automation(deliveries, 'Maya Okafor', handover, true),
        automation(greetings, 'Jonas Lind', thanks, false),
      ],
      flow_automation_runs: [
        run(deliveries, handover, -3, '11:20', {
          ...deal('Sample order'),
          status: 'completed',
          results: [done('0', 'won'), done('1', 'task')],
        }),
        run(deliveries, handover, -5, '15:42', {
          ...deal('Retail launch, 14 stores'),
          status: 'skipped',
          results: [{ place: '0', step: 'won', status: 'skipped' }],
        }),
        run(deliveries, handover, -8, '09:05', {
          ...deal('Studio mugs, second run'),
          status: 'completed',
          results: [done('0', 'won'), done('1', 'task')],
        }),
        run(greetings, thanks, -9, '16:30', {
          status: 'failed',
          reason: 'no_address',
          results: [{ place: '0', step: 'mail', status: 'failed', reason: 'no_address' }],
        }),
      ],
    }
  },
})
