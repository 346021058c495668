import { branding, company_details } from '~/backend/sample/core/workspaces/haldenPapers'
import { productRows, products } from './catalogue/products'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { drawDocument } from '~/shared/documents/drawDocument'
import { findTemplateSet, templatesOf } from '~/shared/documents/templateSets'

type Line = [product: string, quantity: number]
type Proposal = {
  title: string
  status: 'draft' | 'sent' | 'opened' | 'signed' | 'declined' | 'expired'
  company: string
  contact: string
  owner: string
  /** Days from the first start. */
  sent: number
  lines: Line[]
  discount?: number
}

const proposals: Proposal[] = [
  {
    title: 'Seasonal plates, autumn',
    status: 'draft',
    company: 'Restaurant Havn',
    contact: 'Mats Haugen',
    owner: 'Maya Okafor',
    sent: 0,
    lines: [
      ['Dinner plate, 27 cm', 640],
      ['Soup bowl, 18 cm', 420],
    ],
    discount: 5,
  },
  {
    title: 'Wedding collection',
    status: 'sent',
    company: 'Fischer & Daughters',
    contact: 'Anna Fischer',
    owner: 'Priya Raman',
    sent: -2,
    lines: [
      ['Dinner plate, 27 cm', 240],
      ['Serving bowl, 30 cm', 60],
    ],
  },
  {
    title: 'Breakfast service, 3 houses',
    status: 'opened',
    company: 'Lindqvist Hotels',
    contact: 'Elsa Lindqvist',
    owner: 'Maya Okafor',
    sent: -4,
    lines: [
      ['Breakfast plate, 21 cm', 1800],
      ['Espresso cup', 900],
      ['Stoneware mug', 900],
    ],
  },
  {
    title: 'Lobby installation',
    status: 'signed',
    company: 'Hotel Marés',
    contact: 'Paolo Marés',
    owner: 'Aiko Maeda',
    sent: -21,
    lines: [
      ['Planter, large', 520],
      ['Planter, small', 220],
    ],
  },
  {
    title: 'Dinner service, 80 covers',
    status: 'declined',
    company: 'Restaurant Solsiden',
    contact: '',
    owner: 'Jonas Lind',
    sent: -134,
    lines: [['Dinner plate, 27 cm', 480]],
  },
  {
    title: 'Staff canteen refresh',
    status: 'expired',
    company: 'Brevik Shipping',
    contact: 'Erik Brevik',
    owner: 'Samir Haddad',
    sent: -60,
    lines: [['Stoneware mug', 2600]],
  },
]

const idOf = ({ title }: Proposal) => sampleId(`Proposal ${title}`)

/** The page as the customer has it. */
function pageOf({ title, company, contact, sent, lines }: Proposal, start: SampleStart): string {
  const items = itemsOf(lines)
  const subtotal = items.reduce((sum, { quantity, unit_price }) => sum + quantity * unit_price, 0)
  return drawDocument({
    type: 'proposal',
    branding: { ...branding, company_name: 'Halden Ceramics AS' },
    styleId: 'modern',
    company: company_details,
    customer: { name: company },
    contact: contact ? { full_name: contact } : null,
    document: { title, date: start.day(sent), valid_until: start.day(sent + 30) },
    items,
    money: { subtotal, tax: subtotal / 4, tax_rate: 25, total: subtotal * 1.25 },
    currency: 'EUR',
    today: start.day(0),
  })
}

const itemsOf = (lines: Line[]) =>
  lines.map(([name, quantity]) => {
    const { price: unit_price = 0, description = '' } = products.find((product) => product.name === name) ?? {}
    return { name, description, quantity, unit_price }
  })

function proposalRow(proposal: Proposal, start: SampleStart) {
  const { title, status, company, contact, owner, sent, lines, discount = 0 } = proposal
  const isDraft = status === 'draft'
  return {
    id: idOf(proposal),
    workspace_id: halden,
    title,
    status,
    company_id: sampleId(company),
    contact_id: contact ? sampleId(contact) : null,
    deal_id: sampleId(title),
    entity_id: sampleId('Halden Ceramics AS'),
    currency: 'EUR',
    tax_rate: 25,
    discount_rate: discount,
    items: itemsOf(lines),
    valid_until: start.at(sent + 30, '23:59'),
    page_html: isDraft ? null : pageOf(proposal, start),
    sent_at: isDraft ? null : start.at(sent, '10:20'),
    created_by: sampleId(owner),
    created_at: start.at(sent - 1, '15:10'),
  }
}

function eventRows(proposal: Proposal, start: SampleStart) {
  const { status, sent, contact, owner } = proposal
  if (status === 'draft') return []
  const row = (kind: string, day: number, clock: string, more = {}) => ({
    id: sampleId(`${idOf(proposal)} ${kind}`),
    workspace_id: halden,
    proposal_id: idOf(proposal),
    kind,
    person_name: null as string | null,
    person_title: null as string | null,
    details: {},
    created_by: null as string | null,
    created_at: start.at(day, clock),
    ...more,
  })
  const to = [`${contact.split(' ')[0]?.toLowerCase() || 'post'}@customer.example`]
  const events = [row('sent', sent, '10:20', { details: { to }, created_by: sampleId(owner) })]
  if (['opened', 'signed', 'declined'].includes(status)) events.push(row('opened', sent, '13:45'))
  if (status === 'signed') {
    const signature = { signature_type: 'type', signature_data: contact }
    events.push(row('signed', sent + 5, '09:12', { person_name: contact, person_title: 'Owner', details: signature }))
  }
  if (status === 'declined') {
    events.push(row('declined', sent + 4, '16:30', { details: { reason: 'We found plates that we can have sooner' } }))
  }
  return events
}

/** Two people sign for the hotels, and one of them has. */
function envelopeRows(start: SampleStart) {
  const envelope = sampleId('Envelope Breakfast service')
  const common = { workspace_id: halden, created_by: sampleId('Maya Okafor'), created_at: start.at(-4, '10:20') }
  const signer = (name: string, order_index: number, signedOn?: string) => ({
    ...common,
    id: sampleId(`Signer ${name}`),
    envelope_id: envelope,
    name,
    email: `${name.split(' ')[0]!.toLowerCase()}@lindqvist.example`,
    recipient_type: 'signer',
    order_index,
    status: signedOn ? 'signed' : 'pending',
    signed_at: signedOn ?? null,
  })
  return {
    inkvalor_envelopes: [
      {
        ...common,
        id: envelope,
        name: 'Breakfast service, 3 houses',
        status: 'sent',
        sent_at: common.created_at,
        metadata: { source_type: 'proposal', proposal_id: sampleId('Proposal Breakfast service, 3 houses') },
      },
    ],
    inkvalor_envelope_signers: [signer('Elsa Lindqvist', 1, start.at(-3, '09:40')), signer('Karl Lindqvist', 2)],
  }
}

const secondSet = findTemplateSet('classic')!

/** With what a new café usually begins. */
const cafeStart: Line[] = [
  ['Espresso cup', 48],
  ['Stoneware mug', 36],
  ['Breakfast plate, 21 cm', 60],
]

function templateRows(start: SampleStart) {
  const set = templatesOf(secondSet).filter(({ category }) => category === 'sales')
  const quote = set.find(({ documentType }) => documentType === 'quote')!
  const cafe = { ...quote, name: 'New café, first order', items: itemsOf(cafeStart) }
  return [...set.map((template) => ({ ...template, items: [] })), cafe].map((template) => ({
    id: sampleId(`Template ${template.name}`),
    workspace_id: halden,
    name: template.name,
    template_type: template.documentType,
    category: template.category,
    template_set_id: secondSet.id,
    html_content: template.html,
    json_content: { status: 'published', items: template.items },
    created_by: sampleId('Maya Okafor'),
    created_at: start.at(-30, '10:00'),
  }))
}

export default sample({
  rows: (start) => ({
    products: productRows(start),
    hub_proposals: proposals.map((proposal) => proposalRow(proposal, start)),
    hub_proposal_events: proposals.flatMap((proposal) => eventRows(proposal, start)),
    hub_proposal_templates: templateRows(start),
    ...envelopeRows(start),
  }),
})
