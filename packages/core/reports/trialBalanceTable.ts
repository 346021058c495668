/*
 * Lays account balances out as a sheet: one row per account in the order given, then a result row
 * summed from those same rows. A side of 0 becomes null, which writeCell turns into an empty text,
 * while a total of 0 stays a number and is written.
 */
import { sumOf } from '~/packages/core/sumOf'
import type { Sheet, Words } from './sheet'

/**
 * The account_id becomes the row's id and is what hrefOf receives.
 */
type Balance = { account_id: string; code: string; name: string; debit: number; credit: number }

/** Every account at the end of a day. Debit equals credit, or the books are wrong. */
export const trialBalanceTable = (
  { t }: Pick<Words, 't'>,
  rows: Balance[],
  currency: string,
  hrefOf?: (accountId: string) => string,
): Sheet => ({
  currency,
  columns: [
    { label: t('finance:accountName', 'Account') },
    { label: t('finance:debitIn', 'Debit, {{currency}}', { currency }) },
    { label: t('finance:creditIn', 'Credit, {{currency}}', { currency }) },
  ],
  rows: [
    ...rows.map(({ account_id, code, name, debit, credit }) => ({
      id: account_id,
      code,
      name,
      cells: [debit || null, credit || null],
      href: hrefOf?.(account_id),
    })),
    {
      id: 'total',
      kind: 'result',
      name: t('finance:total', 'Total'),
      cells: [sumOf(rows.map(({ debit }) => debit)), sumOf(rows.map(({ credit }) => credit))],
    },
  ],
})
