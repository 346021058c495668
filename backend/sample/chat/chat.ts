import { kilnAlarm } from '~/backend/sample/files/assets/manuals'
import { shelf } from '~/backend/sample/files/assets/pictures'
import { halden, sample, sampleId, type SampleFile, type SampleStart } from '~/backend/server/samples/sample'

const maya = 'Maya Okafor'
const [jonas, priya, samir, aiko] = ['Jonas Lind', 'Priya Raman', 'Samir Haddad', 'Aiko Maeda']
const [elin, leila, oskar, freya] = ['Elin Berg', 'Leila Hassan', 'Oskar Nyman', 'Freya Holm']
const [marco, bilal, tomas] = ['Marco Conti', 'Bilal Khan', 'Tomas Novak']

const at = (name: string) => `@[${name}](${sampleId(name)})`

/** Signs of the workspace by their names, drawn on 64 × 64. */
const emojis = {
  kiln: '<rect x="8" y="10" width="48" height="46" rx="8" fill="#33483f"/><path d="M20 56V36a12 12 0 0 1 24 0v20z" fill="#e2b04a"/><path d="M32 32c5 6 7 9 7 14a7 7 0 0 1-14 0c0-4 3-6 7-14z" fill="#b9583a"/>',
  glaze:
    '<path d="M32 6c12 16 18 24 18 34a18 18 0 0 1-36 0c0-10 6-18 18-34z" fill="#2d55a5"/><path d="M24 40a9 9 0 0 0 8 10" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"/>',
  cone6:
    '<path d="M14 56 30 8h6l14 48z" fill="#c7cfc4"/><path d="M10 54h44v5H10z" fill="#33483f"/><path d="M27 40h12v5H27z" fill="#b9583a"/>',
}
const emojiKey = (name: string) => `${halden}/chat-emojis/${sampleId(`Emoji ${name}`)}.svg`

type Channel = {
  name: string
  type?: 'public' | 'private' | 'direct'
  topic?: string
  people: string[]
  isStarred?: boolean
  /** Up to when Maya has read. */
  read: [day: number, clock: string]
}

const channels: Channel[] = [
  {
    name: 'launch-nordhem',
    topic: 'Fourteen stores from August on',
    people: [maya, jonas, priya, samir, aiko, marco],
    isStarred: true,
    read: [0, '08:40'],
  },
  { name: 'kiln-room', people: [bilal, tomas, maya, aiko, samir], read: [0, '08:00'] },
  { name: 'photos', people: [freya, maya, priya, oskar], read: [0, '07:00'] },
  { name: 'shop', people: [oskar, maya, priya], read: [0, '07:00'] },
  { name: 'payroll', type: 'private', people: [elin, maya, leila], read: [0, '07:00'] },
  { name: 'Spring fair', type: 'direct', people: [maya, priya, oskar, marco], read: [0, '07:00'] },
  { name: aiko, type: 'direct', people: [maya, aiko], read: [0, '09:00'] },
  { name: marco, type: 'direct', people: [maya, marco], read: [0, '08:00'] },
  { name: jonas, type: 'direct', people: [maya, jonas], read: [0, '07:00'] },
  { name: freya, type: 'direct', people: [maya, freya], read: [0, '07:00'] },
]

type Message = {
  in: string
  by: string
  at: [day: number, clock: string]
  text: string
  id?: string
  answers?: string
  names?: string
  reactions?: [emoji: string, ...people: string[]][]
  file?: Pick<SampleFile, 'name' | 'type' | 'content'>
  isPinned?: boolean
  /** Maya wants to come back to it. */
  isSaved?: boolean
}

const deal = 'Retail launch, 14 stores'
const picture = decodeURIComponent(shelf(['jar', 'mug', 'vase', 'bowl', 'bottle']).replace(/^data:[^,]*,/, ''))

const log = `Kiln 2, last night:
\`\`\`log
21:00 INFO  ramp 120 C/h to 600 C
02:04 INFO  600 C reached
02:05 WARN  thermocouple B reads 14 C low
05:41 INFO  1222 C, hold 15 min
05:56 INFO  cooling
\`\`\``

const messages: Message[] = [
  {
    in: 'launch-nordhem',
    by: jonas,
    at: [-2, '10:12'],
    text: 'The price that Nordhem has agreed to: **€9.40** a plate from 2,000 pieces on',
    isPinned: true,
    isSaved: true,
  },
  {
    in: 'launch-nordhem',
    by: samir,
    at: [-1, '17:42'],
    text: 'Oak samples for the shelves are in the studio. Photos are in the project folder.',
    file: { name: 'Oak samples.svg', type: 'image/svg+xml', content: picture },
  },
  {
    in: 'launch-nordhem',
    by: jonas,
    at: [0, '08:31'],
    text: 'The board meets at nine. Ingrid writes as soon as they are done.',
  },
  {
    in: 'launch-nordhem',
    by: priya,
    at: [0, '09:14'],
    text: 'They said yes to 14 stores!',
    reactions: [
      ['🎉', maya, jonas, aiko, samir],
      ['❤️', jonas, marco],
    ],
  },
  {
    in: 'launch-nordhem',
    by: aiko,
    at: [0, '09:16'],
    text: 'Then we need 2,400 more plates by August. The second kiln is free from 1 June.',
  },
  {
    id: 'March price',
    in: 'launch-nordhem',
    by: jonas,
    at: [0, '09:20'],
    text: `${at(maya)} can we keep the March price for the extra stores?\n[${deal}](/customers/deals/${sampleId(deal)})`,
    names: maya,
  },
  {
    answers: 'March price',
    in: 'launch-nordhem',
    by: samir,
    at: [0, '09:24'],
    text: 'From the workshop, yes. The margin goes from 41% to 39%.',
  },
  {
    answers: 'March price',
    in: 'launch-nordhem',
    by: aiko,
    at: [0, '09:27'],
    text: 'Same glaze, same firing. Only the cobalt has to be ordered this week.',
    isSaved: true,
    reactions: [['❤️', samir]],
  },
  { in: 'kiln-room', by: tomas, at: [0, '06:10'], text: log },
  {
    in: 'kiln-room',
    by: tomas,
    at: [0, '06:14'],
    text: '',
    file: { name: 'Voice message.wav', type: 'audio/wav', content: kilnAlarm() },
  },
  {
    in: 'kiln-room',
    by: bilal,
    at: [0, '09:05'],
    text: `${at(maya)} can we fire on Sunday?`,
    names: maya,
  },
  { in: 'photos', by: freya, at: [-3, '15:30'], text: '24 new pictures of the glazes :kiln:' },
  { in: 'shop', by: oskar, at: [-4, '11:00'], text: 'The new cups are on the shelf :glaze:' },
  { in: 'payroll', by: elin, at: [-5, '14:00'], text: 'May is ready for approval' },
  {
    in: 'Spring fair',
    by: maya,
    at: [-3, '16:20'],
    text: 'The booth plan is final',
    reactions: [['🎉', priya, oskar]],
  },
  { in: aiko, by: aiko, at: [0, '09:29'], text: 'Do you have a minute?' },
  { in: aiko, by: aiko, at: [0, '09:31'], text: 'The cobalt test is out of the kiln' },
  { in: marco, by: marco, at: [0, '08:48'], text: 'Two pallets for Hotel Marés are ready' },
  { in: jonas, by: maya, at: [-3, '10:40'], text: 'See you at eleven' },
  { in: freya, by: freya, at: [-4, '17:05'], text: 'Back on Monday' },
]

/** What was said this morning was said yesterday for whoever starts earlier: new messages stand below it. */
function timeOf(start: SampleStart, [day, clock]: Message['at']): string {
  const isAhead = Date.parse(start.at(0, '09:35')) > Date.now()
  return start.at(isAhead ? day - 1 : day, clock)
}

const idOf = (message: Message) => sampleId(`Message ${message.id ?? `${message.in} ${message.at.join(' ')}`}`)
const channelId = (name: string) => sampleId(`Chat ${name}`)
const fileId = ({ name }: Pick<SampleFile, 'name'>) => sampleId(`Chat ${name}`)
const fileKey = (file: Pick<SampleFile, 'name'>, by: string) =>
  `${sampleId(by)}/chat/${fileId(file)}${file.name.slice(file.name.lastIndexOf('.'))}`

const channelRow = ({ name, type = 'public', topic, people }: Channel, start: SampleStart) => ({
  id: channelId(name),
  workspace_id: halden,
  name: type === 'direct' ? 'Direct Message' : name,
  type,
  topic,
  settings: type === 'direct' && people.length > 2 ? { custom_name: name } : {},
  created_by: sampleId(people[0] ?? maya),
  created_at: start.at(-30, '09:00'),
})

const messageRow = (message: Message, start: SampleStart) => ({
  id: idOf(message),
  workspace_id: halden,
  channel_id: channelId(message.in),
  user_id: sampleId(message.by),
  created_by: sampleId(message.by),
  parent_id: message.answers && sampleId(`Message ${message.answers}`),
  content: message.text,
  mentions: message.names ? [sampleId(message.names)] : [],
  attachments: message.file
    ? [
        {
          id: fileId(message.file),
          name: message.file.name,
          type: message.file.type,
          size: message.file.content.length,
          storage_key: fileKey(message.file, message.by),
        },
      ]
    : [],
  ...(message.isPinned && { is_pinned: true, pinned_by: sampleId(maya), pinned_at: timeOf(start, [-2, '10:20']) }),
  created_at: timeOf(start, message.at),
})

export default sample({
  rows: (start) => ({
    chat_channels: channels.map((channel) => channelRow(channel, start)),
    chat_channel_members: channels.flatMap(({ name, people, isStarred }) =>
      people.map((person, index) => ({
        id: sampleId(`${person} in ${name}`),
        workspace_id: halden,
        channel_id: channelId(name),
        user_id: sampleId(person),
        role: index === 0 ? 'admin' : 'member',
        is_starred: person === maya && isStarred === true,
        created_at: start.at(-30, '09:00'),
      })),
    ),
    chat_messages: messages.map((message) => messageRow(message, start)),
    chat_reactions: messages.flatMap((message) =>
      (message.reactions ?? []).flatMap(([emoji, ...people]) =>
        people.map((person) => ({
          id: sampleId(`${emoji} by ${person} on ${idOf(message)}`),
          workspace_id: halden,
          message_id: idOf(message),
          user_id: sampleId(person),
          emoji,
        })),
      ),
    ),
    chat_thread_participants: [maya, jonas, samir, aiko].map((person) => ({
      id: sampleId(`${person} follows the March price`),
      workspace_id: halden,
      user_id: sampleId(person),
      thread_id: sampleId('Message March price'),
      last_read_at: timeOf(start, person === maya ? [0, '09:00'] : [0, '09:30']),
    })),
    chat_saved_messages: messages
      .filter(({ isSaved }) => isSaved)
      .map((message) => ({
        id: sampleId(`Saved ${idOf(message)}`),
        workspace_id: halden,
        user_id: sampleId(maya),
        message_id: idOf(message),
      })),
    chat_scheduled_messages: [
      {
        id: sampleId('Message for tomorrow'),
        workspace_id: halden,
        user_id: sampleId(maya),
        channel_id: channelId('launch-nordhem'),
        content: 'Good morning! Who brings the oak samples to Nordhem at ten?',
        attachments: [],
        scheduled_at: start.at(1, '07:00'),
      },
    ],
    attachment_comments: [
      { by: priya, text: 'The lighter one on the left, please', at: '18:05' },
      { by: samir, text: 'I will bring it to the store in Bergen', at: '18:20' },
    ].map(({ by, text, at: clock }) => ({
      id: sampleId(`${by} on the oak samples`),
      workspace_id: halden,
      message_id: idOf({ in: 'launch-nordhem', by: samir, at: [-1, '17:42'], text: '' }),
      attachment_id: fileId({ name: 'Oak samples.svg' }),
      content: text,
      created_by: sampleId(by),
      created_at: timeOf(start, [-1, clock]),
    })),
    chat_custom_emojis: Object.keys(emojis).map((name) => ({
      id: sampleId(`Emoji ${name}`),
      workspace_id: halden,
      name,
      storage_key: emojiKey(name),
      created_by: sampleId(freya),
    })),
    chat_read_status: channels.map(({ name, read }) => ({
      id: sampleId(`Maya read ${name}`),
      workspace_id: halden,
      user_id: sampleId(maya),
      channel_id: channelId(name),
      last_read_at: timeOf(start, read),
    })),
  }),
  files: () => [
    ...messages.flatMap(({ file, by }) =>
      file ? [{ ...file, bucket: 'assets', name: fileKey(file, by), by: sampleId(by) }] : [],
    ),
    ...Object.entries(emojis).map(([name, drawing]) => ({
      bucket: 'home-assets',
      name: emojiKey(name),
      type: 'image/svg+xml',
      content: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" width="64" height="64">${drawing}</svg>`,
      by: sampleId(freya),
    })),
  ],
  /** #general is there already, with everybody in it. */
  async afterwards(sql, start) {
    await sql.query(
      `insert into chat_messages (id, channel_id, workspace_id, user_id, content, attachments, created_at)
       select $2, id, workspace_id, $3, 'The studio is closed on Monday', '[]', $4 from chat_channels where workspace_id = $1 and is_default
       on conflict do nothing`,
      [halden, sampleId('Message general'), sampleId(leila), start.at(-4, '09:30')],
    )
    await sql.query(
      `update chat_channel_members set created_at = $1 where channel_id in (select id from chat_channels where is_default)`,
      [start.at(-4, '10:00')],
    )
  },
})
