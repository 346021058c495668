/** A file of payments as Australian banks take it: records of 120 characters each. */
export type DirectEntryFile = {
  header: { bankMnemonic: string; apcaUserId: string; userName: string; description: string; processingDate: Date }
  /** The account from which the payments are made. */
  trace: { bsb: string; accountNumber: string; remitterName: string }
  payments: DirectEntryPayment[]
}
export type DirectEntryPayment = {
  bsb: string
  accountNumber: string
  accountTitle: string
  amountCents: number
  transactionCode?: string
  lodgementReference?: string
}

/** Its message begins with the field that is wrong. */
export class DirectEntryFileError extends Error {
  override name = 'DirectEntryFileError'
}

const refuse = (message: string): never => {
  throw new DirectEntryFileError(message)
}

/** Letters that have no accent to lose. */
const plain: Record<string, string> = {
  ß: 'ss',
  æ: 'ae',
  ø: 'o',
  œ: 'oe',
  đ: 'd',
  ð: 'd',
  þ: 'th',
  ł: 'l',
  ı: 'i',
  '’': "'",
  '–': '-',
}

/** Banks count bytes and know no accents. */
const clean = (value: string | undefined) =>
  (value ?? '')
    .normalize('NFD')
    .replaceAll(/\p{M}/gu, '')
    .replaceAll(/[^\x20-\x7e]/g, (sign) => {
      const known = plain[sign.toLowerCase()] ?? ' '
      return sign === sign.toLowerCase() ? known : known.toUpperCase()
    })
    .replaceAll(/ +/g, ' ')
    .trim()

const start = (value: string, width: number) => value.slice(0, width).padEnd(width)
const blank = (width: number) => ' '.repeat(width)

const cents = (amount: number, path: string) =>
  Number.isSafeInteger(amount) && amount > 0 && amount <= 9_999_999_999
    ? String(amount).padStart(10, '0')
    : refuse(`${path}: must be whole cents above 0 (got "${amount}")`)

function bsbOf(value: string, path: string): string {
  const digits = value.replaceAll(/[\s-]/g, '')
  if (!/^\d{6}$/.test(digits)) return refuse(`${path}: must be 6 digits, e.g. 062-000 (got "${value}")`)
  return `${digits.slice(0, 3)}-${digits.slice(3)}`
}

function accountOf(value: string, path: string): string {
  const digits = value.replaceAll(/[\s-]/g, '')
  if (!/^\d{1,9}$/.test(digits)) return refuse(`${path}: must be up to 9 digits (got "${value}")`)
  return digits.padStart(9)
}

/** As DDMMYY. */
const dayOf = (date: Date) =>
  [date.getUTCDate(), date.getUTCMonth() + 1, date.getUTCFullYear() % 100]
    .map((part) => String(part).padStart(2, '0'))
    .join('')

export function buildDescriptiveRecord(header: DirectEntryFile['header']): string {
  const bank = clean(header.bankMnemonic).toUpperCase()
  if (!/^[A-Z]{3}$/.test(bank)) {
    refuse(`header.bankMnemonic: must be 3 letters, e.g. WBC (got "${header.bankMnemonic}")`)
  }
  const user = clean(header.apcaUserId).replaceAll(/\s/g, '')
  if (!/^\d{1,6}$/.test(user)) refuse(`header.apcaUserId: must be up to 6 digits (got "${header.apcaUserId}")`)
  const name = clean(header.userName) || refuse('header.userName: required')
  const description = clean(header.description) || refuse('header.description: required')
  const date = dayOf(header.processingDate)
  return `0${blank(17)}01${bank}${blank(7)}${start(name, 26)}${user.padStart(6, '0')}${start(description, 12)}${date}${blank(40)}`
}

export function buildDetailRecord(payment: DirectEntryPayment, trace: DirectEntryFile['trace'], index: number): string {
  const path = `payments[${index}]`
  const title = clean(payment.accountTitle) || refuse(`${path}.accountTitle: required`)
  const remitter = clean(trace.remitterName) || refuse('trace.remitterName: required')
  const bsb = bsbOf(payment.bsb, `${path}.bsb`)
  const account = accountOf(payment.accountNumber, `${path}.accountNumber`)
  const amount = cents(payment.amountCents, `${path}.amountCents`)
  const from = bsbOf(trace.bsb, 'trace.bsb') + accountOf(trace.accountNumber, 'trace.accountNumber')
  const reference = clean(payment.lodgementReference) || 'PAYROLL'
  const code = payment.transactionCode ?? '53'
  return `1${bsb}${account} ${code}${amount}${start(title, 32)}${start(reference, 18)}${from}${start(remitter, 16)}00000000`
}

export function buildFileTotalRecord(credit: number, debit: number, count: number): string {
  const sums = [credit - debit, credit, debit].map((sum) => String(sum).padStart(10, '0')).join('')
  return `7999-999${blank(12)}${sums}${blank(24)}${String(count).padStart(6, '0')}${blank(40)}`
}

/** The whole file, or an error that names the first field that is wrong. */
export function buildDirectEntryFile({ header, trace, payments }: DirectEntryFile): string {
  if (payments.length === 0) refuse('payments: at least one payment is required')
  const records = [
    buildDescriptiveRecord(header),
    ...payments.map((payment, index) => buildDetailRecord(payment, trace, index)),
  ]
  const credit = payments.reduce((sum, { amountCents }) => sum + amountCents, 0)
  if (credit > 9_999_999_999) refuse(`total credit exceeds field capacity (${credit} cents)`)
  records.push(buildFileTotalRecord(credit, 0, payments.length))
  for (const { length } of records) if (length !== 120) refuse(`internal: record length ${length} !== 120`)
  return records.map((record) => `${record}\r\n`).join('')
}
