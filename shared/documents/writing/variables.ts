import { text, type Text } from '~/packages/core/text'

type Variable = [path: string, label: Text]

/** What a template may ask for, as people look for it. */
export const variableGroups: { label: Text; variables: Variable[] }[] = [
  {
    label: text('papers:variables.contact', 'Contact'),
    variables: [
      ['contact.full_name', text('papers:variables.name', 'Name')],
      ['contact.company_name', text('papers:variables.companyName', 'Company name')],
      ['contact.company_address', text('papers:variables.address', 'Address')],
      ['contact.email', text('papers:variables.email', 'Email')],
      ['contact.phone', text('papers:variables.phone', 'Phone')],
    ],
  },
  {
    label: text('papers:variables.document', 'Document'),
    variables: [
      ['document.title', text('papers:variables.title', 'Title')],
      ['document.number', text('papers:variables.number', 'Number')],
      ['document.date', text('papers:variables.date', 'Date')],
      ['document.due_date', text('papers:variables.dueDate', 'Due date')],
      ['document.valid_until', text('papers:variables.validUntil', 'Valid until')],
      ['document.description', text('papers:variables.description', 'Description')],
      ['document.notes', text('papers:variables.notes', 'Notes')],
      ['document.terms', text('papers:variables.terms', 'Terms')],
      ['today.formatted', text('papers:variables.today', 'Today')],
    ],
  },
  {
    label: text('papers:variables.amounts', 'Items and amounts'),
    variables: [
      ['items_table', text('papers:variables.items', 'Table of all items')],
      ['pricing.subtotal', text('papers:variables.subtotal', 'Subtotal')],
      ['pricing.tax', text('papers:variables.tax', 'Tax')],
      ['pricing.total', text('papers:variables.total', 'Total')],
      ['pricing.amount_due', text('papers:variables.amountDue', 'Amount due')],
    ],
  },
  {
    label: text('papers:variables.company', 'Your company'),
    variables: [
      ['brand.logo', text('papers:variables.logo', 'Logo')],
      ['company.legal_name', text('papers:variables.name', 'Name')],
      ['company.address', text('papers:variables.address', 'Address')],
      ['company.email', text('papers:variables.email', 'Email')],
      ['company.phone', text('papers:variables.phone', 'Phone')],
      ['company.registration_number', text('papers:variables.registration', 'Registration number')],
      ['company.vat_number', text('papers:variables.vat', 'VAT number')],
      ['sender.name', text('papers:variables.sender', 'Who sends it')],
      ['defaults.payment_terms', text('papers:variables.paymentTerms', 'Terms of payment')],
      ['defaults.payment_instructions', text('papers:variables.account', 'Where to pay')],
    ],
  },
]
