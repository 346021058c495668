import { automationApp, type AutomationRecord } from '~/backend/server/automations/automationApp'
import { priorities } from '~/backend/server/automations/priorities'

const statuses = [
  { value: 'new', label: 'New' },
  { value: 'open', label: 'Open' },
  { value: 'in_progress', label: 'In progress' },
  { value: 'pending', label: 'Pending' },
  { value: 'on_hold', label: 'On hold' },
  { value: 'resolved', label: 'Resolved' },
  { value: 'closed', label: 'Closed' },
]

const ticket: AutomationRecord = {
  kind: 'ticket',
  label: 'Ticket',
  fields: [
    { key: 'number', label: 'Number', type: 'text' },
    { key: 'subject', label: 'Subject', type: 'text' },
    { key: 'status', label: 'Status', type: 'text', options: statuses },
    { key: 'priority', label: 'Priority', type: 'text', options: priorities },
    { key: 'customer', label: 'Customer', type: 'text' },
    { key: 'email', label: 'Email of the customer', type: 'text' },
    { key: 'assignee', label: 'Assigned to', type: 'text', value_source: 'members' },
  ],
  told: { name: 'subject', facts: ['number', 'customer', 'priority', 'status'] },
  read: `select t.ticket_number as number, t.subject, t.status, t.priority, coalesce(t.customer_name, c.full_name) as customer,
      coalesce(t.customer_email, c.email) as email, a.display_name as assignee, t.assigned_to as assignee_id
    from hub_support_tickets t left join hub_contacts c on c.id = t.contact_id left join profiles a on a.user_id = t.assigned_to
    where t.id = $1`,
}

export default automationApp({
  name: 'Support',
  icon: 'life-buoy',
  order: 15,
  app: 'support',
  triggers: {
    'ticket.created': { name: 'A ticket comes in', icon: 'life-buoy', record: ticket },
    'ticket.status_changed': { name: 'A ticket’s status changes', icon: 'life-buoy', record: ticket },
    'ticket.assigned': { name: 'A ticket is given to somebody', icon: 'life-buoy', record: ticket },
  },
})
