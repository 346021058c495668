import { drawnName } from './envelopes/drawnName'
import { sealedPaper } from './envelopes/sealedPaper'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const maya = sampleId('Maya Okafor')

type Person = {
  name: string
  email: string
  order: number
  state?: 'notified' | 'viewed' | 'signed' | 'declined'
  reason?: string
}
type Sent = {
  name: string
  status: string
  daysAgo: number
  people: Person[]
  deal?: string
  template?: string
  text: string
  /** Who each get a copy of their own. */
  list?: string[]
}

const supply = `<h1>Supply agreement</h1><p>Halden Ceramics makes tableware for the stores of the buyer. This agreement says what both can count on.</p>
<h2>1. Goods</h2><p>Plates, bowls and cups in the glazes that both have agreed on. Each delivery fits its order within two percent.</p>
<h2>2. Delivery</h2><p>Each store receives its goods in one delivery, ten days before it opens.</p>
<h2>3. Payment</h2><p>Within 30 days after the goods have arrived.</p>
<h2>4. Term</h2><p>Two years from the opening of the first store. Either side may end it with three months’ notice.</p>`
const secrecy = `<h1>Confidentiality agreement</h1><p>What both sides show each other of recipes, glazes and prices stays between them, for three years after their last talk.</p>
<ol><li>It may be shown to those who need it for the work.</li><li>What everybody knows already is not part of it.</li></ol>`

const loan =
  '<h1>Loan of pieces</h1><p>The pieces on the list are lent for the days of the fair, and insured by whoever shows them.</p>'
const rental = '<h1>Kiln rental</h1><p>The studio lends Kiln 2 on weekends, from Friday 17:00 to Sunday 20:00.</p>'
const rules =
  '<h1>Studio rules</h1><p>Whoever fires a kiln stays in the house until it has cooled below 100 degrees.</p>'
const photos = '<h1>Use of photos</h1><p>The studio may show these photos on its pages and in its price lists.</p>'

const envelopes: Sent[] = [
  {
    name: 'Supply agreement, Nordhem Living',
    status: 'sent',
    daysAgo: 2,
    deal: 'Retail launch, 14 stores',
    template: 'Supply agreement',
    text: supply,
    people: [
      { name: 'Ingrid Solberg', email: 'ingrid@nordhem.example', order: 1, state: 'signed' },
      { name: 'Henrik Dahl', email: 'henrik@nordhem.example', order: 2, state: 'viewed' },
    ],
  },
  {
    name: 'Studio rules',
    status: 'sent',
    daysAgo: 1,
    template: 'Studio rules',
    text: rules,
    people: [{ name: 'Ida Solheim', email: 'ida@halden.example', order: 1, state: 'notified' }],
  },
  {
    name: 'Supply agreement, Hotel Marés',
    status: 'completed',
    daysAgo: 12,
    template: 'Supply agreement',
    text: supply,
    people: [{ name: 'Paolo Marés', email: 'paolo@mares.example', order: 1, state: 'signed' }],
  },
  {
    name: 'Supply agreement, Brevik Shipping',
    status: 'declined',
    daysAgo: 20,
    template: 'Supply agreement',
    text: supply,
    people: [
      {
        name: 'Erik Brevik',
        email: 'erik@brevik.example',
        order: 1,
        state: 'declined',
        reason: 'We would like 60 days to pay.',
      },
    ],
  },
  {
    name: 'Loan of pieces, spring fair',
    status: 'expired',
    daysAgo: 41,
    template: 'Loan of pieces',
    text: loan,
    people: [{ name: 'Nora Vik', email: 'nora@lumen.example', order: 1, state: 'notified' }],
  },
  {
    name: 'Kiln rental, weekends',
    status: 'scheduled',
    daysAgo: 0,
    template: 'Kiln rental',
    text: rental,
    people: [{ name: 'Samir Haddad', email: 'samir@halden.example', order: 1 }],
  },
  {
    name: 'Terms for shops',
    status: 'draft',
    daysAgo: 1,
    text: '<h1>Terms for shops</h1><p>Orders leave the studio within three weeks. Shops pay within 30 days.</p>',
    people: [{ name: 'Jonas Lind', email: 'jonas@halden.example', order: 1 }],
  },
  {
    name: 'Confidentiality agreement, suppliers',
    status: 'draft',
    daysAgo: 3,
    template: 'Confidentiality agreement',
    text: secrecy,
    people: [{ name: 'Each recipient', email: '', order: 1 }],
    list: ['Clay and Sons', 'Glasur Nord', 'Cobalt Trade', 'Kartong AS', 'Ovnservice Oslo'],
  },
]

const fieldsOf = (people: { id: string }[]) =>
  people.flatMap(({ id }) =>
    (['signature', 'date'] as const).map((type) => ({
      id: sampleId(`${type} ${id}`),
      type,
      signerId: id,
      required: true,
      value: '',
      label: '',
      placementMode: 'inline',
    })),
  )

/** Below the text each person has a line to sign on. */
function withFields(text: string, people: { id: string; name: string }[]): string {
  const mark = (type: string, id: string) => `<span data-field="${sampleId(`${type} ${id}`)}"></span>`
  return `${text}${people.map(({ id, name }) => `<p>${name}: ${mark('signature', id)} ${mark('date', id)}</p>`).join('')}`
}

const idOf = ({ name }: Sent) => sampleId(`Envelope ${name}`)
const isClosed = ({ status }: Sent) => status !== 'draft'

/** Where its document lies: closed, or ready for when it goes out. */
const folderOf = (envelope: Sent) =>
  `${halden}/inkvalor_envelopes/${idOf(envelope)}/${envelope.status === 'scheduled' ? 'ready' : 'sealed'}`

function closedRow(envelope: Sent, people: { id: string }[]) {
  const { hash, placeOf } = sealedPaper(envelope.text)
  const folder = folderOf(envelope)
  return {
    pdf_url: `${folder}/document.pdf`,
    pdf_pages: [{ path: `${folder}/page-1.svg`, width: 595, height: 842 }],
    document_hash: envelope.status === 'scheduled' ? null : hash,
    fields: fieldsOf(people).map((field) => ({
      ...field,
      ...placeOf(
        people.findIndex(({ id }) => id === field.signerId),
        field.type,
      ),
    })),
  }
}

function rowsOf(envelope: Sent, start: SampleStart) {
  const id = idOf(envelope)
  const sentAt = start.at(-envelope.daysAgo, '10:20')
  const isSent = envelope.status !== 'draft' && envelope.status !== 'scheduled'
  const common = { workspace_id: halden, created_by: maya, created_at: sentAt }
  const people = envelope.people.map((person) => ({ ...person, id: sampleId(`${envelope.name} ${person.name}`) }))
  const done = start.at(-envelope.daysAgo + 1, '14:05')
  /** The next step hears of it when the one before has signed. */
  const askedAt = (order: number) => (order > 1 ? done : sentAt)
  return {
    envelope: {
      ...common,
      id,
      name: envelope.name,
      status: envelope.status,
      content_format: 'html',
      content_html: withFields(envelope.text, people),
      fields: fieldsOf(people),
      template_id: envelope.template ? sampleId(`Agreement ${envelope.template}`) : null,
      sent_at: isSent ? sentAt : null,
      expires_at: isSent ? start.at(30 - envelope.daysAgo, '10:20') : null,
      completed_at: envelope.status === 'completed' ? done : null,
      scheduled_send_at: envelope.status === 'scheduled' ? start.at(30, '09:30') : null,
      scheduled_timezone: envelope.status === 'scheduled' ? 'America/New_York' : null,
      is_bulk_send: envelope.list !== undefined,
      bulk_recipients:
        envelope.list?.map((supplier) => ({
          id: sampleId(`Supplier ${supplier}`),
          name: supplier,
          email: `post@${supplier.toLowerCase().replaceAll(' ', '-')}.example`,
        })) ?? null,
      metadata: envelope.deal ? { deal_id: sampleId(envelope.deal) } : null,
      ...(isClosed(envelope) && closedRow(envelope, people)),
    },
    signers: people.map(({ id: signer, name, email, order, state = 'pending', reason }, place) => ({
      ...common,
      id: signer,
      envelope_id: id,
      name,
      email: email || null,
      order_index: order,
      place,
      recipient_type: 'signer',
      status: state,
      notified_at: isSent ? askedAt(order) : null,
      signed_at: state === 'signed' ? done : null,
      answers:
        state === 'signed'
          ? { [sampleId(`signature ${signer}`)]: drawnName(name), [sampleId(`date ${signer}`)]: done.slice(0, 10) }
          : null,
      decline_reason: reason ?? null,
    })),
    events: isSent
      ? [
          {
            id: sampleId(`sent ${id}`),
            envelope_id: id,
            workspace_id: halden,
            event_type: 'sent',
            person_name: 'Maya Okafor',
            created_at: sentAt,
          },
          ...people.flatMap(({ id: signer, name, email, state, reason, order }) => {
            const event = { envelope_id: id, workspace_id: halden, signer_id: signer, person_name: name, email }
            const ended = state === 'signed' || state === 'declined'
            return [
              { ...event, id: sampleId(`notified ${signer}`), event_type: 'notified', created_at: askedAt(order) },
              ...(ended
                ? [
                    {
                      ...event,
                      id: sampleId(`answered ${signer}`),
                      event_type: state,
                      created_at: done,
                      details: reason ? { reason } : {},
                    },
                  ]
                : []),
            ]
          }),
        ]
      : [],
  }
}

function templateRow(name: string, description: string, text: string, start: SampleStart) {
  const signer = { id: sampleId(`Agreement signer ${name}`), name: 'Recipient', email: '', order: 1 }
  return {
    id: sampleId(`Agreement ${name}`),
    workspace_id: halden,
    name,
    description,
    status: 'published',
    content: {
      contentFormat: 'html',
      contentHtml: withFields(text, [signer]),
      fields: fieldsOf([signer]),
      signers: [signer],
    },
    created_by: maya,
    created_at: start.at(-60, '09:00'),
  }
}

/** Agreements in each of their states, and the templates that they were made from. */
export default sample({
  files: () =>
    envelopes.filter(isClosed).flatMap((envelope) => {
      const { file, picture } = sealedPaper(envelope.text)
      const stored = { bucket: 'agreement-files', by: maya }
      const folder = folderOf(envelope)
      return [
        { ...stored, name: `${folder}/document.pdf`, type: 'application/pdf', content: file },
        { ...stored, name: `${folder}/page-1.svg`, type: 'image/svg+xml', content: picture },
      ]
    }),
  rows: (start) => {
    const rows = envelopes.map((envelope) => rowsOf(envelope, start))
    return {
      inkvalor_agreement_templates: [
        templateRow('Supply agreement', 'For stores that sell our tableware', supply, start),
        templateRow('Confidentiality agreement', 'Before glazes and recipes are shown', secrecy, start),
        templateRow('Loan of pieces', 'For fairs and exhibitions', loan, start),
        templateRow('Kiln rental', 'For potters who fire with us', rental, start),
        templateRow('Studio rules', 'For everybody who works here', rules, start),
        templateRow('Use of photos', 'For photographers', photos, start),
      ],
      inkvalor_envelopes: rows.map(({ envelope }) => envelope),
      inkvalor_envelope_signers: rows.flatMap(({ signers }) => signers),
      inkvalor_envelope_audit_events: rows.flatMap(({ events }) => events),
    }
  },
})
