import { escapeMarkup, unescapeMarkup } from '~/packages/core/escapeMarkup'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import { proposedInterest, proposedTerms } from './proposedTerms'

// The settings of companies propose this one.
const lateInterest = text('letters:paper.lateInterest', 'Late payments bear interest as the law allows.')

/** What papers say by themselves. Their templates are English, also those that companies have made of them. */
const words = [
  text('letters:paper.proposal', 'Proposal'),
  text('letters:paper.quotation', 'Quotation'),
  text('letters:paper.invoice', 'Invoice'),
  text('letters:paper.creditNote', 'Credit note'),
  text('letters:paper.receipt', 'Receipt'),
  text('letters:paper.estimate', 'Estimate'),
  text('letters:paper.purchaseOrder', 'Purchase order'),
  text('letters:paper.orderForm', 'Order form'),
  text('letters:paper.number', 'No.'),
  text('letters:paper.forInvoice', 'for invoice'),
  text('letters:paper.vat', 'VAT'),
  text('letters:paper.registration', 'Reg. no.'),
  text('letters:paper.termsAt', 'Terms:'),
  text('letters:paper.preparedFor', 'Prepared for'),
  text('letters:paper.preparedBy', 'Prepared by'),
  text('letters:paper.quoteTo', 'Quote to'),
  text('letters:paper.billTo', 'Bill to'),
  text('letters:paper.creditTo', 'Credit to'),
  text('letters:paper.from', 'From'),
  text('letters:paper.customer', 'Customer'),
  text('letters:paper.vendor', 'Vendor'),
  text('letters:paper.supplier', 'Supplier'),
  text('letters:paper.client', 'Client'),
  text('letters:paper.shipTo', 'Ship to'),
  text('letters:paper.date', 'Date'),
  text('letters:paper.issued', 'Issued'),
  text('letters:paper.orderDate', 'Order date'),
  text('letters:paper.validUntil', 'Valid until'),
  text('letters:paper.due', 'Due'),
  text('letters:paper.delivery', 'Delivery'),
  text('letters:paper.reason', 'Reason'),
  text('letters:paper.receivedFrom', 'Received from'),
  text('letters:paper.paidBy', 'Paid by'),
  text('letters:paper.overview', 'Overview'),
  text('letters:paper.projectOverview', 'Project overview'),
  text('letters:paper.scope', 'Scope & investment'),
  text('letters:paper.costs', 'Cost breakdown'),
  text('letters:paper.whatItCosts', 'What it costs'),
  text('letters:paper.notes', 'Notes'),
  text('letters:paper.terms', 'Terms'),
  text('letters:paper.item', 'Item'),
  text('letters:paper.description', 'Description'),
  text('letters:paper.quantity', 'Quantity'),
  text('letters:paper.qty', 'Qty'),
  text('letters:paper.unit', 'Unit'),
  text('letters:paper.unitPrice', 'Unit price'),
  text('letters:paper.amount', 'Amount'),
  text('letters:paper.noItems', 'No items added.'),
  text('letters:paper.subtotal', 'Subtotal'),
  text('letters:paper.discount', 'Discount'),
  text('letters:paper.tax', 'Tax'),
  text('letters:paper.includesTax', 'Includes tax'),
  text('letters:paper.of', 'of'),
  text('letters:paper.shipping', 'Shipping'),
  text('letters:paper.total', 'Total'),
  text('letters:paper.paid', 'Paid'),
  text('letters:paper.credit', 'Credit'),
  text('letters:paper.credited', 'Credited'),
  text('letters:paper.creditedInAll', 'Credited in all'),
  text('letters:paper.amountDue', 'Amount due'),
  text('letters:paper.totalPaid', 'Total paid'),
  text('letters:paper.paymentDetails', 'Payment details'),
  text('letters:paper.bank', 'Bank'),
  text('letters:paper.account', 'Account'),
  text('letters:paper.authorised', 'Authorised'),
  text('letters:paper.authorisedBy', 'Authorised by'),
  text('letters:paper.acceptedBy', 'Accepted by'),
  text('letters:paper.dateLine', 'Date: _____________'),
  text('letters:paper.isEstimate', 'This is an estimate. Final costs may vary with actual scope.'),
  text('letters:paper.agenda', 'Agenda'),
  text('letters:paper.toCover', 'What we will cover'),
  text('letters:paper.whereWeStand', 'Where we stand'),
  text('letters:paper.keyPoints', 'Key points'),
  text('letters:paper.mattersMost', 'What matters most'),
  text('letters:paper.thankYou', 'Thank you'),
  text('letters:paper.generated', 'Generated'),
  text('letters:paper.dear', 'Dear'),
  text('letters:paper.sincerely', 'Yours sincerely,'),
  lateInterest,
]
const byEnglish = new Map(words.map((one) => [one.english, one]))

/** A word of papers in the language of their reader. What is none stays as it is. */
export function paperWord(english: string, t: Translate): string {
  const known = byEnglish.get(english)
  return known ? t(known.key, known.english) : english
}

/** Terms as the settings propose them, in the language of the reader. What a company has worded itself stays. */
export function usualTerms(terms: string, t: Translate): string {
  const [days = ''] = /\d{1,3}/.exec(terms) ?? []
  if (days && proposedTerms.has(terms.replace(days, '#')))
    return t('letters:paper.withinDays', 'Payment within {{days}} days', { days })
  return paperWord(proposedInterest.has(terms) ? lateInterest.english : terms, t)
}

/** Some languages greet after the name, with a title or another sign than a comma. */
const greeted = (template: string, t: Translate) =>
  template.replace(/Dear (\{\{[\w.]{1,60}\}\}),/g, (_, name: string) =>
    t('letters:paper.dearName', 'Dear {{name}},', { name }),
  )

/** A template that says its own words in the language of its reader. What people have written into it stays. */
export const inWordsOf = (template: string, t: Translate): string =>
  greeted(template, t).replace(/[^<>{}]+/g, (markup, place: number) => {
    const english = unescapeMarkup(markup.trim())
    // Between "<" and ">" stand names of elements.
    if (template[place - 1] === '<' || !byEnglish.has(english)) return markup
    return markup.replace(markup.trim(), () => escapeMarkup(paperWord(english, t)))
  })
