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

/** A commission for one person, or the same part of it for everybody in a team. All parts come to the whole: some take a coin more. */
export function sharesOf(
  people: Staff[],
  team: string | null,
  { amount, percent, currency }: { amount: number; percent: number; currency: string },
): Share[] {
  const upTo = (count: number, whole: number, code: string) => toCoins((whole * count) / people.length, code)
  const part = (place: number, whole: number, code: string) =>
    toCoins(upTo(place + 1, whole, code) - upTo(place, whole, code), code)
  return people.map(({ id }, place) => ({
    employee_id: id,
    amount: part(place, amount, currency),
    // In hundredths, as money has its cents.
    allocation_percent: part(place, percent, 'EUR'),
    team_label: team,
  }))
}

/** So many percent of what an invoice brings without tax. */
export const commissionOn = (net: number, percent: number, currency: string): number =>
  toCoins((net * percent) / 100, currency)
