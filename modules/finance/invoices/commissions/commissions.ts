import { toCoins } from '~/packages/core/coins'
import { text, type Text } from '~/packages/core/text'

/** When a commission becomes payable. */
export type PayoutTrigger = 'invoice_sent' | 'invoice_paid'

export const payoutTriggers: Record<PayoutTrigger, Text> = {
  invoice_paid: text('finance:commissions.whenPaid', 'Once the invoice is paid'),
  invoice_sent: text('finance:commissions.whenSent', 'Once the invoice is sent'),
}

export type Staff = { id: string; name: string; department: string | null }

export type Share = { employee_id: string; amount: number; allocation_percent: number; team_label: string | null }

/** A commission for one person, or the same part of it for everybody in a team. */
export function sharesOf(
  people: Staff[],
  team: string | null,
  { amount, percent, currency }: { amount: number; percent: number; currency: string },
): Share[] {
  return people.map(({ id }) => ({
    employee_id: id,
    amount: toCoins(amount / people.length, currency),
    allocation_percent: Number((percent / people.length).toFixed(2)),
    team_label: team,
  }))
}

/** So many percent of what an invoice brings without tax. */
export const commissionOn = (net: number, percent: number, currency: string): number =>
  toCoins((net * percent) / 100, currency)
