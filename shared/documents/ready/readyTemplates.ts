import { text, type Text } from '~/packages/core/text'
import { documentTypes, type DocumentType } from '~/shared/documents/documentTypes'
import {
  bold,
  box,
  bullets,
  cards,
  fact,
  facts,
  foot,
  gradient,
  head,
  logo,
  pills,
  section,
  serif,
  sheet,
  signatures,
  steps,
  sums,
  table,
  total,
  words,
} from './readyParts'

export type ReadyTemplate = { id: string; type: DocumentType; label: Text; html: string }

const names = {
  agreement: text('papers:ready.serviceAgreement', 'Service agreement'),
  work: text('papers:ready.statementOfWork', 'Statement of work'),
  report: text('papers:ready.report', 'Report'),
}

const indigo = gradient('#4338ca', '#7c3aed', '#eef2ff')
const teal = gradient('#0f766e', '#0e7490', '#ecfdf5')
const blue = gradient('#1d4ed8', '#0369a1', '#eff6ff')
const violet = gradient('#6d28d9', '#a21caf', '#f5f3ff')
const slate = gradient('#334155', '#0f172a', '#f1f5f9')
const green = gradient('#15803d', '#0f766e', '#f0fdf4')

const client = ['{{contact.full_name}}', '{{contact.company_name}}']
const clientWithMail = [...client, '{{contact.email}}']
const ours = '{{brand.company_name}}'
const terms = '{{defaults.payment_terms}}'
const pair = (one: string, other: string) => box('display:flex;flex-wrap:wrap;gap:24px', one, other)

const clause = (number: number, title: string, ...content: string[]) =>
  section(serif, `${number}. ${title}`, '', ...content)

const formalHead = (title: string, below: string) =>
  box(
    `text-align:center;padding:20px 0 24px;margin:0 48px;border-bottom:3px double ${serif.accent}`,
    logo,
    `<h1 style="margin:0;font-family:${serif.heading};font-size:32px;line-height:1.25;color:${serif.accent}">${title}</h1>`,
    box(`margin-top:6px;color:${serif.muted}`, below),
  )

const proposal = [
  head(indigo, { pill: 'Proposal', title: '{{proposal.title}}', below: ['{{contact.company_name}}'] }),
  facts(
    indigo,
    fact(indigo, 'Prepared for', '{{contact.full_name}}'),
    fact(indigo, 'Value', '{{deal.value}}'),
    fact(indigo, 'Valid until', '{{proposal.valid_until}}'),
  ),
  section(indigo, 'Project overview', '🎯', words('{{proposal.description}}')),
  section(indigo, 'What is included', '📦', cards(indigo), total(indigo, 'Total investment', '{{proposal.total}}')),
  box(
    `margin:32px 48px 0;padding:28px;text-align:center;background:${indigo.soft};border-radius:16px;break-inside:avoid`,
    box('font-size:19px;font-weight:700', 'Ready to begin?'),
    box('margin:4px 0 16px', 'Accept this proposal, and we agree on the first date together.'),
    `<span style="display:inline-block;padding:11px 28px;border-radius:10px;background:${indigo.accent};color:#ffffff;font-weight:600">Accept proposal</span>`,
  ),
  box(
    'display:flex;flex-wrap:wrap;gap:4px 24px;margin-top:36px;padding:22px 48px;background:#111827;color:#ffffff;font-size:13px',
    `<strong>${ours}</strong><span>{{company.email}}</span><span>Prepared on {{today.formatted}}</span>`,
  ),
]

const boldProposal = [
  head(bold, { title: 'Let’s make it happen.<br>Together.', below: ['{{contact.company_name}}'] }),
  pills(bold, '{{contact.full_name}}', '{{deal.value}}', '{{today.formatted}}'),
  section(bold, 'The vision', '', words('{{proposal.description}}')),
  section(
    bold,
    'What you get',
    '',
    cards(bold, true),
    total(bold, 'Total', '{{proposal.total}}', 'Valid until {{proposal.valid_until}}'),
  ),
  section(
    bold,
    'Next steps',
    '',
    steps(
      bold,
      ['Review', 'Read the proposal, and ask whatever is still open.'],
      ['Approve', 'Tell us that you agree, and we plan the work.'],
      ['Launch', 'We begin, and keep you informed all the way.'],
    ),
  ),
  foot(bold, ours, '{{company.email}}', '{{company.phone}}'),
]

const nda = [
  formalHead('Non-Disclosure Agreement', 'Between two parties who share confidential information'),
  section(
    serif,
    'Parties',
    '',
    words('This agreement is dated {{today.formatted}} and made between:'),
    box('height:12px'),
    pair(fact(serif, 'Disclosing party', ours, '{{company.address}}'), fact(serif, 'Receiving party', ...client)),
  ),
  clause(
    1,
    'Confidential information',
    'Confidential information is everything that the disclosing party tells, shows or gives to the receiving party and that is not public, in whatever form.',
  ),
  clause(
    2,
    'Obligations of the receiving party',
    'The receiving party keeps the information secret, uses it only to look into working together, and gives it only to people who need it for that and are bound in the same way.',
  ),
  clause(3, 'Term', 'This agreement holds for two years from the day on which both parties have signed it.'),
  clause(4, 'Governing law', 'This agreement is governed by the law of {{jurisdiction}}.'),
  signatures(serif, ['Disclosing party', '{{user.name}}', ours], ['Receiving party', ...client]),
  box('height:48px'),
]

const invoice = [
  head(teal, { title: 'Invoice', side: ['<strong>No. {{invoice.number}}</strong>', '{{today.formatted}}'] }),
  facts(
    teal,
    fact(teal, 'Bill to', ...clientWithMail),
    fact(teal, 'From', ours, '{{company.address}}', '{{company.email}}'),
  ),
  box(
    'padding:24px 48px 0',
    table(teal, [
      ['Description', ''],
      ['Quantity', '{{quantity}}'],
      ['Rate', '{{rate}}'],
      ['Amount', '{{total}}'],
    ]),
    sums(teal, ['Subtotal', '{{invoice.subtotal}}'], ['Tax ({{defaults.tax_rate}}%)', '{{invoice.tax}}']),
    total(teal, 'Total due', '{{invoice.total}}'),
  ),
  section(
    teal,
    'Payment information',
    '💳',
    box('', `Terms of payment: ${terms}`),
    box('', 'Questions about this invoice? Write to {{company.email}}'),
  ),
  foot(teal, '{{defaults.footer}}'),
]

const quote = [
  head(blue, {
    pill: 'Quote',
    title: '{{proposal.title}}',
    side: ['<strong>No. {{proposal.number}}</strong>', 'Valid until {{proposal.valid_until}}'],
  }),
  facts(blue, fact(blue, 'Prepared for', ...clientWithMail), fact(blue, 'Quote value', '{{proposal.total}}')),
  section(blue, 'Quoted items', '📋', cards(blue), total(blue, 'Total quote value', '{{proposal.total}}')),
  section(
    blue,
    'Terms',
    '📝',
    bullets(
      'This quote is valid for 30 days from the date of issue',
      `Terms of payment: ${terms}`,
      'Prices exclude taxes unless stated otherwise',
    ),
  ),
  foot(blue, ours, '{{company.email}}', '{{company.phone}}'),
]

const formalAgreement = [
  formalHead('Service Agreement', 'Contract reference {{proposal.number}}'),
  section(
    serif,
    'Parties',
    '',
    words('This agreement is dated {{today.formatted}} and made between:'),
    box('height:12px'),
    pair(
      fact(serif, 'Service provider', ours, '{{company.address}}', '{{company.email}}'),
      fact(serif, 'Client', '{{contact.company_name}}', '{{contact.full_name}}', '{{contact.email}}'),
    ),
  ),
  clause(1, 'Scope of services', words('{{proposal.description}}')),
  clause(
    2,
    'Compensation',
    'The client pays the service provider for the services listed here.',
    box('height:12px'),
    '{{items_table}}',
    box('margin-top:12px', 'Total contract value: <strong>{{proposal.total}}</strong>'),
    box('', `Terms of payment: ${terms}`),
  ),
  signatures(serif, ['Service provider', '{{user.name}}', ours], ['Client', ...client]),
  foot(serif, '{{defaults.footer}}'),
]

const statementOfWork = [
  head(violet, {
    pill: 'Statement of work',
    title: '{{proposal.title}}',
    side: ['<strong>No. {{proposal.number}}</strong>', '{{today.formatted}}'],
  }),
  section(violet, 'Project overview', '🎯', words('{{proposal.description}}')),
  facts(
    violet,
    fact(violet, 'Client', '{{contact.company_name}}', '{{contact.full_name}}', '{{contact.email}}'),
    fact(violet, 'Provider', ours, '{{user.name}}', '{{company.email}}'),
  ),
  section(
    violet,
    'Deliverables and milestones',
    '📦',
    cards(violet),
    total(violet, 'Total project value', '{{proposal.total}}'),
  ),
  section(
    violet,
    'Terms',
    '📝',
    bullets(
      'Work starts once this document is signed and the first payment has arrived',
      `Terms of payment: ${terms}`,
      'Changes to the scope need the written approval of both parties',
      'Intellectual property passes to the client with the final payment',
    ),
  ),
  signatures(violet, ['Client', '{{contact.full_name}}'], ['Provider', '{{user.name}}']),
  foot(violet, '{{defaults.footer}}'),
]

const formalQuote = [
  head(serif, { title: 'Quotation', side: ['<strong>No. {{quote.number}}</strong>'] }),
  facts(serif, fact(serif, 'Prepared for', ...client), fact(serif, 'Date', '{{today.formatted}}', 'Valid for 30 days')),
  box(
    'padding:24px 48px 0',
    table(serif, [
      ['Item', ''],
      ['Quantity', '{{quantity}}'],
      ['Unit price', '{{unit_price}}'],
      ['Total', '{{total}}'],
    ]),
    total(serif, 'Grand total', '{{quote.total}}'),
  ),
  foot(serif, ours, '{{company.email}}'),
]

const formalInvoice = [
  head(serif, {
    title: 'Invoice',
    below: ['No. {{invoice.number}}'],
    side: ['Amount due', '<strong style="font-size:24px">{{invoice.total}}</strong>'],
  }),
  facts(
    serif,
    fact(serif, 'Bill to', ...clientWithMail),
    fact(serif, 'Invoice date', '{{today.formatted}}'),
    fact(serif, 'Due date', '{{invoice.due_date}}'),
  ),
  box(
    'padding:24px 48px 0',
    table(serif, [
      ['Description', ''],
      ['Amount', '{{total}}'],
    ]),
    sums(serif, ['Subtotal', '{{invoice.subtotal}}'], ['Tax ({{invoice.tax_rate}})', '{{invoice.tax}}']),
    total(serif, 'Total due', '{{invoice.total}}'),
  ),
  section(serif, 'Payment details', '', words('{{defaults.payment_instructions}}')),
  foot(serif, ours, '{{company.email}}', '{{company.phone}}'),
]

const boldQuote = [
  head(bold, { title: 'Your quote', below: ['No. {{quote.number}}'] }),
  pills(bold, '{{contact.full_name}}', '{{today.formatted}}', 'Valid for 30 days'),
  section(bold, 'What you get', '', cards(bold), total(bold, 'Total', '{{quote.total}}')),
  foot(bold, ours, '{{company.email}}'),
]

const boldInvoice = [
  head(bold, {
    title: 'Invoice',
    below: ['#{{invoice.number}}'],
    side: ['Amount due', '<strong style="font-size:26px">{{invoice.total}}</strong>'],
  }),
  pills(bold, '{{contact.full_name}}', '{{today.formatted}}', 'Due {{invoice.due_date}}'),
  section(
    bold,
    'What it is for',
    '',
    cards(bold),
    sums(bold, ['Subtotal', '{{invoice.subtotal}}'], ['Tax', '{{invoice.tax}}']),
    total(bold, 'Total', '{{invoice.total}}'),
  ),
  section(bold, 'Ready to pay?', '', words('{{defaults.payment_instructions}}')),
  foot(bold, ours, '{{company.email}}'),
]

const modernNda = [
  head(slate, { pill: 'Legal document', title: 'Non-Disclosure Agreement' }),
  facts(slate, fact(slate, 'Party A, discloser', ours), fact(slate, 'Party B, recipient', ...client)),
  section(slate, '1. Purpose', '🎯', words('{{nda.purpose}}')),
  section(
    slate,
    '2. Confidential information',
    '🔒',
    'Party B keeps confidential everything that party A tells, shows or gives to it and that is not public, uses it only for the purpose above, and protects it as its own.',
  ),
  section(slate, '3. Term', '📅', 'This agreement holds for {{nda.duration}} from the effective date.'),
  signatures(slate, ['Party A', '{{user.name}}'], ['Party B', '{{contact.full_name}}']),
  foot(slate, 'Effective date: {{today.formatted}}'),
]

const modernAgreement = [
  head(green, {
    pill: 'Service agreement',
    title: '{{contract.title}}',
    side: ['<strong>No. {{contract.number}}</strong>'],
  }),
  facts(
    green,
    fact(green, 'Provider', ours, '{{company.email}}'),
    fact(green, 'Client', ...client),
    fact(green, 'Contract value', '{{contract.value}}'),
  ),
  section(green, 'Scope of services', '🎯', words('{{contract.scope}}')),
  section(green, 'Deliverables', '📦', cards(green)),
  section(
    green,
    'Terms',
    '📝',
    bullets(
      'Effective from {{contract.start_date}} to {{contract.end_date}}',
      `Terms of payment: ${terms}`,
      'Either party may end this agreement with 30 days’ written notice',
      'Intellectual property belongs to the client once everything is paid',
    ),
  ),
  signatures(green, ['Provider', '{{user.name}}'], ['Client', '{{contact.full_name}}']),
  foot(green, ours, '{{company.email}}'),
]

const slide = (style: string, ...content: string[]) =>
  `<section style="position:relative;overflow:hidden;box-sizing:border-box;min-height:506px;padding:64px;margin-bottom:16px;break-after:page;${style}">${content.join('')}</section>`
const slideTitle = (words_: string) => `<h2 style="margin:0 0 28px;font-size:34px;line-height:1.2">${words_}</h2>`
const point = (sign: string, name: string, sentence: string) =>
  box(
    `padding:22px;border-radius:16px;background:${indigo.soft}`,
    box('font-size:26px', sign),
    box('margin-top:6px;font-weight:700;font-size:17px', name),
    box('', sentence),
  )

const presentation = [
  slide(
    'background:#111827 linear-gradient(135deg,#111827,#312e81);color:#ffffff',
    box(
      'position:absolute;right:-100px;bottom:-120px;width:360px;height:360px;border-radius:50%;background:rgba(255,255,255,.06)',
    ),
    box('margin:-64px -64px 0;background:#ffffff', logo),
    '<h1 style="margin:90px 0 12px;font-size:46px;line-height:1.15;color:#ffffff">{{presentation.title}}</h1>',
    box('font-size:20px', '{{presentation.subtitle}}'),
    box('margin-top:48px', '{{user.name}}'),
    box('', '{{today.formatted}}'),
  ),
  slide(
    'background:#ffffff',
    slideTitle('Agenda'),
    steps(
      indigo,
      ['Introduction', 'Where we are, and why we meet'],
      ['Key insights', 'What we have learned'],
      ['Recommendations', 'What we propose to do next'],
    ),
  ),
  slide(
    'background:#ffffff',
    slideTitle('Key points'),
    box(
      'display:grid;grid-template-columns:1fr 1fr;gap:16px',
      point('📊', 'Data-driven', 'Decisions rest on what the figures show.'),
      point('🎯', 'Targeted strategy', 'We do what matters most to your customers.'),
      point('⚡', 'Rapid execution', 'First results come within weeks.'),
      point('🤝', 'Collaborative', 'Your team and ours work as one.'),
    ),
  ),
  slide(
    `background:${indigo.ground};color:#ffffff;text-align:center`,
    '<h2 style="margin:130px 0 12px;font-size:44px;color:#ffffff">Thank you</h2>',
    box('font-size:19px', 'We are happy to answer your questions.'),
    box('margin-top:36px', '{{user.email}}'),
    box('', '{{company.phone}}'),
  ),
]

const metric = (number: number) =>
  box(
    `padding:20px;text-align:center;border-radius:16px;background:${slate.soft}`,
    box('font-size:26px;font-weight:700', `{{metric${number}.value}}`),
    box(`font-size:13px;color:${slate.muted}`, `{{metric${number}.label}}`),
  )

const report = [
  head(slate, {
    pill: '{{report.type}}',
    title: '{{report.title}}',
    below: ['{{report.subtitle}}'],
    side: ['{{user.name}}', '{{today.formatted}}'],
  }),
  section(slate, 'Executive summary', '📄', words('{{report.summary}}')),
  section(
    slate,
    'Key metrics',
    '📊',
    box('display:grid;grid-template-columns:repeat(3,1fr);gap:14px', metric(1), metric(2), metric(3)),
  ),
  section(
    slate,
    'Key findings',
    '🔍',
    ...[1, 2, 3].map((number) =>
      box('margin-bottom:12px', box('font-weight:600', `Finding ${number}`), box('', `{{finding${number}}}`)),
    ),
  ),
  section(
    slate,
    'Recommendations',
    '💡',
    `<ol style="margin:0;padding-left:20px">${[1, 2, 3].map((number) => `<li style="margin-bottom:6px">{{recommendation${number}}}</li>`).join('')}</ol>`,
  ),
  foot(slate, ours, '{{company.email}}'),
]

/** With what a template of one's own can begin. */
export const readyTemplates: ReadyTemplate[] = [
  { id: 'proposal', type: 'proposal', label: documentTypes.proposal.label, html: sheet(indigo, proposal) },
  { id: 'proposal-bold', type: 'proposal', label: documentTypes.proposal.label, html: sheet(bold, boldProposal) },
  { id: 'nda-formal', type: 'nda', label: documentTypes.nda.label, html: sheet(serif, nda) },
  { id: 'invoice', type: 'invoice', label: documentTypes.invoice.label, html: sheet(teal, invoice) },
  { id: 'quote', type: 'quote', label: documentTypes.quote.label, html: sheet(blue, quote) },
  { id: 'agreement-formal', type: 'agreement', label: names.agreement, html: sheet(serif, formalAgreement) },
  { id: 'statement-of-work', type: 'contract', label: names.work, html: sheet(violet, statementOfWork) },
  { id: 'quote-formal', type: 'quote', label: documentTypes.quote.label, html: sheet(serif, formalQuote) },
  { id: 'invoice-formal', type: 'invoice', label: documentTypes.invoice.label, html: sheet(serif, formalInvoice) },
  { id: 'quote-bold', type: 'quote', label: documentTypes.quote.label, html: sheet(bold, boldQuote) },
  { id: 'invoice-bold', type: 'invoice', label: documentTypes.invoice.label, html: sheet(bold, boldInvoice) },
  { id: 'nda', type: 'nda', label: documentTypes.nda.label, html: sheet(slate, modernNda) },
  { id: 'agreement', type: 'agreement', label: names.agreement, html: sheet(green, modernAgreement) },
  {
    id: 'presentation',
    type: 'presentation',
    label: documentTypes.presentation.label,
    html: sheet(indigo, presentation, 900),
  },
  { id: 'report', type: 'letter', label: names.report, html: sheet(slate, report) },
]
