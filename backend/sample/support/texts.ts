import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const [london, shop] = ['+442079460112', '+12125550123']

type Said = [by: 'customer' | 'AI' | 'Oskar Nyman', day: number, clock: string, words: string]
type Talk = {
  to: string
  from: string
  contact?: string
  holder?: string
  waits?: boolean
  isOver?: boolean
  said: Said[]
}

const talks: Talk[] = [
  {
    to: london,
    from: '+46701740613',
    contact: 'Mats Haugen',
    said: [
      ['customer', -1, '16:02', 'Hi, can the new plates go into the dishwasher?'],
      ['AI', -1, '16:02', 'Yes. Cups, bowls and plates are dishwasher-safe. Wash gold rims by hand.'],
      ['customer', -1, '16:05', 'Great, thanks. And into the oven?'],
      ['AI', -1, '16:05', 'Bowls and plates are oven-safe up to 220 degrees.'],
    ],
  },
  {
    to: london,
    from: '+447700900187',
    waits: true,
    said: [
      ['customer', 0, '06:48', 'Do you fire pots that others have made? I have 14 here, stoneware'],
      ['AI', 0, '06:48', 'I can’t answer that. A colleague will get back to you.'],
    ],
  },
  {
    to: shop,
    from: '+46701740616',
    contact: 'Jon Aska',
    holder: 'Oskar Nyman',
    said: [
      ['customer', -2, '10:31', 'Two of the soup bowls arrived with cracks. What now?'],
      ['AI', -2, '10:31', 'What arrives broken we replace at no cost, if we hear of it within ten days.'],
      ['customer', -2, '10:33', 'We need them on Friday already'],
      ['Oskar Nyman', -2, '10:52', 'Hi Jon, Oskar here. Two new ones leave today, so you have them tomorrow'],
      ['customer', -2, '10:55', 'You are the best!'],
    ],
  },
  {
    to: london,
    from: '+46701740618',
    contact: 'Paolo Marés',
    isOver: true,
    said: [
      ['customer', -12, '09:15', 'Which day does the delivery to Valencia arrive?'],
      ['AI', -12, '09:15', 'Deliveries within Europe take five to eight working days.'],
    ],
  },
]

const [linnea, studio] = ['linnea.ek', 'halden.ceramics']
/** What a customer wrote on Instagram, where it is a ticket, too. */
const posts = [
  [linnea, -2, '06:40', 'A guest asked whether the celadon bowls may go into the oven at 220 degrees.'],
  [studio, -2, '08:15', 'They may, Linnea. Let them cool down before they are washed.'],
  [linnea, -2, '08:21', 'Perfect, she will be happy'],
] as const

/** Customers who texted. Whose conversation each text is, the database finds out itself. */
export default sample({
  rows: (start) => ({
    hub_social_messages: posts.map(([sender_id, day, clock, message_text], index) => ({
      id: sampleId(`Post ${index} of Linnea`),
      workspace_id: halden,
      platform: 'instagram',
      external_id: `sample ${index}`,
      direction: sender_id === linnea ? 'inbound' : 'outbound',
      sender_id,
      recipient_id: sender_id === linnea ? studio : linnea,
      message_text,
      status: sender_id === linnea ? 'received' : 'sent',
      author_kind: sender_id === linnea ? 'customer' : 'user',
      author_user_id: sender_id === linnea ? null : sampleId('Nadia Rossi'),
      sent_at: start.at(day, clock),
    })),
  }),
  async afterwards(sql, start) {
    await sql.query(
      `update phone_numbers set is_sms_enabled = true, kb_collection_id = coalesce(kb_collection_id, $3)
       where workspace_id = $1 and phone_number = any ($2)`,
      [halden, [london, shop], sampleId('Wiki folder Care')],
    )
    await sql.query(
      `update hub_support_tickets set custom_fields = coalesce(custom_fields, '{}') || jsonb_build_object('social_sender_id', $2::text) where id = $1`,
      [sampleId('Ticket Are the bowls oven-safe?'), linnea],
    )
    for (const { to, from, contact, holder, waits = false, isOver = false, said } of talks) {
      const rows = said.map(([by, day, clock, words], index) => ({
        id: sampleId(`Text ${from} ${index}`),
        created_at: start.at(day, clock),
        created_by: by === 'Oskar Nyman' ? sampleId(by) : null,
        direction: by === 'customer' ? 'inbound' : 'outbound',
        status: by === 'customer' ? 'received' : 'delivered',
        from_number: by === 'customer' ? from : to,
        to_number: by === 'customer' ? to : from,
        transcript: words,
        ai_handled: by === 'AI',
      }))
      // oxlint-disable-next-line no-await-in-loop -- one conversation follows the other
      await sql.query(
        `insert into hub_communication_logs (id, workspace_id, type, created_at, created_by, direction, status, from_number, to_number,
           transcript, ai_handled, contact_id)
         select id, $1, 'sms', created_at, created_by, direction, status, from_number, to_number, transcript, ai_handled, $2
         from jsonb_to_recordset($3) said (id uuid, created_at timestamptz, created_by uuid, direction text, status text, from_number text,
           to_number text, transcript text, ai_handled boolean)
         order by created_at on conflict (id) do nothing`,
        [halden, contact ? sampleId(contact) : null, JSON.stringify(rows)],
      )
      // oxlint-disable-next-line no-await-in-loop -- one conversation follows the other
      await sql.query(
        `update sms_threads set wants_person = $3, is_archived = $4, taken_over_by = $5::uuid, ai_enabled = $5::uuid is null
         where workspace_id = $1 and external_number = $2`,
        [halden, from, waits, isOver, holder ? sampleId(holder) : null],
      )
    }
  },
})
