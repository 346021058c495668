import { groupRows } from '~/packages/core/groupRows'
import type { Letter } from '~/packages/core/languages/letterIn'
import { writeDay } from '~/shared/ui/days'
import { buildCustomerStatement, type CustomerMove } from './customerStatement'
import type { DateRange } from '~/packages/core/reports/sheet'
import type { Sheet } from '~/packages/core/reports/sheet'

type Billed = CustomerMove & { currency: string }

/** What a customer was billed and has paid, for the screen and for the paper that they get in their own language. */
export const customerSheets = (moves: Billed[], range: DateRange, { t, tag }: Pick<Letter, 't' | 'tag'>): Sheet[] =>
  groupRows(moves, ({ currency }) => currency).map(([currency, own]): Sheet => {
    const found = buildCustomerStatement(range.startDate, range.endDate, own)
    return {
      currency,
      columns: [
        { label: t('letters:statement.invoice', 'Invoice') },
        { label: t('letters:statement.date', 'Date'), isText: true },
        { label: t('letters:statement.charged', 'Charged') },
        { label: t('letters:statement.paid', 'Paid') },
        { label: t('letters:statement.balanceIn', 'Balance, {{currency}}', { currency }) },
      ],
      rows: [
        {
          id: 'opening',
          name: t('letters:statement.openBefore', 'Earlier balance'),
          cells: [writeDay(range.startDate, tag), null, null, found.openingBalance],
        },
        ...found.lines.map(({ id, invoiceId, isGone, kind, date, invoiceNumber, charge, payment, balance }) => ({
          id,
          name: {
            charge: invoiceNumber,
            correction: t('letters:statement.correctionOf', 'Correction of {{number}}', { number: invoiceNumber }),
            end: t('letters:statement.voided', '{{number}}, voided', { number: invoiceNumber }),
            credit: t('letters:statement.creditOn', 'Credit on {{number}}', { number: invoiceNumber }),
            payment: t('letters:statement.paymentOf', 'Payment of {{number}}', { number: invoiceNumber }),
          }[kind],
          cells: [writeDay(date, tag), charge || null, payment || null, balance],
          ...(!isGone && { href: `/ops/finance/invoices/${invoiceId}` }),
        })),
        {
          id: 'closing',
          kind: 'sum' as const,
          name: t('letters:statement.total', 'Total'),
          cells: [null, found.totalCharged, found.totalPaid, found.closingBalance],
        },
      ],
    }
  })
