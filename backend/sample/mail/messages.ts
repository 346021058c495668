import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { conversations, correspondents, filed, newsletterHtml, type SampleConversation } from './messages/conversations'

const maya = sampleId('Maya Okafor')
const box = sampleId('Mailbox maya')
const own = { workspace_id: halden, mailbox_id: box }
const me = ['Maya Okafor', 'maya@halden.example'] as const

const personOf = (login: string) => (login === 'maya' ? me : (correspondents[login] ?? me))
const addressOf = ([name, email]: readonly [string, string]) => ({ name, email })
const previewOf = (text: string) => text.replace(/\s+/g, ' ').slice(0, 180)
const htmlOf = (text: string) =>
  text
    .split('\n\n')
    .map((paragraph) => `<p>${paragraph.replaceAll('\n', '<br>')}</p>`)
    .join('')

/** Mail of today has come already, in its order, however early the first start is. */
function cameAt(start: SampleStart, day: number, clock: string): string {
  const time = start.at(day, clock)
  const now = Date.now()
  if (Date.parse(time) < now) return time
  return new Date(now - Date.parse(start.at(day, '10:00')) + Date.parse(time)).toISOString()
}

const filePath = (name: string) => `${halden}/sample/${sampleId(`Mail file ${name}`)}`

function messagesOf(conversation: SampleConversation, start: SampleStart) {
  const { subject, said, isUnread = false, isStarred = false, wantsReply = false, labels = [], folder } = conversation
  const priority = conversation.isUrgent ? 'high' : 'medium'
  const thread_id = sampleId(`Mail thread ${subject}`)
  const other = personOf(said.find(({ by }) => by !== 'maya')?.by ?? '')
  return said.map(({ by, day, at, text }, index) => {
    const isNewest = index === said.length - 1
    const isOwn = by === 'maya'
    const [from_name, from_address] = personOf(by)
    const received_at = cameAt(start, day, at)
    return {
      ...own,
      id: sampleId(`Mail ${subject} ${index}`),
      thread_id,
      folder: folder ?? (isOwn ? 'sent' : 'inbox'),
      subject: index === 0 ? subject : `Re: ${subject}`,
      from_name,
      from_address,
      to_addresses: [addressOf(isOwn ? other : me)],
      body_text: text,
      body_html: htmlOf(text),
      body_preview: previewOf(text),
      received_at,
      sent_at: received_at,
      is_read: !(isUnread && isNewest),
      is_starred: isStarred && isNewest,
      is_outbound: isOwn,
      delivery_status: isOwn ? 'delivered' : null,
      wants_reply: wantsReply && isNewest,
      labels,
      focused: folder !== 'spam',
      ai_category: folder === 'spam' ? 'spam' : null,
      ai_priority: folder === 'spam' ? 'low' : priority,
      snoozed_until: conversation.snoozedFor && isNewest ? start.at(conversation.snoozedFor, '08:00') : null,
      message_id_header: `<${sampleId(`Mail ${subject} ${index}`)}@halden.example>`,
      in_reply_to: index > 0 ? `<${sampleId(`Mail ${subject} ${index - 1}`)}@halden.example>` : null,
      created_by: isOwn ? maya : null,
    }
  })
}

const senders = [
  ['Nordic Makers', 'nordicmakers'],
  ['Clay Weekly', 'clayweekly'],
  ['Table & Home', 'tablehome'],
] as const
const titles = ['The very blue issue', 'Kilns that save power', 'Ten tables we liked', 'Autumn on the shelf']

/** Newsletters of the last weeks, five of them unread. */
const newsletters = (start: SampleStart) =>
  Array.from({ length: 24 }, (_, index) => {
    const [name, domain] = senders[index % senders.length]!
    const title = `${titles[index % titles.length]!}, no. ${40 - index}`
    const received_at = cameAt(start, -index, '06:30')
    return {
      ...own,
      id: sampleId(`Newsletter ${index}`),
      thread_id: sampleId(`Mail thread newsletter ${index}`),
      folder: index < 12 ? 'inbox' : 'archive',
      subject: title,
      from_name: name,
      from_address: `news@${domain}.example`,
      to_addresses: [addressOf(me)],
      body_text: `${title}\n\nThree studios, two kilns and one very blue glaze: this is what happened in the north this week.`,
      body_html: newsletterHtml(title, domain),
      body_preview: 'Three studios, two kilns and one very blue glaze: this is what happened in the north this week.',
      received_at,
      sent_at: received_at,
      is_read: index >= 5,
      focused: false,
      ai_category: 'newsletter',
      ai_priority: 'low',
      headers: {
        'list-id': [`<news.${domain}.example>`],
        'list-unsubscribe': [
          `<https://${domain}.example/leave?reader=7f31>, <mailto:leave@${domain}.example?subject=leave>`,
        ],
        'list-unsubscribe-post': ['List-Unsubscribe=One-Click'],
      },
      message_id_header: `<newsletter-${index}@${domain}.example>`,
    }
  })

/** Two years of mail that is dealt with. */
const archive = (start: SampleStart) =>
  Array.from({ length: 539 }, (_, index) => {
    const pick = <Value>(values: Value[], step: number) =>
      values[(index * step + Math.floor(index / 7)) % values.length]!
    const other = personOf(pick(filed.correspondents, 3))
    const subject = pick(filed.subjects, 7).replace('{n}', String(3107 - index))
    const text = pick(filed.texts, 5)
    const isOwn = index % 4 === 3
    const [from_name, from_address] = isOwn ? me : other
    const received_at = start.at(-8 - Math.floor(index * 1.3), `${10 + (index % 8)}:${10 + (index % 50)}`)
    return {
      ...own,
      id: sampleId(`Filed mail ${index}`),
      thread_id: sampleId(`Mail thread filed ${index}`),
      folder: isOwn ? 'sent' : 'archive',
      subject,
      from_name,
      from_address,
      to_addresses: [addressOf(isOwn ? other : me)],
      body_text: text,
      body_html: htmlOf(text),
      body_preview: previewOf(text),
      received_at,
      sent_at: received_at,
      is_read: true,
      is_outbound: isOwn,
      delivery_status: isOwn ? 'delivered' : null,
      message_id_header: `<filed-${index}@halden.example>`,
      created_by: isOwn ? maya : null,
    }
  })

/** What Maya writes, has planned, and could not send. */
function unsent(start: SampleStart) {
  const mail = (name: string, to: string, subject: string, text: string) => ({
    ...own,
    id: sampleId(name),
    subject,
    from_name: me[0],
    from_address: me[1],
    to_addresses: [addressOf(personOf(to))],
    body_text: text,
    body_html: htmlOf(text),
    body_preview: previewOf(text),
    is_read: true,
    is_outbound: true,
    created_by: maya,
  })
  return [
    {
      ...mail(
        'Draft to Hotel Marés',
        'mares',
        'Re: Breakfast bowls, second order',
        'Hello,\n\nHow nice to hear. 120 bowls take',
      ),
      folder: 'drafts',
      is_draft: true,
      received_at: cameAt(start, -1, '17:40'),
    },
    {
      ...mail('Draft to the fair', 'fair', 'Electricity for stand 14', 'Hello,\n\nThe small kiln needs 25 amperes.'),
      folder: 'drafts',
      is_draft: true,
      received_at: cameAt(start, -2, '11:20'),
    },
    {
      ...mail(
        'Scheduled mail',
        'lumen',
        'Bottles for the opening',
        'Hello,\n\nNine tall bottles leave Oslo on Monday.\n\nMaya',
      ),
      thread_id: sampleId('Mail thread Scheduled mail'),
      folder: 'scheduled',
      scheduled_at: start.at(2, '08:00'),
      received_at: start.at(2, '08:00'),
      message_id_header: `<${sampleId('Scheduled mail')}@halden.example>`,
    },
    {
      ...mail('Failed mail', 'mori', 'Parcel number', 'Hello,\n\nThe samples left Oslo on Tuesday.\n\nMaya'),
      to_addresses: [{ name: 'Atelier Mori', email: 'studoi@mori.example' }],
      thread_id: sampleId('Mail thread Failed mail'),
      folder: 'failed',
      delivery_status: 'failed',
      failure_reason: 'studoi@mori.example: There is no such mailbox',
      received_at: cameAt(start, -1, '10:05'),
      message_id_header: `<${sampleId('Failed mail')}@halden.example>`,
    },
  ]
}

/** Questions of customers, for everybody who answers them. */
const support = (start: SampleStart) =>
  [
    ['lumen', 'Are the bowls oven-safe?', 'A guest asks whether the celadon bowls may go into the oven.', 0, '07:50'],
    ['havn', 'Chipped plates in order 3108', 'Three of forty plates are chipped at the edge.', -1, '14:20'],
    ['brevik', 'Invoice address has changed', 'Please send invoices to our office in Bergen from now on.', -2, '09:00'],
  ].map(([by, subject, text, day, clock], index) => {
    const [from_name, from_address] = personOf(String(by))
    const received_at = cameAt(start, Number(day), String(clock))
    return {
      workspace_id: halden,
      mailbox_id: sampleId('Mailbox support'),
      id: sampleId(`Support mail ${index}`),
      thread_id: sampleId(`Mail thread support ${index}`),
      folder: 'inbox',
      subject: String(subject),
      from_name,
      from_address,
      to_addresses: [{ email: 'support@halden.example' }],
      body_text: String(text),
      body_html: htmlOf(String(text)),
      body_preview: String(text),
      received_at,
      sent_at: received_at,
      is_read: index > 0,
      wants_reply: index === 0,
      message_id_header: `<support-${index}@halden.example>`,
    }
  })

const files = conversations.flatMap(({ subject, said, files: attached = [] }) =>
  attached.map((file) => ({ ...file, message_id: sampleId(`Mail ${subject} ${said.length - 1}`) })),
)

/** Maya's mail of two years, and some in the mailbox of the team. */
export default sample({
  rows: (start) => {
    const messages = [
      ...conversations.flatMap((conversation) => messagesOf(conversation, start)),
      ...newsletters(start),
      ...archive(start),
      ...unsent(start),
      ...support(start),
    ]
    const threads = new Map(
      messages.flatMap((message) => {
        const id = 'thread_id' in message ? message.thread_id : undefined
        if (!id) return []
        const { mailbox_id, subject } = message
        return [[id, { id, workspace_id: halden, mailbox_id, subject: subject.replace(/^Re: /, '') }] as const]
      }),
    )
    const folder = (name: string, kind = 'folder', color: string | null = null) => ({
      ...own,
      id: sampleId(`Mail ${kind} ${name}`),
      kind,
      name,
      color,
      created_by: maya,
    })
    return {
      mail_folders: [
        folder('Spring fair'),
        folder('Suppliers'),
        folder('Wholesale', 'label', 'green'),
        folder('Press', 'label', 'purple'),
      ],
      mail_threads: [...threads.values()],
      mail_messages: messages,
      mail_attachments: files.map(({ name, type, content, message_id }) => ({
        id: sampleId(`Mail attachment ${name}`),
        workspace_id: halden,
        message_id,
        name,
        type,
        size_bytes: content.length,
        storage_path: filePath(name),
        created_by: maya,
      })),
    }
  },
  files: () =>
    files.map(({ name, type, content }) => ({ bucket: 'mail_assets', name: filePath(name), type, content, by: maya })),
  async afterwards(sql, start) {
    await sql.query(
      `select internal.run_later('wake-mail', '{}', snoozed_until, snoozed_until::text) from mail_messages where snoozed_until is not null`,
    )
    const scheduled = sampleId('Scheduled mail')
    await sql.query(`select internal.run_later('send-scheduled-mail', $1, $2, $3)`, [
      JSON.stringify({ message_id: scheduled }),
      start.at(2, '08:00'),
      scheduled,
    ])
    const failed = {
      kind: 'mail',
      to: 'studoi@mori.example',
      subject: 'Parcel number',
      text: 'The samples left Oslo on Tuesday.',
      headers: {
        from: '"Maya Okafor" <maya@halden.example>',
        to: '"Atelier Mori" <studoi@mori.example>',
        'message-id': `<${sampleId('Failed mail')}@halden.example>`,
      },
    }
    await sql.query(
      `insert into outbox.messages (recipient, message, sent_at, mail_id, failure) values ($1, $2, $3, $4, 'There is no such mailbox')`,
      [failed.to, failed, cameAt(start, -1, '10:05'), sampleId('Failed mail')],
    )
  },
})
