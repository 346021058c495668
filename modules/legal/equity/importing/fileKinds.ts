import { text, type Text } from '~/packages/core/text'

const namedKinds = [
  'optionholders',
  'optionplans',
  'essplans',
  'rsuplans',
  'warrantplans',
  'transactions_options',
  'transactions_shares',
  'transactions_ess',
  'transactions_rsus',
  'transactions_warrants',
  'transactions_notes',
] as const
type ExportFileKind = 'contacts' | 'shareholders' | (typeof namedKinds)[number] | 'excelsior' | 'unknown'
type GenericKind = 'stakeholders' | 'securities' | 'transactions' | 'unknown'

const wordsOf = (headers: string[]) => {
  const all = headers.join(',').toLowerCase()
  return (...words: string[]) => words.every((word) => all.includes(word))
}

/** What a file of another system's export is, by its name, else by its columns. A workbook holds several of them. */
export function detectExportFileKind(fileName: string, headers: string[]): ExportFileKind {
  const name = fileName.toLowerCase()
  const has = wordsOf(headers)
  if (name.includes('contacts')) return 'contacts'
  if (name.includes('shareholders')) return 'shareholders'
  const named = namedKinds.find((kind) => name.includes(kind))
  if (named) return named
  if (name.includes('excelsior') || /\.xlsx?$/.test(name)) return 'excelsior'
  if (has('option holder', 'esop pool')) return 'optionplans'
  if (has('shareholder type', 'total shares')) return 'shareholders'
  if (has('contact email', 'shareholder type')) return 'contacts'
  if (has('rsu holder')) return 'rsuplans'
  if (has('warrant holder')) return 'warrantplans'
  if (has('optionholder name', 'transaction')) return 'transactions_options'
  if (has('shareholder name', 'transaction')) return 'transactions_shares'
  return 'unknown'
}

/** The same for tables that people keep themselves. */
export function detectGenericImportKind(fileName: string, headers: string[]): GenericKind {
  const name = fileName.toLowerCase()
  const has = wordsOf(headers)
  const isNamed = (...words: string[]) => words.some((word) => name.includes(word))
  if (isNamed('stakeholder', 'holder')) return 'stakeholders'
  if (isNamed('securities', 'cap table', 'captable', 'cap_table')) return 'securities'
  if (isNamed('transaction', 'ledger', 'activity')) return 'transactions'
  if (has('security type') || has('share class') || has('shares', 'holder')) return 'securities'
  if (has('transaction') && (has('type') || has('date'))) return 'transactions'
  if ((has('name') || has('email')) && has('type') && !has('shares')) return 'stakeholders'
  if (has('grant date') || has('exercise price') || has('vesting')) return 'securities'
  if (has('issuance') || has('transfer') || has('cancellation')) return 'transactions'
  return 'unknown'
}

export type FileKind = Exclude<ExportFileKind, 'excelsior'> | GenericKind

/** What a file or a sheet seems to be. A list of holders that says what each of them has brings that, too. */
export function fileKindOf(name: string, headers: string[]): FileKind {
  const kind = detectExportFileKind(name, headers)
  if (kind !== 'excelsior' && kind !== 'unknown') return kind
  const generic = detectGenericImportKind(name, headers)
  const has = wordsOf(headers)
  return generic === 'stakeholders' && has('shares') && (has('name') || has('holder')) ? 'securities' : generic
}

/** As people choose among them. */
export const fileKinds: Record<FileKind, Text> = {
  contacts: text('equity:move.contacts', 'Contacts'),
  stakeholders: text('equity:move.holders', 'List of holders'),
  shareholders: text('equity:move.shareholders', 'Shareholders with their shares'),
  securities: text('equity:move.securities', 'Cap table with shares or grants'),
  transactions_shares: text('equity:move.shareLines', 'Transactions of shares'),
  transactions: text('equity:move.transactions', 'Ledger with givers and receivers'),
  optionholders: text('equity:move.optionHolders', 'Holders of options'),
  optionplans: text('equity:move.options', 'Grants of options'),
  essplans: text('equity:move.employeeShares', 'Grants of employee shares'),
  rsuplans: text('equity:move.stockUnits', 'Grants of restricted stock units'),
  warrantplans: text('equity:move.warrants', 'Grants of warrants'),
  transactions_options: text('equity:move.optionLines', 'Transactions of options'),
  transactions_ess: text('equity:move.employeeLines', 'Transactions of employee shares'),
  transactions_rsus: text('equity:move.unitLines', 'Transactions of restricted stock units'),
  transactions_warrants: text('equity:move.warrantLines', 'Transactions of warrants'),
  transactions_notes: text('equity:move.notes', 'Convertible notes'),
  unknown: text('equity:move.leaveOut', 'Something else, which stays out'),
}
