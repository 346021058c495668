import { coinDigits } from '~/packages/core/coins'
import { decimalText, type ParsedStatementTransaction } from './statementLines'

/** "2026-05-14", "14.05.26", "14 May 2026", "14-May-26" or "May 14, 2026". */
const date =
  /(?<!\d)(?:\d{4}-\d{2}-\d{2}|\d{1,2}([/.-])\d{1,2}\1(?:\d{4}|\d{2})|\d{1,2}(?:\.? |[-/])\p{L}{3,9}(?:\.? |[-/])(?:\d{4}|\d{2})|\p{L}{3,9}\.? \d{1,2},? \d{4})(?!\d|[.,]\d)/u
/** What stood on the account, and moved nothing. */
const balance =
  /^(?:(?:opening|closing|previous|starting|ending|final) balance|balance (?:brought|carried|[bc]\/?f)|(?:inn|ut)g[åa]ende saldo|(?:anfangs|end|schluss)saldo|(?:alter|neuer) (?:konto)?(?:stand|saldo)|kontostand|saldo)(?!\p{L})/iu
/** The same, unless it is money that the shoe shop of this name got: such a line says what the account held afterwards, too. */
const shortBalance = /^(?:new|old) balance(?: (?:at|on|per|as of)\b.*)?$/iu
/** An amount has its coins: all other numbers are references. */
const inCents =
  /(?<![\d.,])(\(?[-−–+]? ?[$€£]? ?(?:\d{1,3}(?:[ .,'’]\d{3})+|\d+)[.,]\d{2}(?!\d)(?: ?[-−–](?![\d\p{L}]))?\)?)(?![.,]?\d)/gu
const inThousandths =
  /(?<![\d.,])(\(?[-−–+]? ?[$€£]? ?(?:\d{1,3}(?:[ .,'’]\d{3})+|\d+)[.,]\d{3}(?!\d)(?: ?[-−–](?![\d\p{L}]))?\)?)(?![.,]?\d)/gu
/** Without coins an amount is told from a reference by its place: it ends the line. */
const whole = /^\(?[-−–+]?[$€£¥₩₫]?(?:\d{1,3}(?:[.,'’]\d{3})+|\d{1,9})[円원₫]?[-−–]?\)?$/u
const beforeAmount = /^(?:[-−–+]|[-−–+]?[$€£¥₩₫])$/u
const marks = /\b(?:DR|CR|Debit|Credit)\b/gi

type Mark = 'debit' | 'credit' | undefined

function readAmount(text: string, digits: number, mark?: Mark): number | undefined {
  const size = Number(text.replace(/\D/g, '')) / 10 ** digits
  if (Number.isNaN(size)) return undefined
  const isNegative = mark ? mark === 'debit' : /[-−–(]/.test(text)
  return isNegative ? -size : size
}

/** The amounts at the end of a line without coins, and the words before them. */
function wholeAmounts(text: string): { words: string; texts: string[] } {
  const words = text.replace(marks, ' ').trim().split(/\s+/)
  const texts: string[] = []
  while (whole.test(words.at(-1) ?? '')) {
    const amount = words.pop() ?? ''
    texts.unshift(beforeAmount.test(words.at(-1) ?? '') ? `${words.pop()}${amount}` : amount)
  }
  const isGrouped = texts.some((amount) => /\d[.,'’]\d/.test(amount))
  const isNothing = (amount = '') => !/[1-9]/.test(amount)
  // Numbers that end the description: four figures without a mark beside amounts that have one, and a third column in which both sides moved.
  const isReference = () =>
    (isGrouped && texts.length > 1 && /\d{4}/.test(texts[0] ?? '')) ||
    (texts.length > 2 && !(texts.length === 3 && (isNothing(texts[0]) || isNothing(texts[1]))))
  while (isReference()) words.push(texts.shift() ?? '')
  return { words: words.join(' '), texts }
}

/** With three amounts the columns are money out, money in and the balance; with two the second one is the balance. */
function movedAmount(texts: string[], digits: number, mark: Mark): number | undefined {
  const [out, moved, balance] = [texts.at(-3), texts.at(-2), texts.at(-1)]
  if (moved === undefined) return balance === undefined ? undefined : readAmount(balance, digits, mark)
  if (out === undefined) return readAmount(moved, digits, mark)
  const withdrawn = readAmount(out, digits)
  return withdrawn !== undefined && withdrawn > 0 ? -withdrawn : readAmount(moved, digits)
}

/** The transaction that a line of a printed statement tells of; nothing for headings and totals. */
export function parseStatementLine(line: string, currency: string): ParsedStatementTransaction | undefined {
  const day = date.exec(line)?.[0]
  if (!day) return undefined
  const rest = line.replace(day, '  ')
  const amounts = coinDigits(currency) === 3 ? inThousandths : inCents
  const inCoins = [...rest.matchAll(amounts)].map(([, text = '']) => text)
  // Some banks write coins also where a currency has none.
  const isWhole = coinDigits(currency) === 0 && inCoins.length === 0
  const { words, texts } = isWhole ? wholeAmounts(rest) : { words: rest.replace(amounts, ''), texts: inCoins }
  const digits = isWhole ? 0 : Math.max(coinDigits(currency), 2)
  const mark = /\b(?:DR|Debit)\b/i.test(line) ? 'debit' : /\b(?:CR|Credit)\b/i.test(line) ? 'credit' : undefined
  const amount = movedAmount(texts, digits, mark)
  // "Page 3" ends in a number, too.
  const isBare = isWhole && !mark && texts.length === 1 && /^\d{1,3}$/.test(texts[0] ?? '')
  if (!amount || isBare) return undefined
  const description = words
    .replace(marks, '')
    .replace(/\s{2,}/g, ' ')
    .trim()
    .replace(/^[\s\-–•|:]+|[\s\-–•|:]+$/g, '')
  return description.length < 2 || balance.test(description) || (texts.length === 1 && shortBalance.test(description))
    ? undefined
    : { date: day.trim(), description, amount: decimalText(amount, currency) }
}

export type PlacedText = { text: string; x: number; y: number }

/** The lines of a page from the pieces of its text: what stands within three units of a row belongs to it. */
export function linesOfPage(pieces: PlacedText[]): string[] {
  const rows = new Map<number, PlacedText[]>()
  for (const piece of pieces) {
    if (piece.text.trim() === '') continue
    const y = Math.round(piece.y)
    const key = [...rows.keys()].find((row) => Math.abs(row - y) <= 3) ?? y
    rows.set(key, [...(rows.get(key) ?? []), piece])
  }
  return [...rows]
    .toSorted(([a], [b]) => b - a)
    .map(([, row]) => row.toSorted((a, b) => a.x - b.x))
    .map((row) =>
      row
        .map(({ text }) => text)
        .join(' ')
        .replace(/\s+/g, ' ')
        .trim(),
    )
    .filter(Boolean)
}
