/*
 * Builds the support desk of the sample workspace `halden`: tickets, replies, unsorted mail,
 * photos and an extra pipeline. Each builder takes `start`, whose `at` turns a day and a clock
 * time into a moment, and returns plain rows that the default export gathers under their table
 * names. Rows point at each other through `sampleId`, called again with the same text, so a
 * changed subject or name has to change wherever that text is spelled out. `afterwards` updates
 * tickets that `rows` supplies, so those have to be stored first.
 */
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * Short form of a current ticket, which `ticketRow` completes: without a value, priority becomes
 * `medium`, status `open` and channel `email`.
 */
type Ticket = {
  subject: string
  text: string
  from: [name: string, company: string]
  priority?: 'low' | 'high' | 'urgent'
  /**
   * `new` changes more than its own column: such a ticket has no first response and no events, and
   * it gets the photos as attachments.
   */
  status?: string
  /**
   * Day relative to the start, zero or negative here, and the time on that day. Keep the time
   * before 17:10, when the first answer is dated; the latest one here is 16:20.
   */
  asked: [day: number, clock: string]
  /** Nobody has taken it yet without a name. */
  by?: string
  channel?: string
}

/**
 * Stands in as the one who answers where a ticket has no `by`. The name is both printed in letters
 * and turned into a user id, so another spelling makes another id.
 */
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
    priority: 'urgent',
    asked: [-1, '07:15'],
    by: nadia,
  },
  {
    subject: 'Are the bowls oven-safe?',
    text: 'A guest asked whether the celadon bowls may go into the oven at 220 degrees.',
    from: ['Linnea Ek', 'Café Linnea'],
    asked: [-2, '06:40'],
    by: nadia,
    channel: 'instagram',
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
    subject: 'Vases for the spa are late',
    text: 'The vases were promised for last week. When do they come?',
    from: ['Tone Solvang', 'Solvang Bad'],
    priority: 'high',
    asked: [-14, '08:35'],
    by: nadia,
    channel: 'phone',
  },
]

/** A plate with a chip, and the box in which it came. */
const photos = [
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300"><path fill="#33548c" d="M0 0h400v300H0z"/><circle cx="170" cy="190" r="150" fill="#efe6d2"/><circle cx="170" cy="190" r="95" fill="none" stroke="#d9cdb2" stroke-width="6"/><path fill="#33548c" d="m238 42 40 22-12 32-44-22z"/></svg>`,
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300"><path fill="#c9a576" d="M0 0h400v300H0z"/><path fill="#a98550" d="M30 26h340v248H30z"/><g fill="#efe6d2"><circle cx="100" cy="95" r="46"/><circle cx="200" cy="95" r="46"/><circle cx="300" cy="95" r="46"/><circle cx="100" cy="205" r="46"/><circle cx="200" cy="205" r="46"/><circle cx="300" cy="205" r="46"/></g></svg>`,
]
/**
 * Key of a photo, counted from 1: index 0 gives `chipped-plates-1.svg`. The attachment refers to
 * this key and `files` stores the picture under it, so both have to get it from here.
 */
const photoOf = (index: number) => `${halden}/tickets/chipped-plates-${index + 1}.svg`

/**
 * Counts down, as the list runs from the newest ticket to the oldest: index 0 is TKT-1192, index
 * 10 is TKT-1182. Below follow TKT-1181 from `errors`, TKT-1180 to TKT-1001 from `solved`, and
 * TKT-1000, again from `errors`. A twelfth ticket would take TKT-1181 a second time unless the
 * 1192 rises, here and in `document_counters`.
 */
const numberOf = (index: number) => `TKT-${String(1192 - index)}`

function ticketRow({ subject, text, from, priority, asked, by, ...more }: Ticket, start: SampleStart, index: number) {
  const [name, company] = from
  // Looks at the status as written, before the default comes in: a ticket without one becomes
  // `open` and counts as answered.
  const isFresh = more.status === 'new'
  // The first response has the same 17:10 as the reply in `eventsOf`; change them together.
  // Without `by`, nobody is assigned and `overdue_told_at` is the moment of asking. For a ticket
  // that isn't fresh the last spread gets `false`, which adds no key. `size` counts characters,
  // which equals bytes only while the SVG text stays plain ASCII.
  return {
    id: sampleId(`Ticket ${subject}`),
    workspace_id: halden,
    ticket_number: numberOf(index),
    subject,
    description: text,
    status: more.status ?? 'open',
    priority: priority ?? 'medium',
    category: 'general',
    channel: more.channel ?? 'email',
    source: 'inbound_email',
    customer_name: name,
    contact_id: sampleId(name),
    company_id: sampleId(company),
    assigned_to: by ? sampleId(by) : null,
    created_at: start.at(...asked),
    first_response_at: isFresh ? null : start.at(asked[0], '17:10'),
    overdue_told_at: by ? null : start.at(...asked),
    ...(isFresh && {
      attachments: photos.map((photo, number) => ({
        filename: `plates-${number + 1}.svg`,
        size: photo.length,
        storage_key: photoOf(number),
        bucket: 'support-attachments',
      })),
    }),
  }
}

/**
 * Chosen by even or odd position in `tickets`, not by the question. Index 1, who wants an invoice
 * again, gets the second text, which fits; moving tickets around moves the answers, too.
 */
const answers = [
  'Thank you for writing. We look into it and come back to you today.',
  'Of course. I have sent it just now.',
]

/** The first answer to each ticket that somebody has taken, and what the customer wrote then. */
const eventsOf = ({ subject, from: [name], asked, by, status }: Ticket, start: SampleStart, index: number) => {
  // The status decides here, not `by`. It keeps the events in step with the row, where a `new`
  // ticket has no first response either.
  if (status === 'new') return []
  const row = { ticket_id: sampleId(`Ticket ${subject}`), workspace_id: halden }
  const first = name.split(' ')[0]
  // One reply on the evening of the question, and for each third ticket a thank-you the next
  // morning. Index 0 would qualify but is `new`, so the thanks belong to 3, 6 and 9: ticket 3,
  // asked on day -3, is answered that day at 17:10 and thanked for on day -2 at 06:20.
  return [
    {
      ...row,
      id: sampleId(`Answer to ${subject}`),
      event_type: 'reply',
      actor_user_id: sampleId(by ?? nadia),
      created_at: start.at(asked[0], '17:10'),
      payload: {
        to: name,
        body_text: `Hello ${first},\n\n${answers[index % 2]}\n\nBest regards,\n${by ?? nadia}`,
      },
    },
    ...(index % 3 === 0
      ? [
          {
            ...row,
            id: sampleId(`Thanks for ${subject}`),
            event_type: 'customer_message',
            actor_type: 'customer',
            created_at: start.at(asked[0] + 1, '06:20'),
            payload: { body_text: 'Thank you, that helps.' },
          },
        ]
      : []),
  ]
}

/**
 * `solved` walks through these in turn, and `aboutDelivery` counts on their places: 163, 170 and
 * 177 each leave 2 when divided by seven, which is the delivery question. An eighth entry at the
 * end would put other subjects behind 163 and 177.
 */
const solvedSubjects = [
  ['Two bowls of the wrong size', 'technical'],
  ['More time to pay', 'billing'],
  ['Where is our delivery?', 'general'],
  ['Glaze has small cracks', 'technical'],
  ['Please send the invoice again', 'billing'],
  ['Is the celadon back in stock?', 'general'],
  ['Could you engrave our logo?', 'feature_request'],
] as const

/** What was solved in the last half year: one ticket a day, quicker from month to month. */
const solved = (start: SampleStart) =>
  Array.from({ length: 180 }, (_, index) => {
    const [subject, category] = solvedSubjects[index % solvedSubjects.length]!
    // Steps of five through eleven tickets share no divisor, so each customer comes up once before
    // the first returns: indexes 0, 1, 2, 3 take tickets 0, 5, 10, 4.
    const { from } = tickets[(index * 5) % tickets.length]!
    // Runs from -195 to -16 and so ends before the oldest entry in `tickets`, asked on day -14.
    const day = index - 195
    // The first response takes 5 h 30 min for the first 90 tickets and 1 h 55 min after that; the
    // solution follows one to four days after the question, by `index % 4`. The last one, index
    // 179, is asked on day -16 and solved on day -12, so no solution lies after the start.
    return {
      id: sampleId(`Solved ticket ${index}`),
      workspace_id: halden,
      ticket_number: `TKT-${1001 + index}`,
      subject,
      description: `${subject}. Could you help us?`,
      status: index < 170 ? 'closed' : 'resolved',
      priority: (['medium', 'low', 'high', 'medium'] as const)[index % 4],
      category,
      channel: index % 5 === 0 ? 'phone' : 'email',
      customer_name: from[0],
      contact_id: sampleId(from[0]),
      company_id: sampleId(from[1]),
      assigned_to: sampleId(index % 3 === 0 ? 'Marco Conti' : nadia),
      created_at: start.at(day, '08:10'),
      first_response_at: start.at(day, index < 90 ? '13:40' : '10:05'),
      resolved_at: start.at(day + 1 + (index % 4), '11:30'),
      solution_told_at: start.at(day + 1 + (index % 4), '11:30'),
    }
  })

/** Of the mail to the support mailbox, what belongs to no ticket yet. */
const inbox = (start: SampleStart) =>
  [
    {
      name: 'Emma Lund',
      subject: 'Do you deliver to Tromsø?',
      text: 'We open a second place there in autumn.',
      day: 0,
    },
    { name: 'Karl Vik', subject: 'Chipped plates, two more', text: 'We found two more chipped ones today.', day: 0 },
    {
      name: 'Glaze Weekly',
      subject: 'New colours for autumn',
      text: 'Five colours that everybody talks about.',
      day: -1,
    },
  ].map(({ name, subject, text, day }, index) => ({
    id: sampleId(`Support inbox ${index}`),
    workspace_id: halden,
    message_id_header: `<inbox-${index}@halden.example>`,
    subject,
    from_name: name,
    from_address: `${name.split(' ')[0]?.toLowerCase()}@post.example`,
    body_text: text,
    received_at: start.at(day, index === 0 ? '07:20' : '06:45'),
    is_read: index === 2,
  }))

/** Tickets that ask for the same. */
const aboutDelivery = [
  'Ticket Vases for the spa are late',
  'Ticket Delivery before nine?',
  'Solved ticket 177',
  'Solved ticket 170',
  'Solved ticket 163',
]

/** An error that came back after it was fixed. */
const errors = (start: SampleStart) =>
  [
    { name: 'The price list cannot be opened', number: 'TKT-1181', status: 'on_hold', day: -1, by: 'Marco Conti' },
    { name: 'The price list could not be opened', number: 'TKT-1000', status: 'closed', day: -40, by: nadia },
  ].map(({ name, number, status, day, by }) => ({
    id: sampleId(name),
    workspace_id: halden,
    ticket_number: number,
    subject: `ERR-PRICES ${name}`,
    description: 'The shop answered with an error while a customer opened the price list.',
    status,
    priority: 'low',
    category: 'automated_error',
    channel: 'api',
    assigned_to: sampleId(by),
    created_at: start.at(day, '12:15'),
    first_response_at: start.at(day, '13:00'),
    resolved_at: status === 'closed' ? start.at(day + 1, '15:00') : null,
    custom_fields: { is_automated_error: true, error_fingerprint: 'price-list' },
  }))

/** What other customers of the product report about it: this workspace answers that. */
const reports = (start: SampleStart) =>
  [
    { name: 'Owen Tran', subject: 'The price list prints without its last column', feature: 'documents', day: -1 },
    { name: 'Zoë Clarke', subject: 'Could labels have two languages?', feature: 'create', day: -4 },
    { name: 'Zoë Clarke', subject: 'Invitations arrive an hour late', feature: 'settings', day: -6 },
  ].map(({ name, subject, feature, day }, index) => ({
    id: sampleId(`Report ${subject}`),
    workspace_id: halden,
    ticket_number: `TKT-P${index + 1}`,
    subject,
    description: `${subject}.`,
    status: 'open',
    priority: 'medium',
    category: 'feedback',
    channel: 'application',
    source: 'feedback',
    customer_name: name,
    customer_email: `${name.split(' ')[0]?.toLowerCase().replace('ë', 'e')}@fernhill.example`,
    created_at: start.at(day, '09:40'),
    custom_fields: {
      feature,
      reporter_workspace_id: sampleId('Fernhill Pottery'),
      reporter_workspace_name: 'Fernhill Pottery',
    },
  }))

/**
 * Name, colour and the ticket status each stage maps to. The order here becomes `sort_order`, and
 * `resolved` is what makes a stage terminal.
 */
const stages = [
  ['Asked', '#3b82f6', 'open'],
  ['Parcel under way', '#f59e0b', 'pending'],
  ['Checked', '#a855f7', 'in_progress'],
  ['Replaced', '#22c55e', 'resolved'],
] as const

export default sample({
  // `last_number` has to equal the highest number from `numberOf`; TKT-P1 to TKT-P3 from `reports`
  // stay outside that count. The audit log follows the closed error on day -40: its hours are a
  // `1` with 3 to 6 behind it, so 13:10 to 16:10, after the error came in at 12:15 and before it
  // is resolved the next day.
  rows: (start) => ({
    document_counters: [{ workspace_id: halden, prefix: 'ticket', last_number: 1192 }],
    hub_support_tickets: [
      ...tickets.map((ticket, index) => ticketRow(ticket, start, index)),
      ...solved(start),
      ...errors(start),
      ...reports(start),
    ],
    support_ticket_events: tickets.flatMap((ticket, index) => eventsOf(ticket, start, index)),
    support_inbound_emails: inbox(start),
    ticket_groups: [{ id: sampleId('Ticket group'), workspace_id: halden }],
    support_ciralo_audit_log: (['created', 'picked_up', 'fixed', 'released'] as const).map((ciralo_status, index) => ({
      id: sampleId(`Fix ${ciralo_status}`),
      workspace_id: halden,
      ticket_id: sampleId('The price list could not be opened'),
      ticket_number: 'TKT-1000',
      ticket_subject: 'ERR-PRICES The price list could not be opened',
      ciralo_status,
      created_at: start.at(-40, `1${3 + index}:10`),
    })),
    support_ciralo_jobs: [
      { ticket_id: sampleId('The price list could not be opened'), workspace_id: halden, ciralo_status: 'released' },
    ],
    support_ticket_links: [
      {
        ticket_id: sampleId('Ticket Vases for the spa are late'),
        workspace_id: halden,
        entity_type: 'project',
        entity_id: sampleId('Kiln maintenance'),
      },
    ],
  }),
  files: () =>
    photos.map((content, index) => ({
      bucket: 'support-attachments',
      name: photoOf(index),
      type: 'image/svg+xml',
      content,
      by: sampleId(nadia),
    })),
  async afterwards(sql) {
    // `aboutDelivery` holds the texts from which the ticket ids were made. A misspelt one matches
    // no row, and the update passes over it without an error.
    await sql.query('update hub_support_tickets set ticket_group_id = $1 where id = any ($2)', [
      sampleId('Ticket group'),
      aboutDelivery.map(sampleId),
    ])
    await sql.query('select seed_default_support_pipeline($1)', [halden])
    const pipeline = sampleId('Pipeline Returns')
    await sql.query(
      `insert into support_pipelines (id, workspace_id, name, description, sort_order) values ($1, $2, 'Returns', 'What comes back, and what we send instead', 1)`,
      [pipeline, halden],
    )
    // The pipeline goes in first because each stage carries its id. `Replaced` gets place 3 and,
    // mapping to `resolved`, is the only terminal stage.
    for (const [place, [name, color, status]] of stages.entries()) {
      await sql.query(
        `insert into support_pipeline_stages (id, pipeline_id, workspace_id, name, color, sort_order, is_terminal, maps_to_status)
         values ($1, $2, $3, $4, $5, $6, $7, $8)`,
        [sampleId(`Stage ${name}`), pipeline, halden, name, color, place, status === 'resolved', status],
      )
    }
    // Stage and status have to agree: `Checked` maps to `in_progress`, which is what this ticket
    // has in the list. The update comes after the loop so that the stage is there to point to.
    await sql.query('update hub_support_tickets set support_pipeline_stage_id = $1 where id = $2', [
      sampleId('Stage Checked'),
      sampleId('Ticket Replacement for a cracked lamp base'),
    ])
  },
})
