import { namesPayment } from '~/packages/core/documents/namesPayment'
import { text, type Text } from '~/packages/core/text'
import { addDays, dateOf, dayOf, daysBetween } from '~/shared/ui/days'

/** When an invoice is to be paid: so many days after it was written, at the end of the next month, or on a day by itself. */
export type DueTerm = 'receipt' | '7' | '14' | '30' | 'next_month' | 'date'

export const dueTerms: Record<DueTerm, Text> = {
  receipt: text('finance:sales.due.receipt', 'On receipt'),
  '7': text('finance:sales.due.week', 'In 7 days'),
  '14': text('finance:sales.due.fortnight', 'In 14 days'),
  '30': text('finance:sales.due.month', 'In 30 days'),
  next_month: text('finance:sales.due.nextMonth', 'End of next month'),
  date: text('finance:sales.due.date', 'On a date'),
}

/** Null for a day that a person chooses. */
export function dueDay(term: DueTerm, issued: string): string | null {
  if (term === 'date') return null
  if (term !== 'next_month') return addDays(issued, term === 'receipt' ? 0 : Number(term))
  const date = dateOf(issued)
  return dayOf(new Date(date.getFullYear(), date.getMonth() + 2, 0))
}

/** The term that leads from one day to the other. */
export const termBetween = (issued: string | null, until: string | null): DueTerm =>
  (['receipt', '7', '14', '30', 'next_month'] as const).find((term) => issued && dueDay(term, issued) === until) ??
  'date'

/** The day by which somebody pays whose terms read "Payment within 14 days". By the same rules as `due_by` in the database. */
export function dueByWords(words: string | null | undefined, issued: string): { term: DueTerm; until: string } | null {
  if (!words) return null
  const days = /\b(\d{1,3})\b/.exec(words)?.[1]
  const named = /end of (the )?next month/i.test(words) ? 'next_month' : /receipt/i.test(words) ? 'receipt' : undefined
  const term = named ?? (['7', '14', '30'] as const).find((known) => Number(days) === Number(known)) ?? 'date'
  const until = dueDay(term, issued) ?? (days ? addDays(issued, Number(days)) : null)
  return until ? { term, until } : null
}

/** The same in words that `dueByWords` and `due_by` read, for papers that are written later. */
export function dueAfter(issued: string | null, until: string | null): string | null {
  const term = termBetween(issued, until)
  if (term === 'next_month') return 'end of next month'
  return issued && until && until >= issued ? (term === 'receipt' ? term : String(daysBetween(issued, until))) : null
}

const withoutNumbers = (words: string) => words.replace(/\d+/g, '#')

/** Agreed words that say when to pay, most of them otherwise the `usual` ones. By the same rule as `terms_of_payment` in the database. */
export const termsOfPayment = (words: string, usual: (string | null | undefined)[]): string | undefined =>
  namesPayment(words) || usual.some((one) => one && withoutNumbers(one) === withoutNumbers(words)) ? words : undefined

type Dated = { issued: string | null; until: string | null; terms: string }

/** Terms that name the days until a document is to be paid, such as "Payment within 30 days", as they read once it is another day. */
export function termsAsDue(before: Dated, next: Dated): string {
  if (next.terms !== before.terms || !before.issued || !before.until || !next.issued || !next.until) return next.terms
  const days = daysBetween(next.issued, next.until)
  // Terms without days may name other numbers, such as a fee. And while somebody changes both days, one may lie before the other.
  const named = new RegExp(`\\b${daysBetween(before.issued, before.until)}\\b(?!\\s*%)`)
  const isNamed = days >= 0 && dueByWords(next.terms, before.issued)?.until === before.until
  return isNamed ? next.terms.replace(named, String(days)) : next.terms
}

/**
 * By when a document is to be paid that is written on another day: as long after that as its term or its words say, or the `usual`
 * ones by which its day was found.
 */
export function dueFollowing(
  { issued: former, until, terms, term }: Dated & { term: DueTerm },
  issued: string | null,
  usual: (string | null | undefined)[] = [],
): string | null {
  if (!issued) return until
  const words = [terms, ...usual].find((one) => former && dueByWords(one, former)?.until === until)
  return dueDay(term, issued) ?? dueByWords(words, issued)?.until ?? until
}

/** Until when a quote holds that is written on another day: the usual number of days after that, unless somebody chose its end. */
export const endFollowing = ({ issued: former, until }: Omit<Dated, 'terms'>, issued: string | null, days: number) =>
  issued && former && until === addDays(former, days) ? addDays(issued, days) : until
