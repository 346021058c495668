import { text } from '~/packages/core/text'

/** What a template may ask for, as people look for it. */
export const variableGroups = [
  {
    label: text('proposals:variables.customer', 'Customer'),
    variables: [
      '{{contact.full_name}}',
      '{{contact.company_name}}',
      '{{contact.company_address}}',
      '{{contact.email}}',
    ],
  },
  {
    label: text('proposals:variables.document', 'Document'),
    variables: [
      '{{document.title}}',
      '{{document.date}}',
      '{{document.valid_until}}',
      '{{document.notes}}',
      '{{document.terms}}',
    ],
  },
  {
    label: text('proposals:variables.amounts', 'Items and amounts'),
    variables: ['{{items_table}}', '{{pricing.subtotal}}', '{{pricing.tax}}', '{{pricing.total}}'],
  },
  {
    label: text('proposals:variables.company', 'Your company'),
    variables: [
      '{{company.legal_name}}',
      '{{company.address}}',
      '{{company.email}}',
      '{{company.phone}}',
      '{{brand.logo}}',
      '{{sender.name}}',
    ],
  },
]
