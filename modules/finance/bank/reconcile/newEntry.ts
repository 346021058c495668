import type { Account } from '~/modules/finance/services/accounts'
import { coinDigits } from '~/packages/core/coins'
import type { NewEntryLine, OpenLine, StoredRule } from './reconcileData'

export type EntryPart = { id: string; account_id: string | null; description: string; amount: number | null }

const fees = /\b(fee|fees|charge|gebyr|omkostning)/i

/** The account that a line most likely belongs to: by its rule, by AI, or because it is a fee of the bank. */
export function proposedAccount(line: OpenLine, accounts: Account[], rules: StoredRule[]): string | null {
  const rule = rules.find(({ name, target_account_id }) => name === line.category && target_account_id)
  const proposed = accounts.find(({ name }) => name === line.ai_category)
  const isFee = fees.test(`${line.description} ${line.merchant_name}`) && line.amount < 0
  const fee = isFee ? accounts.find(({ role }) => role === 'bank_fees') : undefined
  return rule?.target_account_id ?? proposed?.id ?? fee?.id ?? null
}

/** How much of a line belongs to no account yet, to the smallest coin. */
export function leftToAssign(amount: number, parts: EntryPart[], currency: string): number {
  const coins = 10 ** coinDigits(currency)
  const given = parts.reduce((sum, part) => sum + Math.round((part.amount ?? 0) * coins), 0)
  return (Math.round(amount * coins) - given) / coins
}

/** The parts that are sent: those with an amount. Undefined while one of them has no account. */
export function enteredLines(parts: EntryPart[], description: string): NewEntryLine[] | undefined {
  const filled = parts.filter(({ amount }) => amount)
  const lines = filled.flatMap((part) =>
    part.account_id && part.amount
      ? [{ account_id: part.account_id, amount: part.amount, description: part.description.trim() || description }]
      : [],
  )
  return lines.length === filled.length && lines.length > 0 ? lines : undefined
}
