import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const pia = sampleId('Bot Pia')
const own = { workspace_id: halden }
const folders = ['Care', 'Orders']

/** What happened on each of the last days: opened chats, leads, messages, pages seen. */
const days = [
  [6, 0, 14, 118],
  [9, 1, 22, 141],
  [4, 0, 9, 97],
  [3, 0, 5, 62],
  [8, 1, 19, 133],
  [11, 2, 31, 158],
  [7, 0, 16, 126],
  [10, 1, 24, 149],
  [5, 0, 12, 102],
  [4, 1, 8, 71],
  [12, 2, 35, 167],
  [9, 1, 21, 144],
  [13, 2, 38, 172],
  [5, 0, 11, 64],
] as const

const asked = [
  ['Are the bowls oven-safe?', 9],
  ['How long does delivery take?', 7],
  ['Do you ship to Denmark?', 5],
  ['Can I put the cups into the dishwasher?', 4],
  ['What if a plate arrives broken?', 3],
  ['Do you make plates with our logo?', 2],
] as const

type Visitor = [place: string, country: string, page: string, name?: string]
const visitors: Visitor[] = [
  ['Oslo', 'Norway', '/tableware', 'Ingrid Solberg'],
  ['Copenhagen', 'Denmark', '/delivery'],
  ['Bergen', 'Norway', '/tableware/fjord'],
  ['Stockholm', 'Sweden', '/care'],
  ['Oslo', 'Norway', '/', 'Henrik Dahl'],
  ['Hamburg', 'Germany', '/tableware/dune'],
  ['Trondheim', 'Norway', '/shops'],
  ['Gothenburg', 'Sweden', '/delivery'],
]

const conversation = (start: SampleStart) => {
  const clock = (seconds: number) =>
    new Date(Date.parse(start.at(0, '09:41')) + seconds * 1000).toLocaleTimeString('en-US', {
      hour: '2-digit',
      minute: '2-digit',
      second: '2-digit',
      timeZone: 'Europe/Oslo',
    })
  return [
    `[${clock(4)}] Visitor: Hi, are the bowls oven-safe?`,
    `[${clock(7)}] AI: Bowls and plates are oven-safe up to 220 degrees.\n \n Source: Using our tableware`,
    `[${clock(48)}] Visitor: Good. We run a café and need 60 of them in moss. Can I talk to somebody about that?`,
    `[${clock(51)}] AI: I found nothing about that in what I know. A colleague can help you: leave your email address here, and we get back to you.`,
  ].join('\n')
}

/** Who answers on the website, and what came of it. */
export default sample({
  rows: (start) => ({
    ai_bots: [
      {
        ...own,
        id: pia,
        name: 'Pia',
        is_default: true,
        config: { instructions: 'Friendly and brief. Offer a visit to the studio where it fits.' },
        created_by: sampleId('Nadia Rossi'),
        created_at: start.at(-40, '10:00'),
      },
    ],
    ai_bot_knowledge_sources: folders.map((name) => ({
      ...own,
      id: sampleId(`Pia answers from ${name}`),
      bot_id: pia,
      source_type: 'kb_folder',
      reference_id: sampleId(`Wiki folder ${name}`),
    })),
    ai_bot_daily_stats: days.map(([widget_opens, leads_captured, messages_sent, page_views], index) => ({
      ...own,
      id: sampleId(`Pia, day ${index}`),
      bot_id: pia,
      day: start.day(index - days.length + 1),
      widget_opens,
      leads_captured,
      messages_sent,
      page_views,
    })),
    ai_bot_visitors: visitors.map(([city, country, page, name], index) => ({
      ...own,
      id: sampleId(`Visitor ${index} of Pia`),
      bot_id: pia,
      visitor_id: sampleId(`Browser ${index}`),
      contact_name: name,
      contact_id: name && sampleId(name),
      city,
      country,
      page_views: 2 + ((index * 3) % 7),
      first_seen_at: start.at(-index - 3, '11:20'),
      last_seen_at: start.at(-index, '09:30'),
      last_page_url: `https://halden.example${page}`,
      utm_source: index % 3 === 1 ? 'newsletter' : null,
    })),
    ai_bot_events: asked.flatMap(([question, count]) =>
      Array.from({ length: count }, (_, index) => ({
        ...own,
        id: sampleId(`${question} ${index}`),
        bot_id: pia,
        event_type: 'message_sent',
        metadata: { user_message: question },
        created_at: start.at(-index - 1, '12:15'),
      })),
    ),
    hub_communication_logs: [
      {
        ...own,
        id: sampleId('Chat about bowls'),
        type: 'webchat',
        direction: 'inbound',
        status: 'in-progress',
        ai_handled: true,
        transcript: conversation(start),
        metadata: { agent_name: 'Pia', bot_id: pia, wants_person: true },
        created_at: start.at(0, '09:41'),
        updated_at: new Date().toISOString(),
      },
    ],
  }),
  async afterwards(sql) {
    await sql.query(
      `update workspaces set webchat_site_token = $2, webchat_allowed_origins = $3, webchat_welcome_message = $4 where id = $1`,
      [
        halden,
        sampleId('Site token').replaceAll('-', ''),
        ['https://halden.example'],
        'Hello! Ask me about our tableware, delivery or returns.',
      ],
    )
  },
})
