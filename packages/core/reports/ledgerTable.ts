import { plainCoins } from '~/packages/core/coins'
import { sumOf } from '~/packages/core/sumOf'
import { accountTypes, isAccountType } from './accounts'
import { type DateRange, type Sheet, type SheetRow, type Words } from './sheet'
import type { LedgerAccountRow } from './statements'

type Line = LedgerAccountRow['entries'][number]
type Options = { currency: string; hrefOf?: (line: Line) => string | undefined }

/** Every movement of each account with its running sum. */
export function ledgerTable(words: Words, accounts: LedgerAccountRow[], { currency, hrefOf }: Options): Sheet {
  const { t } = words
  const typeOf = (type: string) =>
    isAccountType(type) ? t(accountTypes[type].label.key, accountTypes[type].label.english) : type
  const rowsOf = (account: LedgerAccountRow): SheetRow[] => [
    {
      id: account.id,
      kind: 'title',
      code: account.code,
      name: account.name,
      cells: [typeOf(account.account_type)],
    },
    ...account.entries.map((line) => ({
      id: line.line_id,
      name: line.description ?? line.reference ?? t('nav:payroll', 'Payroll'),
      cells: [
        words.day(line.entry_date),
        line.reference,
        line.debit || null,
        line.credit || null,
        line.running_balance,
      ],
      href: hrefOf?.(line),
    })),
    {
      id: `${account.id} sum`,
      kind: 'sum',
      name: t('finance:total', 'Total'),
      cells: [
        null,
        null,
        sumOf(account.entries.map(({ debit }) => debit)),
        sumOf(account.entries.map(({ credit }) => credit)),
        account.closing_balance,
      ],
    },
  ]
  return {
    currency,
    columns: [
      { label: t('finance:description', 'Description') },
      { label: t('finance:date', 'Date'), isText: true },
      { label: t('finance:reference', 'Reference'), isText: true },
      { label: t('finance:debitIn', 'Debit, {{currency}}', { currency }) },
      { label: t('finance:creditIn', 'Credit, {{currency}}', { currency }) },
      { label: t('reports:runningSum', 'Running sum') },
    ],
    rows: accounts.flatMap(rowsOf),
  }
}

/** The same for a file. */
export function ledgerCsv(
  accounts: LedgerAccountRow[],
  { startDate, endDate }: DateRange,
  currency: string,
): string[][] {
  const money = (amount: number) => plainCoins(amount, currency)
  return [
    ['General Ledger'],
    ['Period', `${startDate} → ${endDate}`],
    ['Currency', currency],
    [''],
    ...accounts.flatMap(({ code, name, account_type, entries, opening_balance, closing_balance }) => [
      [`${code} — ${name}`, account_type],
      ['Date', 'Reference', 'Description', 'Debit', 'Credit', 'Balance'],
      ['', '', 'Opening Balance', '', '', money(opening_balance)],
      ...entries.map(({ entry_date, reference, description, debit, credit, running_balance }) => [
        entry_date,
        reference ?? '',
        description ?? (reference ? '' : 'Payroll'),
        debit === 0 ? '' : money(debit),
        credit === 0 ? '' : money(credit),
        money(running_balance),
      ]),
      [
        '',
        '',
        'Total',
        money(sumOf(entries.map(({ debit }) => debit))),
        money(sumOf(entries.map(({ credit }) => credit))),
        money(closing_balance),
      ],
      [''],
    ]),
  ]
}
