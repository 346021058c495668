import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Ticket = {
  subject: string
  text: string
  from: [name: string, company: string]
  priority?: 'low' | 'high' | 'urgent'
  status?: string
  asked: [day: number, clock: string]
  /** Nobody has taken it yet without a name. */
  by?: string
  channel?: string
}

const nadia = 'Nadia Rossi'

/** What customers wait for. */
const tickets: Ticket[] = [
  {
    subject: 'Chipped plates in order 3108',
    text: 'Six of the forty plates arrived with chips at the rim. We open on Friday and need them.',
    from: ['Mats Haugen', 'Restaurant Havn'],
    priority: 'urgent',
    status: 'new',
    asked: [0, '07:50'],
  },
  {
    subject: 'Invoice address has changed',
    text: 'From this month on our invoices go to the new office. Could you send the last one again?',
    from: ['Erik Brevik', 'Brevik Shipping'],
    priority: 'high',
    asked: [-1, '07:15'],
    by: nadia,
  },
  {
    subject: 'Are the bowls oven-safe?',
    text: 'A guest asked whether the celadon bowls may go into the oven at 220 degrees.',
    from: ['Linnea Ek', 'Café Linnea'],
    asked: [-2, '06:40'],
    by: nadia,
  },
  {
    subject: 'One espresso cup short',
    text: 'The box says twelve, we counted eleven.',
    from: ['Ola Ro', 'Kaffehuset Ro'],
    asked: [-3, '11:05'],
    by: nadia,
  },
  {
    subject: 'Delivery before nine?',
    text: 'Our lobby is closed to vans after nine. Is an early delivery possible?',
    from: ['Paolo Marés', 'Hotel Marés'],
    status: 'pending',
    asked: [-4, '14:30'],
    by: 'Marco Conti',
  },
  {
    subject: 'Colour differs from the sample',
    text: 'The planters look greener than the sample from March. See the two pictures.',
    from: ['Sara Norrby', 'Norra Kontor'],
    priority: 'high',
    status: 'in_progress',
    asked: [-5, '09:45'],
    by: 'Aiko Maeda',
  },
  {
    subject: 'Care instructions in Italian',
    text: 'Do you have the leaflet about care in Italian, too?',
    from: ['Bruna Conti', 'Osteria Bruna'],
    priority: 'low',
    asked: [-6, '16:20'],
    by: nadia,
  },
  {
    subject: 'Can we visit the studio?',
    text: 'Twenty members would like to see how the plates are made.',
    from: ['Søren Krogh', 'Museum Nordhavn'],
    priority: 'low',
    status: 'pending',
    asked: [-8, '10:10'],
    by: nadia,
  },
  {
    subject: '釉薬のサンプルについて',
    text: '新しい釉薬のサンプルを二つ送っていただけますか。',
    from: ['Giulia Mori', 'Atelier Mori'],
    asked: [-9, '05:30'],
    by: 'Aiko Maeda',
  },
  {
    subject: 'Replacement for a cracked lamp base',
    text: 'One base cracked when it was mounted. We pay for a new one.',
    from: ['Kari Fjell', 'Pensjonat Fjell'],
    status: 'in_progress',
    asked: [-11, '12:00'],
    by: nadia,
  },
  {
    subject: 'Second copy of the receipt',
    text: 'We need the receipt of the studio mugs once more, for the auditor.',
    from: ['Ola Ro', 'Kaffehuset Ro'],
    priority: 'low',
    status: 'on_hold',
    asked: [-13, '15:25'],
    by: 'Elin Berg',
  },
  {
    subject: 'Vases for the spa are late',
    text: 'The vases were promised for last week. When do they come?',
    from: ['Tone Solvang', 'Solvang Bad'],
    priority: 'high',
    asked: [-14, '08:35'],
    by: nadia,
    channel: 'phone',
  },
]

function ticketRow({ subject, text, from, priority, asked, by, ...more }: Ticket, start: SampleStart, index: number) {
  const [name, company] = from
  return {
    id: sampleId(`Ticket ${subject}`),
    workspace_id: halden,
    ticket_number: `TKT-${String(1192 - index)}`,
    subject,
    description: text,
    status: more.status ?? 'open',
    priority: priority ?? 'medium',
    channel: more.channel ?? 'email',
    source: 'inbound_email',
    customer_name: name,
    contact_id: sampleId(name),
    company_id: sampleId(company),
    assigned_to: by ? sampleId(by) : null,
    created_at: start.at(...asked),
  }
}

export default sample({
  rows: (start) => ({ hub_support_tickets: tickets.map((ticket, index) => ticketRow(ticket, start, index)) }),
})
