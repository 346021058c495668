import { readFileSync } from 'node:fs'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const [maya, jonas, priya, oskar] = ['Maya Okafor', 'Jonas Lind', 'Priya Raman', 'Oskar Nyman']

/** All of them are kept free for stories. */
const numbers: [number: string, country: string, name: string, person: string | null][] = [
  ['+442079460112', 'GB', 'London', maya],
  ['+442079460101', 'GB', 'London, sales', jonas],
  ['+442079460102', 'GB', 'London, marketing', priya],
  ['+12125550123', 'US', 'New York, shop', oskar],
  ['+442079460199', 'GB', 'London, spare', null],
]
const numberOf = (person: string) => numbers.find((one) => one[3] === person)?.[0] ?? numbers[0]![0]

/** People with whom the team talks, with the last digits of their numbers. */
const contacts: [name: string, company: string, number: string][] = [
  ['Henrik Dahl', 'Nordhem Living', '11'],
  ['Elsa Lindqvist', 'Lindqvist Hotels', '12'],
  ['Mats Haugen', 'Restaurant Havn', '13'],
  ['Ingrid Solberg', 'Nordhem Living', '10'],
  ['Erik Brevik', 'Brevik Shipping', '14'],
  ['Sara Norrby', 'Norra Kontor', '15'],
  ['Jon Aska', 'Restaurant Aska', '16'],
  ['Giulia Mori', 'Atelier Mori', '17'],
  ['Paolo Marés', 'Hotel Marés', '18'],
  ['Anna Fischer', 'Fischer & Daughters', '19'],
]

const lengths = [0, 400, 0, 662, 135, 288, 91, 551, 472, 204, 75, 318, 1025]
const outcomes = ['interested', null, 'wants_offer', null, 'not_now', null, null]
const notes = [
  'Glad about the March price. Wants the first delivery a week earlier',
  '',
  'Asks for samples of the moss glaze',
  'Decides after the board has met',
  '',
]

type Ending = { direction: string; status: string; type?: string }
const endings: Ending[] = [
  { direction: 'outbound', status: 'no_answer' },
  { direction: 'inbound', status: 'completed' },
  { direction: 'outbound', status: 'completed' },
  { direction: 'inbound', status: 'completed' },
  { direction: 'outbound', status: 'completed' },
  { direction: 'outbound', status: 'busy' },
  { direction: 'inbound', status: 'completed' },
  { direction: 'inbound', status: 'no_answer' },
]

/** What callers said after the tone. */
const messages: [file: string, seconds: number, day: number, clock: string, person: string, caller: string | null][] = [
  ['voice-crack', 10, -1, '17:58', jonas, 'Mats Haugen'],
  ['voice-bristol', 8, -1, '18:40', maya, null],
  ['voice-plates', 9, -5, '12:15', maya, 'Elsa Lindqvist'],
]

const unknownCaller = '+447700900187'
const contactOf = (name: string | null) => contacts.find(([known]) => known === name)

function call(person: string, contact: (typeof contacts)[number] | undefined, ending: Ending, at: string) {
  const [own, other] = [numberOf(person), contact ? `+467017406${contact[2]}` : unknownCaller]
  const isIn = ending.direction === 'inbound'
  return {
    workspace_id: halden,
    created_by: sampleId(person),
    type: 'call',
    ...ending,
    from_number: isIn ? other : own,
    to_number: isIn ? own : other,
    contact_id: contact ? sampleId(contact[0]) : null,
    company_id: contact ? sampleId(contact[1]) : null,
    created_at: at,
  }
}

/** With the messages they are sixty, over thirty days. */
function callRows(start: SampleStart) {
  return Array.from({ length: 57 }, (_, index) => {
    const day = -1 - Math.floor(index / 2)
    const ending = endings[index % endings.length]!
    const person = [maya, jonas, maya, priya, jonas][index % 5]!
    const hour = 15 - (index % 2) * 4
    const clock = `${String(hour).padStart(2, '0')}:${String((index * 17) % 60).padStart(2, '0')}`
    const isAnswered = ending.status === 'completed'
    return {
      ...call(person, contacts[(index * 3) % contacts.length], ending, start.at(day, clock)),
      id: sampleId(`Call ${index}`),
      duration_seconds: isAnswered ? lengths[index % lengths.length]! || 63 : null,
      outcome: isAnswered ? outcomes[index % outcomes.length]! : null,
      callback_notes: isAnswered ? notes[index % notes.length]! : null,
      callback_on: index === 4 ? start.day(0) : index === 12 ? start.day(4) : null,
    }
  })
}

export default sample({
  rows: (start) => ({
    user_phone_numbers: numbers.map(([phone_number, country_code, friendly_name, person], index) => ({
      id: sampleId(`Number ${phone_number}`),
      workspace_id: halden,
      phone_number,
      country_code,
      friendly_name,
      assigned_to: person && sampleId(person),
      is_primary: index === 0,
    })),
    tenant_telecom_kyc: [
      {
        id: sampleId('Business profile of Halden'),
        workspace_id: halden,
        legal_name: 'Halden Ceramics AS',
        business_type: 'Limited Liability Corporation',
        industry: 'MANUFACTURING',
        country: 'NO',
        use_description: 'Whether an order is ready, when it arrives, and where',
      },
    ],
    phone_ring_groups: [
      {
        id: sampleId('Ring group Shop'),
        workspace_id: halden,
        name: 'Shop',
        strategy: 'all',
        ring_seconds: 25,
        fallback_mode: 'voicemail',
      },
    ],
    phone_ring_group_members: [
      { member_user_id: sampleId(oskar) },
      { member_user_id: sampleId('Nadia Rossi') },
      { member_e164: '+447700900155', notify_sms: true },
    ].map((member, priority) => ({
      id: sampleId(`Shop rings ${priority}`),
      workspace_id: halden,
      ring_group_id: sampleId('Ring group Shop'),
      priority,
      ...member,
    })),
    hub_communication_logs: [
      ...callRows(start),
      ...messages.map(([file, duration_seconds, day, clock, person, caller]) => ({
        ...call(person, contactOf(caller), { direction: 'inbound', status: 'voicemail_left' }, start.at(day, clock)),
        id: sampleId(`Message ${file}`),
        type: 'voicemail',
        duration_seconds,
        recording_url: `${halden}/${sampleId(`Message ${file}`)}.webm`,
      })),
    ],
  }),
  /** Whoever calls the shop reaches one of those who work there. */
  afterwards: async (sql) => {
    const shop = [sampleId('Ring group Shop'), numberOf(oskar)]
    await sql.query('update phone_numbers set route_ring_group_id = $1 where phone_number = $2', shop)
  },
  files: () =>
    messages.map(([file, , , , person]) => ({
      bucket: 'call-recordings',
      name: `${halden}/${sampleId(`Message ${file}`)}.webm`,
      type: 'audio/webm',
      content: new Uint8Array(readFileSync(`backend/sample/meetings/media/${file}.webm`)),
      by: sampleId(person),
    })),
})
