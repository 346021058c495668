import { inCoins } from '~/packages/core/coins'
type Invoice = {
  firstName?: string | null
  number: string | null
  amount: number
  currency: string
  /** "2026-05-14" */
  dueDate?: string | null
  /** Whether that day is over where the company is. */
  isLate?: boolean
  isPaid?: boolean
  /** Whether the mail brings the invoice as a file. */
  isAttached?: boolean
  /** What the customer has already: the same invoice, or one that was corrected since. */
  known?: 'same' | 'corrected' | null
}

/** Stands for the address of the invoice until the mail is made. */
export const paperLinkMark = '[Online Invoice Link]'
/** In its place there is a button. */
export const paperLinkLine = `View your bill online: ${paperLinkMark}`

/** What the customer reads in the mail with an invoice, unless somebody writes it anew. */
export function buildInvoiceEmailMessage({
  firstName,
  number,
  amount,
  currency,
  dueDate,
  isLate,
  isPaid,
  isAttached,
  known,
}: Invoice): string {
  const money = new Intl.NumberFormat('en', inCoins(currency)).format(amount)
  const day = (date: string) =>
    new Intl.DateTimeFormat('en-GB', { day: '2-digit', month: 'long', year: 'numeric', timeZone: 'UTC' }).format(
      new Date(`${date}T00:00:00Z`),
    )
  return [
    `Hi ${firstName || 'there'},`,
    ...(known === 'same' && dueDate && isLate && !isPaid
      ? [`${money} of invoice ${number ?? ''} is still owed. It was due on ${day(dueDate)}.`]
      : [
          known === 'corrected'
            ? `We have corrected invoice ${number ?? ''}. It now comes to ${money} and takes the place of the one you had.`
            : `Here's invoice ${number ?? ''} for ${money}.`,
          isPaid
            ? 'It is settled, and nothing is owed for it any more.'
            : dueDate
              ? `The amount outstanding of ${money} ${isLate ? 'was' : 'is'} due on ${day(dueDate)}.`
              : isAttached && 'Please find your invoice attached.',
        ]),
    paperLinkLine,
    'From your online bill you can print a PDF or export a CSV.',
    'If you have any questions, please let us know.',
    'Thanks,',
  ]
    .filter(Boolean)
    .join('\n\n')
}

type Subject = { number: string | null; seller: string | undefined; isCorrected: boolean; isReminder: boolean }

/** What the mail with an invoice is about: a customer tells a reminder from the first mail. */
export function invoiceSubject({ number, seller, isCorrected, isReminder }: Subject): string {
  const kind = isCorrected ? 'Corrected invoice' : isReminder ? 'Reminder: invoice' : 'Invoice'
  return [`${kind} ${number ?? ''}`.trim(), seller].filter(Boolean).join(' from ')
}
