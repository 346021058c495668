import { sumOf } from '~/modules/finance/services/sumOf'

export type StatementInvoice = {
  id: string
  invoice_number: string | null
  issue_date: string | null
  paid_at: string | null
  total: number | null
  amount_paid: number | null
}

/** What a customer was charged and paid between two days, with what was open before. */
export function buildCustomerStatement(from: string, to: string, invoices: StatementInvoice[]) {
  const isWithin = (day: string | null): day is string => day !== null && day >= from && day <= to
  const facts = invoices.map((invoice) => ({
    ...invoice,
    number: invoice.invoice_number || invoice.id.slice(0, 8),
    total: invoice.total ?? 0,
    paid: invoice.amount_paid ?? 0,
    paidOn: invoice.paid_at?.slice(0, 10) ?? null,
  }))
  const openingBalance = sumOf(
    facts
      .filter(({ issue_date }) => issue_date !== null && issue_date < from)
      .map(({ total, paid, paidOn }) => total - (paidOn !== null && paidOn < from ? paid : 0)),
  )
  const moves = facts.flatMap(({ id, number, issue_date, total, paid, paidOn }) => [
    ...(isWithin(issue_date)
      ? [{ id, date: issue_date, invoiceNumber: number, kind: 'charge' as const, charge: total, payment: 0 }]
      : []),
    ...(isWithin(paidOn) && paid > 0
      ? [{ id, date: paidOn, invoiceNumber: number, kind: 'payment' as const, charge: 0, payment: paid }]
      : []),
  ])
  let balance = openingBalance
  const lines = moves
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
