import { sumOf } from '~/modules/finance/services/sumOf'
import { dayOf } from '~/shared/ui/days'

export type StatementInvoice = {
  id: string
  invoice_number: string | null
  issue_date: string | null
  paid_at: string | null
  total: number | null
  amount_paid: number | null
  updated_at: string
  /** What was taken off it. */
  credits: { amount: number; created_at: string }[]
}

const dayOfMoment = (moment: string) => dayOf(new Date(moment))

/** Of a part that came nobody kept the day: it came by the last change. */
export const paidOn = ({ paid_at, updated_at }: Pick<StatementInvoice, 'paid_at' | 'updated_at'>): string =>
  dayOfMoment(paid_at ?? updated_at)

/** What a customer was charged, credited and paid between two days, with what was open before. */
export function buildCustomerStatement(from: string, to: string, invoices: StatementInvoice[]) {
  const moves = invoices.flatMap((invoice) => {
    const { id, issue_date, amount_paid } = invoice
    const move = (kind: 'charge' | 'credit' | 'payment', date: string, charge: number, payment: number) => ({
      id,
      invoiceNumber: invoice.invoice_number || id.slice(0, 8),
      kind,
      date,
      charge,
      payment,
    })
    const paymentDay = paidOn(invoice)
    return [
      ...(issue_date ? [move('charge', issue_date, invoice.total ?? 0, 0)] : []),
      ...invoice.credits.map(({ amount, created_at }) => move('credit', dayOfMoment(created_at), -amount, 0)),
      // What was never charged was not open before either.
      ...(amount_paid && (issue_date || paymentDay >= from) ? [move('payment', paymentDay, 0, amount_paid)] : []),
    ]
  })
  const openingBalance = sumOf(moves.filter(({ date }) => date < from).map(({ charge, payment }) => charge - payment))
  let balance = openingBalance
  const lines = moves
    .filter(({ date }) => date >= from && date <= to)
    .toSorted((one, other) => one.date.localeCompare(other.date) || other.charge - one.charge)
    .map((line) => {
      balance = sumOf([balance, line.charge, -line.payment])
      return { ...line, balance }
    })
  return {
    from,
    to,
    openingBalance,
    lines,
    totalCharged: sumOf(lines.map(({ charge }) => charge)),
    totalPaid: sumOf(lines.map(({ payment }) => payment)),
    closingBalance: balance,
  }
}
