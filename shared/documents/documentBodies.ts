import {
  brand,
  company,
  contact,
  filled,
  footBelow,
  head,
  hero,
  item,
  items,
  lessRow,
  line,
  logo,
  parties,
  party,
  prose,
  section,
  sum,
  taxRows,
  terms,
  totals,
  totalsWith,
  when,
} from '~/packages/core/documents/bodyParts'
import type { DocumentType } from './documentTypes'

const compactHero = when(
  'document.title',
  '<div class="hero compact"><h1 class="doc-title">{{document.title}}</h1></div>',
)
const preparer = when(
  'sender.name',
  `<div class="value muted">{{sender.name}}${filled('sender.job_title', ', ', '')}</div>`,
)
const fact = (label: string, path: string) =>
  when(path, `<div class="meta-row"><span class="label">${label}</span><span class="value">{{${path}}}</span></div>`)
const facts = (...rows: string[]) => `<div class="party ta-r-block">${rows.join('')}</div>`
const pair = (label: string, path: string) =>
  when(path, `<div><div class="label">${label}</div><div class="value">{{${path}}}</div></div>`)
const strip = (...pairs: string[]) => `<div class="meta-strip">${pairs.join('')}</div>`

const paidItems = `<table class="items"><thead><tr><th class="ta-l">Item</th><th class="ta-r">Amount</th></tr></thead><tbody>{{#items}}<tr>${item}<td class="ta-r">{{total}}</td></tr>{{/items}}</tbody></table>`

const band = (label: string, path = 'pricing.total') =>
  `<div class="amount-due"><span>${label}</span><span class="amount-due-value">{{${path}}}</span></div>`
/** What came already stands below the total. */
const settled = lessRow('Paid', 'pricing.paid') + lessRow('Credit', 'pricing.credit')

const signature = when('sender.signature', `<img class="sign-img" src="{{sender.signature}}" alt="Signature">`)
const signing = (label: string, name: string, image = '') =>
  `<div class="sign">${image}<div class="sign-line"></div><div class="sign-label">${label}</div>${line(name, '', 'sign-sub')}<div class="sign-sub">Date: _____________</div></div>`
const signatures = (...both: string[]) => `<div class="signatures">${both.join('')}</div>`
const signedBy = (ours: string, theirs: string) =>
  signatures(signing(theirs, 'contact.full_name'), signing(ours, 'sender.name', signature))

const clauses = (all: [name: string, text: string][]) =>
  all.map(([name, text], index) => section(`${index + 1}. ${name}`, `<div class="prose">${text}</div>`)).join('')
/** Comes last, as it is missing where nothing more was agreed. */
const furtherTerms = (place: number) => prose(`${place}. Further terms`, 'document.terms')
const between = parties(party('Between', company), party('And', contact))
const legal = (kicker: string, body: string) =>
  head(kicker, 'No. ', { dated: true }) + hero + between + body + signedBy('For us', 'For you')

const slide = (kicker: string, name: string, content: string) =>
  `<section class="slide"><div class="slide-kicker">${kicker}</div><h2 class="slide-title">${name}</h2>${content}</section>`

const bodies: Record<DocumentType, () => string> = {
  proposal: () =>
    head('Proposal', 'No. ', { dated: true }) +
    hero +
    parties(party('Prepared for', contact), party('Prepared by', company + preparer)) +
    prose('Overview', 'document.description') +
    section('Scope &amp; investment', items + totals) +
    prose('Notes', 'document.notes') +
    terms +
    signedBy('Authorised', 'Client'),
  quote: () =>
    head('Quotation', 'No. ') +
    compactHero +
    parties(
      party('Quote to', contact),
      facts(fact('Issued', 'document.date'), fact('Valid until', 'document.valid_until')),
    ) +
    section('', items + totals) +
    prose('Notes', 'document.notes') +
    terms,
  invoice: () =>
    head('Invoice', '#', { accent: ' accent' }) +
    compactHero +
    parties(party('Bill to', contact), party('From', company)) +
    strip(pair('Issued', 'document.date'), pair('Due', 'document.due_date'), pair('Terms', 'document.payment_terms')) +
    items +
    totalsWith('', settled) +
    band('Amount due', 'pricing.amount_due') +
    prose('Notes', 'document.notes') +
    when(
      'company.bank_number',
      section(
        'Payment details',
        `<div class="pay-grid">${pair('Bank', 'company.bank_name')}${pair('{{company.bank_routing_name}}', 'company.bank_routing')}${pair('Account', 'company.bank_account')}${pair('IBAN', 'company.bank_iban')}${pair('SWIFT/BIC', 'company.bank_swift')}</div>`,
      ),
    ),
  credit_note: () =>
    head('Credit note', '#', { accent: ' accent', more: line('document.invoice_number', 'for invoice ', 'doc-date') }) +
    parties(party('Credit to', contact), party('From', company)) +
    strip(pair('Issued', 'document.date'), pair('Reason', 'document.description')) +
    items +
    totals +
    band('Credited') +
    prose('Notes', 'document.notes'),
  receipt: () =>
    `<header class="head center">${brand}<div class="stamp">Paid</div></header>` +
    `<div class="hero compact center"><div class="kicker">Receipt</div>${line('document.number', '', 'receipt-no')}</div>` +
    parties(
      party('From', company),
      facts(
        fact('Date', 'document.date'),
        fact('Received from', 'contact.full_name'),
        fact('Paid by', 'document.payment_method'),
      ),
    ) +
    paidItems +
    `<div class="totals">${taxRows('Includes tax')}</div>` +
    band('Total paid'),
  estimate: () =>
    head('Estimate', 'EST-') +
    compactHero +
    parties(
      party('Prepared for', contact),
      facts(fact('Issued', 'document.date'), fact('Valid until', 'document.valid_until')),
    ) +
    prose('Project overview', 'document.description') +
    section('Cost breakdown', items + totals) +
    '<p class="fine">This is an estimate. Final costs may vary with actual scope.</p>',
  purchase_order: () =>
    head('Purchase order', '#') +
    parties(party('Vendor', contact), party('Ship to', company)) +
    strip(
      pair('Order date', 'document.date'),
      pair('Delivery', 'document.delivery_date'),
      pair('Terms', 'document.payment_terms'),
    ) +
    items +
    totalsWith(when('pricing.shipping', sum('Shipping', 'pricing.shipping'))) +
    terms +
    signatures(signing('Authorised by', 'sender.name', signature), signing('Accepted by', 'contact.full_name')),
  order_form: () =>
    head('Order form', 'No. ') +
    compactHero +
    parties(
      party('Customer', contact),
      facts(fact('Issued', 'document.date'), fact('Valid until', 'document.valid_until')),
    ) +
    prose('Ship to', 'document.delivery_address') +
    section('', items + totals) +
    prose('Notes', 'document.notes') +
    terms +
    signedBy('Supplier', 'Customer'),
  contract: () =>
    legal(
      'Contract',
      clauses([
        [
          'Subject',
          `The supplier provides what this contract describes, with due care and by the agreed dates.${filled('document.description', '<br><br>', '')}`,
        ],
        [
          'Price and payment',
          `${filled('pricing.total', 'The agreed price is ', '. ')}${filled('document.payment_terms', 'Terms of payment: ', '. ')}The supplier may charge interest on late payments as the law allows.`,
        ],
        ['Changes', 'Changes to scope, price or dates hold once both parties have agreed to them in writing.'],
        [
          'Confidentiality',
          'Each party keeps confidential what it learns of the other’s business, and uses it only to fulfil this contract.',
        ],
        [
          'Liability',
          'Each party is liable for damage that it causes through intent or negligence, within the limits of the law.',
        ],
        [
          'Term and end',
          'This contract holds from the last signature until both parties have fulfilled it. Either party may end it in writing if the other breaks it and does not put that right within 30 days.',
        ],
      ]) + furtherTerms(7),
    ),
  nda: () =>
    legal(
      'Non-disclosure agreement',
      clauses([
        [
          'Purpose',
          `The parties share information with each other to look into working together.${filled('document.description', '<br><br>', '')}`,
        ],
        [
          'Confidential information',
          'Everything that one party tells, shows or gives to the other and that is not public is confidential, in whatever form.',
        ],
        [
          'What each party does',
          'Each party uses the information only for the purpose above, protects it as it protects its own, and gives it only to people who need it for that purpose and are bound in the same way.',
        ],
        [
          'Exceptions',
          'This does not cover what was already known or public, what was developed independently, or what has to be disclosed by law.',
        ],
        [
          'Term',
          'This agreement holds from the last signature. The duty to keep confidences ends two years after that. On request, each party returns or deletes what it has received.',
        ],
      ]) + furtherTerms(6),
    ),
  agreement: () =>
    legal(
      'Agreement',
      clauses([
        [
          'What we agree',
          `The parties work together as described here.${filled('document.description', '<br><br>', '')}`,
        ],
        [
          'What each party does',
          'Each party does its part with due care and on time, and tells the other early about anything that stands in the way.',
        ],
        ['Costs', 'Each party bears its own costs unless the parties agree otherwise in writing.'],
        [
          'Confidentiality',
          'Each party keeps confidential what it learns of the other’s business, and uses it only for this agreement.',
        ],
        [
          'Term and end',
          'This agreement holds from the last signature. Either party may end it in writing with 30 days’ notice.',
        ],
      ]) + furtherTerms(6),
    ),
  presentation: () =>
    `<section class="slide slide-cover">${logo}<div class="brand-name">{{company.legal_name}}</div>${filled('document.title', '<h1 class="slide-title">', '</h1>')}${line('document.subtitle', '', 'slide-sub')}${line('document.date', '', 'slide-date')}</section>` +
    when(
      'agenda',
      slide('Agenda', 'What we will cover', '<ol class="agenda">{{#agenda}}<li>{{this}}</li>{{/agenda}}</ol>'),
    ) +
    when(
      'document.description',
      slide('Overview', 'Where we stand', '<div class="slide-body">{{document.description}}</div>'),
    ) +
    when(
      'keyPoints',
      slide(
        'Key points',
        'What matters most',
        '<ul class="keypoints">{{#keyPoints}}<li>{{this}}</li>{{/keyPoints}}</ul>',
      ),
    ) +
    `<section class="slide slide-end"><h2 class="slide-title">Thank you</h2>${line('sender.name', '', 'slide-sub')}${line('company.email', '', 'muted')}${line('company.website', '', 'muted')}</section>`,
  letter: () =>
    `<header class="head letter-head">${brand}<div class="letter-from">${['address', 'email', 'phone', 'website'].map((name) => line(`company.${name}`, '', 'line')).join('')}</div></header>` +
    line('document.date', '', 'letter-date') +
    `<div class="letter-to">${contact}</div>` +
    '<div class="letter-salutation">Dear {{contact.full_name}},</div>' +
    line('document.title', '', 'letter-re') +
    '<div class="letter-body">{{document.description}}</div>' +
    `<div class="letter-signoff">Yours sincerely,</div>${signature}<div class="letter-sign-space"></div>` +
    `<div class="letter-signoff">${line('sender.name', '', 'value strong')}${line('sender.job_title', '', 'value muted')}<div class="value">{{company.legal_name}}</div></div>`,
}

/** The content of a type of document, the same in every style. */
export function bodyOf(type: DocumentType): string {
  const body = bodies[type]()
  return type === 'presentation' ? body : body + footBelow(body)
}
