import { automationApp, type AutomationRecord } from '~/backend/server/automations/automationApp'

/** Without the reason: it stays between the person, their manager and HR. */
const leave: AutomationRecord = {
  kind: 'leave_request',
  label: 'Leave',
  fields: [
    { key: 'person', label: 'Person', type: 'text', value_source: 'members' },
    { key: 'first_day', label: 'First day', type: 'date' },
    { key: 'last_day', label: 'Last day', type: 'date' },
    {
      key: 'status',
      label: 'Status',
      type: 'text',
      options: [
        { value: 'pending', label: 'Pending' },
        { value: 'approved', label: 'Approved' },
        { value: 'rejected', label: 'Rejected' },
      ],
    },
  ],
  told: { name: 'person', facts: ['first_day', 'last_day'] },
  read: `select coalesce(p.display_name, e.legal_name) as person, l.user_id as person_id, l.start_date::text as first_day, l.end_date::text as last_day,
    l.status from leave_requests l left join profiles p on p.user_id = l.user_id left join employees e on e.id = l.employee_id where l.id = $1`,
}

export default automationApp({
  name: 'Leave',
  icon: 'calendar-off',
  order: 60,
  app: 'hr',
  triggers: {
    'request.submitted': { name: 'Somebody asks for leave', icon: 'calendar-off', record: leave },
    'request.approved': { name: 'Leave is approved', icon: 'calendar-off', record: leave },
    'request.rejected': { name: 'Leave is rejected', icon: 'calendar-off', record: leave },
  },
})
