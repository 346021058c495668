import { normalSide, type Account, type AccountType, type Side } from '~/packages/core/reports/accounts'
import type { ImportedRow } from './importedTable'
import { inferAccountType, matchAccountByName, matchImportedAccount } from './matchAccounts'

export type OpeningLine = {
  account_id: string
  account_code: string
  account_name: string
  debit: number
  credit: number
}

type Known = Pick<Account, 'id' | 'code' | 'name' | 'account_type' | 'balance_type'>

const onSide = (amount: number, side: Side) => ({
  debit: side === 'debit' ? amount : 0,
  credit: side === 'credit' ? amount : 0,
})

/** What was typed for each account, on the side where it usually stands. */
export const manualLines = (accounts: Known[], amounts: Record<string, number | null>): OpeningLine[] =>
  accounts.flatMap(({ id, code, name, balance_type }) => {
    const amount = amounts[id]
    if (!amount) return []
    return [
      {
        account_id: id,
        account_code: code,
        account_name: name,
        ...onSide(amount, balance_type === 'debit' ? 'debit' : 'credit'),
      },
    ]
  })

export const sumsOf = (lines: OpeningLine[]) => {
  const sum = (side: Side) => Math.round(lines.reduce((total, line) => total + line[side] * 1000, 0)) / 1000
  const [debit, credit] = [sum('debit'), sum('credit')]
  return { debit, credit, difference: Math.abs(debit - credit) }
}

/** Why lines cannot be posted yet. */
export function openingProblem(lines: OpeningLine[]): 'few' | 'uneven' | undefined {
  if (lines.length < 2) return 'few'
  return sumsOf(lines).difference > 0.0100001 ? 'uneven' : undefined
}

/** What becomes of a row of the file. */
export type AccountMapping = {
  id: string
  fileRow: ImportedRow
  action: 'map' | 'create' | 'skip'
  /** The account that exists, or the one that is made. */
  coaId: string
  createData: { code: string; name: string; account_type: AccountType }
}

/** A number of the same kind that no account has. */
function freeCode(type: AccountType, accounts: Known[], taken: Set<string>): string {
  const codes = accounts.filter(({ account_type }) => account_type === type).map(({ code }) => Number(code))
  let next = Math.max(999, ...codes.filter(Number.isFinite)) + 1
  while (taken.has(String(next))) next++
  return String(next)
}

/** Proposes an account for each row, or a new one where none fits. Plain lists of balances are matched more freely. */
export function proposeMappings(rows: ImportedRow[], accounts: Known[]): AccountMapping[] {
  const isChart = rows.some(({ rawCode, rawType }) => rawCode || rawType)
  const taken = new Set(accounts.map(({ code }) => code))
  return rows.map((fileRow) => {
    const { rawName, rawCode, rawType } = fileRow
    const found = isChart
      ? matchImportedAccount(rawCode, rawName, accounts, rawType)
      : matchAccountByName(rawName, accounts)
    const account_type = rawType ? inferAccountType(rawType) : 'expense'
    const code = rawCode && !taken.has(rawCode) ? rawCode : freeCode(account_type, accounts, taken)
    if (!found) taken.add(code)
    return {
      id: crypto.randomUUID(),
      fileRow,
      action: found ? 'map' : 'create',
      coaId: found ?? crypto.randomUUID(),
      createData: { code, name: rawName, account_type },
    }
  })
}

/** How a column of balances is meant: with a sign, debit being positive, or each on the usual side of its account. */
export type BalanceStyle = 'signed' | 'usual'

export const balanceStyleOf = (rows: ImportedRow[]): BalanceStyle =>
  rows.some(({ balance }) => balance !== null && balance < 0) ? 'signed' : 'usual'

/** The balances of the rows that are taken over. */
export function importedLines(mappings: AccountMapping[], accounts: Known[], style: BalanceStyle): OpeningLine[] {
  return mappings.flatMap(({ action, coaId, createData, fileRow }) => {
    if (action === 'skip') return []
    const account = action === 'map' ? accounts.find(({ id }) => id === coaId) : undefined
    if (action === 'map' && !account) return []
    const { balance } = fileRow
    const usual = account
      ? account.balance_type === 'debit'
        ? 'debit'
        : 'credit'
      : normalSide(createData.account_type)
    const sides =
      balance === null
        ? { debit: Math.abs(fileRow.debit), credit: Math.abs(fileRow.credit) }
        : style === 'usual'
          ? onSide(balance, usual)
          : onSide(Math.abs(balance), balance > 0 ? 'debit' : 'credit')
    if (sides.debit === 0 && sides.credit === 0) return []
    const { code, name } = account ?? createData
    return [{ account_id: coaId, account_code: code, account_name: name, ...sides }]
  })
}
