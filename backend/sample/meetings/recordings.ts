import { readFileSync } from 'node:fs'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { itemKey } from '~/packages/core/meetings/mergeActionItems'
import { type SpeakerTurn, textOfTurns } from '~/packages/core/meetings/recording'

const [maya, jonas, samir, aiko, priya] = [
  'Maya Okafor',
  'Jonas Lind',
  'Samir Haddad',
  'Aiko Maeda',
  'Priya Raman',
] as const

type Mood = 'positive' | 'neutral' | 'negative'
type Recording = {
  title: string
  by: string
  day: number
  at: string
  /** Without it nobody knows. */
  seconds?: number
  type?: string
  mood?: Mood
  summary?: string
  /** Who promised what. */
  promises?: [who: string, what: string][]
  meeting?: string
  more?: object
}

const complete = {
  detecting_speakers: 'complete',
  generating_title: 'complete',
  summarising_ai: 'complete',
  extracting_action_items: 'complete',
}

/** Spoken for this sample by a machine, with the times of its words. */
const launch = () => {
  const read = readFileSync('backend/sample/meetings/media/nordhem-launch.json', 'utf8')
  return JSON.parse(read) as { turns: SpeakerTurn[]; people: string[]; words: [string, number, number, number][] }
}

const films = { upload: 'first-pull', screen: 'shop-shelves' }
const nordhem = 'Nordhem launch, preparation'

const recordings: Recording[] = [
  { title: 'First pull on the wheel', by: aiko, day: -1, at: '16:10', seconds: 18, type: 'upload' },
  { title: 'Shelves in the web shop', by: priya, day: -2, at: '09:20', seconds: 20, type: 'screen' },
  {
    title: 'Test of the microphone',
    by: jonas,
    day: -2,
    at: '08:55',
    seconds: 3,
    more: { skipped_reason: 'too_short' },
  },
  {
    title: 'Autumn glazes, first look',
    by: aiko,
    day: -2,
    at: '10:00',
    seconds: 2520,
    mood: 'positive',
    summary: 'Cobalt and ash stay, the green one is fired again at a lower temperature.',
    promises: [[aiko, 'Fire the green glaze once more at 1,220 degrees']],
    meeting: 'Autumn glazes, first look',
  },
  {
    title: 'Packaging samples',
    by: maya,
    day: -3,
    at: '14:30',
    seconds: 2100,
    mood: 'neutral',
    summary: 'Two of the four boxes hold a fall from a metre. The price decides.',
    promises: [[maya, 'Ask both makers for prices of 5,000 boxes']],
    meeting: 'Packaging samples',
  },
  {
    title: 'Call with Hotel Marés',
    by: jonas,
    day: -4,
    at: '11:15',
    seconds: 1140,
    type: 'meeting_bot',
    mood: 'positive',
    summary: 'The hotel wants breakfast sets for 80 rooms, and samples before it decides.',
    promises: [[jonas, 'Send three breakfast sets as samples']],
  },
  {
    title: 'Shelf displays in oak',
    by: jonas,
    day: -6,
    at: '09:00',
    seconds: 2880,
    mood: 'positive',
    summary: 'Nordhem takes oak for all shelves. The joiner needs three weeks.',
    promises: [[jonas, 'Order the oak from the joiner']],
    meeting: 'Shelf displays in oak',
  },
  {
    title: 'Kiln 3, what broke',
    by: samir,
    day: -8,
    at: '08:30',
    seconds: 1320,
    mood: 'negative',
    summary: 'A heating element failed in the night. One firing is lost, two are late.',
    promises: [[samir, 'Keep two spare elements in the store']],
    meeting: 'Kiln 3, what broke',
    more: {
      processing_status: { ...complete, summarising_ai: 'failed', extracting_action_items: 'failed' },
      summary: null,
    },
  },
  {
    title: 'Photos for the web shop',
    by: aiko,
    day: -10,
    at: '13:00',
    seconds: 2400,
    meeting: 'Photos for the web shop',
  },
  {
    title: 'Spring fair, booth plan',
    by: maya,
    day: -13,
    at: '10:00',
    seconds: 3840,
    mood: 'neutral',
    meeting: 'Spring fair, booth plan',
  },
  {
    title: 'Prices for hotels',
    by: jonas,
    day: -15,
    at: '15:00',
    seconds: 2220,
    mood: 'neutral',
    meeting: 'Prices for hotels',
  },
  {
    title: 'Shifts in the kiln hall',
    by: samir,
    day: -17,
    at: '09:00',
    seconds: 1560,
    meeting: 'Shifts in the kiln hall',
  },
]

/** Short talks of the weeks before. */
const older: [title: string, by: string, summary: string, mood?: Mood][] = [
  [
    'Newsletter for June',
    priya,
    'Three topics: the open house, the new blue, and a recipe from Café Havn.',
    'positive',
  ],
  ['Feedback on the new mugs', jonas, 'The handle is too narrow for large hands.', 'negative'],
  ['Clay delivery', samir, 'The clay comes two days later than planned.', 'neutral'],
  ['Ideas for the shop window', priya, 'Plates hang on wires, with one light for each row.', 'positive'],
  ['Glaze test 41', aiko, 'The ash glaze runs when it is thicker than two millimetres.'],
  ['Call with the carrier', jonas, 'Pallets are picked up on Tuesdays and Fridays.', 'neutral'],
  ['Interview for the newspaper', maya, 'The studio was founded in a boathouse, with one kiln.', 'positive'],
  ['Energy use of the kilns', samir, 'Night firings save a fifth of the costs.', 'positive'],
  ['Workshop for beginners', aiko, 'Eight places, two hours, one bowl for everybody.'],
  ['Price list for autumn', priya, 'Large plates go up by four percent.', 'neutral'],
  ['Safety round', samir, 'One extinguisher is out of date.', 'negative'],
  ['Sizes of the serving bowls', aiko, 'Three sizes that fit into each other.'],
  ['Complaint about chipped plates', jonas, 'Six plates are replaced. The box was too thin.', 'negative'],
  ['Spring fair, what we learned', maya, 'More small things, and prices that can be read from afar.', 'positive'],
  ['Photos with Freya', priya, 'Daylight only, on grey paper.'],
  ['Second kiln, offers', samir, 'Two offers, of which one includes the installation.', 'neutral'],
  ['Ash from the bakery', aiko, 'The bakery keeps its wood ash for us every week.', 'positive'],
  ['Retailers in Denmark', jonas, 'Two shops in Aarhus ask for samples.', 'positive'],
  ['Budget talk', maya, 'The fair costs less than last year, freight costs more.', 'neutral'],
  ['Drying racks', samir, 'Wire shelves dry a day faster than wood.'],
  ['Voice note: blue on blue', aiko, 'Cobalt over the pale blue gives a soft edge.'],
]

function row(recording: Recording, start: SampleStart) {
  const { title, by, day, at, seconds, type = 'audio', mood, summary, promises, meeting, more } = recording
  return {
    id: sampleId(`Recording ${title}`),
    workspace_id: halden,
    user_id: sampleId(by),
    created_by: sampleId(by),
    created_at: start.at(day, at),
    title,
    recording_type: type,
    duration_seconds: seconds ?? null,
    meeting_id: meeting ? sampleId(`Meeting ${meeting}`) : null,
    text: summary ? `${by}: ${summary}` : null,
    speakers: summary ? [{ speaker: by, text: summary, start: 0, end: Math.min(seconds ?? 20, 20) }] : null,
    summary: summary || mood ? { summary, keyPoints: [], sentiment: mood } : null,
    action_items: promises?.map(([who, what]) => item(who, what)) ?? null,
    processing_status: complete,
    ...(type in films && filmOf(recording)),
    ...more,
  }
}

const folderOf = ({ title, by }: Pick<Recording, 'title' | 'by'>) =>
  `${sampleId(by)}/notetaker_transcriptions/${sampleId(`Recording ${title}`)}`
const filmOf = (recording: Recording) => ({
  storage_path: folderOf(recording),
  video_url: `${folderOf(recording)}/video.webm`,
  poster_url: `${folderOf(recording)}/poster.webp`,
})

const item = (assignee: string | null, text: string, more: object = {}) => ({
  id: itemKey(text),
  text,
  assignee,
  priority: 'medium',
  dueDate: null,
  type: 'task',
  completed: false,
  ...more,
})

const tasks = [
  { text: 'Send Henrik the store plans', who: jonas, day: 0 },
  { text: 'Fire 400 cobalt plates in June', who: samir, day: 18 },
]
const taskId = (text: string) => sampleId(`Promised: ${text}`)

function launchRow(start: SampleStart) {
  const { turns, people, words } = launch()
  const linked = (text: string, day: number) => ({ dueDate: start.day(day), taskId: taskId(text) })
  return {
    ...row(
      {
        title: nordhem,
        by: maya,
        day: -1,
        at: '15:30',
        seconds: Math.round(turns.at(-1)?.end ?? 0),
        mood: 'positive',
        meeting: nordhem,
      },
      start,
    ),
    text: textOfTurns(turns),
    speakers: turns,
    word_timestamps: words.map(([text, from, until, person]) => ({
      type: 'word',
      text,
      start: from,
      end: until,
      speaker_id: people[person],
    })),
    storage_path: folderOf({ title: nordhem, by: maya }),
    audio_url: `${folderOf({ title: nordhem, by: maya })}/audio.webm`,
    summary: {
      summary:
        'Nordhem Living opens 14 stores with our plates in two deliveries. The March price holds for all of them, and the second kiln makes the missing 2,400 plates in time.',
      keyPoints: [
        'Eleven stores in August, three in September',
        'The margin goes from 41 to 39 percent; the floor is 35',
        'Cobalt needs ten days and has to be ordered at once',
      ],
      sentiment: 'positive',
      sections: [],
    },
    action_items: [
      item(null, 'The March price holds for all 14 stores', { type: 'decision' }),
      item(null, 'Two deliveries: eleven stores in August, three in September', { type: 'decision' }),
      item('Jonas', 'Send Henrik the store plans', linked('Send Henrik the store plans', 0)),
      item('Maya', 'Write to Ingrid that the price holds', { dueDate: start.day(1) }),
      item('Jonas', 'Ask the carrier what 14 addresses cost', { dueDate: start.day(6) }),
      item('Maya', 'Find two people for the opening', { dueDate: start.day(15) }),
      item('Samir', 'Fire 400 cobalt plates in June', linked('Fire 400 cobalt plates in June', 18)),
      item('Samir', 'Order cobalt for 2,400 plates', { dueDate: start.day(-1), completed: true }),
    ],
  }
}

const olderRow = ([title, by, summary, mood]: (typeof older)[number], index: number, start: SampleStart) =>
  row({ title, by, day: -19 - 3 * index, at: '10:15', seconds: 240 + ((index * 397) % 1500), summary, mood }, start)

const [henrik, ingrid] = ['Henrik Dahl', 'Ingrid Solberg']
const requestId = (name: string) => sampleId(`Consent of ${name}`)

const ofLaunch = { workspace_id: halden, transcription_id: sampleId(`Recording ${nordhem}`) }
const press = sampleId('Nordhem launch, link with password')

export default sample({
  rows: (start) => ({
    notetaker_shares: [
      { ...ofLaunch, user_id: sampleId(maya), shared_with: sampleId(priya), created_at: start.at(-1, '16:20') },
    ],
    notetaker_share_links: [
      { ...ofLaunch, id: press, name: 'Nordhem Living', has_password: true, view_count: 2, max_views: 50 },
      { ...ofLaunch, name: 'Store managers', view_count: 7, expires_at: start.at(-1, '23:59') },
    ],
    notetaker_transcriptions: [
      launchRow(start),
      ...recordings.map((recording) => row(recording, start)),
      ...older.map((recording, index) => olderRow(recording, index, start)),
    ],
    hub_tasks: tasks.map(({ text, who, day }) => ({
      id: taskId(text),
      workspace_id: halden,
      title: text,
      assigned_to: sampleId(who),
      created_by: sampleId(maya),
      due_date: start.day(day),
      linked_recording_id: sampleId(`Recording ${nordhem}`),
      source: 'meeting',
    })),
    notetaker_sms_consent_requests: [henrik, ingrid].map((name, index) => ({
      id: requestId(name),
      workspace_id: halden,
      user_id: sampleId(maya),
      patient_name: name,
      phone: `+47 22 00 01 0${index + 1}`,
      contact_id: sampleId(name),
      status: name === henrik ? 'signed' : 'opened',
      created_at: start.at(-3 + index, '09:10'),
      expires_at: start.at(4 + index, '09:10'),
      opened_at: start.at(-3 + index, '09:40'),
      signed_at: name === henrik ? start.at(-3, '09:41') : null,
    })),
    notetaker_consent_records: [
      {
        workspace_id: halden,
        user_id: sampleId(maya),
        contact_id: sampleId(henrik),
        request_id: requestId(henrik),
        granted_at: start.at(-3, '09:41'),
      },
    ],
    notetaker_account_config: [maya, jonas].map((name) => ({
      user_id: sampleId(name),
      account_type: 'business',
      industry_vertical: 'sales',
      country_code: 'NO',
      organization_name: 'Halden Ceramics',
      requires_gdpr: true,
      onboarding_completed: true,
    })),
  }),
  files: () => [
    {
      bucket: 'auto-live',
      name: `${folderOf({ title: nordhem, by: maya })}/audio.webm`,
      type: 'audio/webm',
      content: new Uint8Array(readFileSync('backend/sample/meetings/media/nordhem-launch.webm')),
      by: sampleId(maya),
    },
    ...recordings
      .filter(({ type = '' }) => type in films)
      .flatMap((recording) => {
        const film = films[recording.type as keyof typeof films]
        const stored = (name: string, type: string, path: string) => ({
          bucket: 'auto-live',
          name: `${folderOf(recording)}/${name}`,
          type,
          content: new Uint8Array(readFileSync(path)),
          by: sampleId(recording.by),
        })
        return [
          stored('video.webm', 'video/webm', `backend/sample/videos/films/${film}.webm`),
          stored('poster.webp', 'image/webp', `backend/sample/meetings/media/${film}.webp`),
        ]
      }),
  ],
  async afterwards(sql) {
    await sql.query(`select internal.keep_link('recording', $1, gen_random_uuid()::text, 'kiln')`, [press])
    await sql.query(
      `update workspaces set settings = coalesce(settings, '{}') || '{"meetings_admin_oversight": true}' where id = $1`,
      [halden],
    )
    await sql.query(
      `insert into notetaker_scheduled_recordings (user_id, workspace_id, meeting_url, bot_status, transcription_id)
       select p.user_id, m.workspace_id, '/chat/meet/' || m.meeting_code, 'done', r.id from notetaker_transcriptions r
       join meetings m on m.id = r.meeting_id join video_meeting_participants p on p.meeting_id = m.id
       where m.workspace_id = $1 and p.user_id is not null and p.joined_at is not null`,
      [halden],
    )
  },
})
