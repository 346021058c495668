import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const studio = '+4722418000'
const pia = sampleId('Voice agent Pia')

type Call = {
  who: string
  company: string
  number: string
  day: number
  clock: string
  seconds: number
  summary: string
  /** The agent begins, then both take turns. */
  said: string[]
  takenBy?: string
}

const hello = 'Halden Ceramics, this is Pia, the studio’s AI assistant. How can I help?'

const calls: Call[] = [
  {
    who: 'Mats Haugen',
    company: 'Restaurant Havn',
    number: '13',
    day: -1,
    clock: '14:20',
    seconds: 74,
    summary: 'Six plates came with chips. New ones go out, and eight more are wanted at the March price.',
    said: [
      hello,
      'Hi, Mats from Havn. It’s about the six plates that came with chips.',
      'I see them, from order 3108. Six new ones reach you tomorrow before ten.',
      'Good. We have eight more guests on Friday. Can you add eight plates?',
      'Yes. Eight dinner plates come to —',
      'At the March price, please. Jonas promised me that.',
      'I can’t confirm a price from March myself. I can ask Jonas to call you today.',
    ],
  },
  {
    who: 'Jon Aska',
    company: 'Restaurant Aska',
    number: '16',
    day: -1,
    clock: '11:20',
    seconds: 31,
    summary: 'Asked for the opening hours on Saturday.',
    said: [hello, 'Are you open on Saturday?', 'Yes, the shop is open from ten to four.', 'Thanks, bye.'],
  },
  {
    who: 'Elsa Lindqvist',
    company: 'Lindqvist Hotels',
    number: '12',
    day: -2,
    clock: '10:47',
    seconds: 205,
    summary: 'A delivery is late. Nadia took over and found it.',
    said: [hello, 'Our bowls should have been here yesterday.', 'I am sorry. A colleague looks into it with you now.'],
    takenBy: 'Nadia Rossi',
  },
  {
    who: 'Giulia Mori',
    company: 'Atelier Mori',
    number: '17',
    day: -3,
    clock: '10:05',
    seconds: 58,
    summary: 'Wants an offer for forty espresso cups in moss.',
    said: [
      hello,
      'I need forty espresso cups, in the moss glaze.',
      'Lovely. Somebody sends you an offer today. May they write to your usual address?',
      'Yes, please.',
    ],
  },
]

const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

const row = (call: Call, start: SampleStart) => ({
  id: sampleId(`AI call ${call.who}`),
  workspace_id: halden,
  type: 'call',
  direction: 'inbound',
  status: 'completed',
  from_number: `+467017406${call.number}`,
  to_number: studio,
  contact_id: sampleId(call.who),
  company_id: sampleId(call.company),
  ai_handled: !call.takenBy,
  summary: call.summary,
  duration_seconds: call.seconds,
  transcript: JSON.stringify(
    call.said.map((content, index) => ({
      role: index % 2 === 0 ? 'assistant' : 'user',
      content,
      timestamp: clock(3 + index * 8),
    })),
  ),
  metadata: {
    agent_id: pia,
    agent_name: 'Pia',
    ...(call.takenBy && {
      human_takeover: { taken_over_by: sampleId(call.takenBy), taken_over_by_name: call.takenBy },
    }),
  },
  created_at: start.at(call.day, call.clock),
})

/** The studio's Norwegian number, which a voice agent answers. */
export default sample({
  rows: (start) => ({
    workspace_voice_agents: [
      {
        id: pia,
        workspace_id: halden,
        name: 'Pia',
        description: 'Answers the studio’s number',
        config: {
          agent_role: 'receptionist',
          language: 'en',
          languages: ['en', 'no'],
          first_message: hello,
          agent_personality: 'Friendly and brief. Knows about clay, and never promises prices.',
          stability: 0.5,
          similarity_boost: 0.75,
          confidence_threshold: 0.6,
        },
      },
    ],
    user_phone_numbers: [
      {
        id: sampleId(`Number ${studio}`),
        workspace_id: halden,
        phone_number: studio,
        country_code: 'NO',
        friendly_name: 'Studio',
        // Where no voice agent can be reached she answers.
        assigned_to: sampleId('Elin Berg'),
      },
    ],
    hub_communication_logs: calls.map((call) => row(call, start)),
  }),
  afterwards: async (sql) => {
    await sql.query(
      `insert into workspace_ai_settings (workspace_id, default_voice_agent_id) values ($1, $2)
       on conflict (workspace_id) do update set default_voice_agent_id = excluded.default_voice_agent_id`,
      [halden, pia],
    )
    await sql.query(
      `update phone_numbers set route_kind = 'ai', voice_agent_id = $2, is_sms_enabled = true,
         kb_collection_id = (select id from knowledge_folders where workspace_id = $1 and name = 'Care' limit 1)
       where phone_number = $3`,
      [halden, pia, studio],
    )
    await sql.query('select internal.recount_calls()')
  },
})
