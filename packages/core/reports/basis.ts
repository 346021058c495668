import { text } from '~/packages/core/text'

/** When invoices and bills count, where other reports count them on another day. */
export const paidBasis = text('reports:paidBasis', 'Invoices and bills count on the day they are paid.')
export const taxBasis = text(
  'finance:salesTax.basis',
  'Invoices and bills count on their own date, whether or not they are paid. The ledger counts them on the day they are paid. All other entries count on their day.',
)
