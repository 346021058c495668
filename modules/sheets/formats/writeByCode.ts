import { toText, toWords, type Value } from '~/modules/sheets/formulas/values'
import { formatDateValue } from './dates'
import { type CodePart, type Piece, readCode } from './readCode'

const signs = new Map<string, { point: string; group: string }>()
function signsOf(locale: string) {
  const known = signs.get(locale)
  if (known) return known
  const parts = new Intl.NumberFormat(locale).formatToParts(1234567.5)
  const signOf = (kind: string) => parts.find(({ type }) => type === kind)?.value ?? ''
  const read = { point: signOf('decimal'), group: signOf('group') }
  signs.set(locale, read)
  return read
}

/** With so many decimals at most, as people round: 1.005 is 1.01. */
const rounded = (size: number, most: number) =>
  size.toLocaleString('en', { useGrouping: false, maximumFractionDigits: most })

const isPlace = ({ sign }: Piece) => sign === 'place'
const countOf = (pieces: Piece[]) => pieces.filter(isPlace).length

/** What stands where a number has no digit. */
const emptyPlaces: { [place: string]: string | undefined } = { '0': '0', '?': ' ' }

/** Digits take their places from the end on, and all that are left the first one: "000-00" makes 12-34 of 1234, "0" 1234. */
function writeWhole(pieces: Piece[], digits: string, group: string): string {
  const first = pieces.findIndex(isPlace)
  const last = pieces.findLastIndex(isPlace)
  // One behind the last place counts thousands.
  const isGrouped = pieces.some(({ sign }, at) => sign === ',' && at > first && at < last)
  let [left, written, count] = [digits === '0' ? '' : digits, '', 0]
  for (const [at, piece] of [...pieces.entries()].toReversed()) {
    if (!isPlace(piece)) {
      written = (piece.sign === ',' ? '' : piece.text) + written
      continue
    }
    do {
      const digit = left.at(-1) ?? emptyPlaces[piece.text] ?? ''
      left = left.slice(0, -1)
      written = digit + (isGrouped && count > 0 && count % 3 === 0 && digit.trim() ? group : '') + written
      count++
    } while (at === first && left)
  }
  return written
}

function writeDecimals(pieces: Piece[], digits: string, point: string): string {
  let at = 0
  const written = pieces.map((piece) =>
    isPlace(piece) ? (digits[at++] ?? emptyPlaces[piece.text] ?? '') : piece.sign === ',' ? '' : piece.text,
  )
  const hasPoint = digits !== '' || pieces.some((piece) => isPlace(piece) && piece.text === '0')
  return (hasPoint ? point : '') + written.join('')
}

function writeDigits(size: number, pieces: Piece[], locale: string): string {
  const { point, group } = signsOf(locale)
  const dot = pieces.findIndex(({ sign }) => sign === '.')
  const [whole, after] = dot === -1 ? [pieces, []] : [pieces.slice(0, dot), pieces.slice(dot + 1)]
  const [digits = '', decimals = ''] = rounded(size, Math.min(20, countOf(after))).split('.')
  return writeWhole(whole, digits, group) + (dot === -1 ? '' : writeDecimals(after, decimals, point))
}

/** "0.00E+00", or with powers of a thousand "##0.0E+0". */
function writePower(size: number, pieces: Piece[], at: number, locale: string): string {
  const [before, after] = [pieces.slice(0, at), pieces.slice(at + 1)]
  const dot = before.findIndex(({ sign }) => sign === '.')
  const step = Math.max(1, countOf(dot === -1 ? before : before.slice(0, dot)))
  const places = dot === -1 ? 0 : countOf(before.slice(dot))
  let power = size === 0 ? 0 : Math.floor(Math.log10(size) / step) * step
  if (Number(rounded(size / 10 ** power, places)) >= 10 ** step) power += step
  const form = pieces[at]?.text ?? ''
  const sign = power < 0 ? '-' : form[1] === '+' ? '+' : ''
  const written = String(Math.abs(power)).padStart(form.length - 2, '0')
  return (
    writeDigits(size / 10 ** power, before, locale) + form[0] + sign + written + after.map(({ text }) => text).join('')
  )
}

/** The nearest fraction with a divisor up to the largest one, the smallest such. */
function nearest(size: number, largest: number): [top: number, bottom: number] {
  let best: [number, number, number] = [Math.round(size), 1, Math.abs(size - Math.round(size))]
  for (let bottom = 2; bottom <= largest && best[2] > 1e-12; bottom++) {
    const top = Math.round(size * bottom)
    const miss = Math.abs(size - top / bottom)
    if (miss < best[2] - 1e-12) best = [top, bottom, miss]
  }
  return [best[0], best[1]]
}

/** "# ?/?", "# ??/??" and "# ?/8". */
function writeFraction(size: number, pieces: Piece[], at: number): string {
  const [before, after] = [pieces.slice(0, at), pieces.slice(at + 1)]
  const divisor = (pieces[at]?.text ?? '').split('/')[1] ?? ''
  const own = /^[1-9]/.test(divisor) ? Number(divisor) : 0
  const [top, bottom] = own ? [Math.round(size * own), own] : nearest(size, Math.min(999, 10 ** divisor.length - 1))
  const whole = before.some(isPlace) ? Math.floor(top / bottom) : 0
  const rest = top - whole * bottom
  const start = writeWhole(before, String(whole), '')
  const written = rest > 0 ? `${start}${rest}/${bottom}`.trim() : start.trim() || '0'
  return written + after.map(({ text }) => text).join('')
}

function writeMoment(value: number, pieces: Piece[], locale: string): string {
  // Seconds with decimals are not rounded before.
  const places = Math.max(
    0,
    ...pieces.map(({ sign, text }) => (sign === 'moment' ? (/\.(0+)/.exec(text)?.[1]?.length ?? 0) : 0)),
  )
  const seconds = Number((value * 86_400).toFixed(places))
  const shown = places > 0 ? Math.floor(seconds) / 86_400 : value
  return pieces
    .map(({ sign, text }) => {
      if (sign !== 'moment') return text
      const decimals = places > 0 ? (seconds % 1).toFixed(places).slice(1) : ''
      return formatDateValue(shown, text.replace(/\..*/, ''), locale) + (text.includes('.') ? decimals : '')
    })
    .join('')
}

const holds: { [sign: string]: (value: number, limit: number) => boolean } = {
  '<': (value, limit) => value < limit,
  '>': (value, limit) => value > limit,
  '=': (value, limit) => value === limit,
  '<=': (value, limit) => value <= limit,
  '>=': (value, limit) => value >= limit,
  '<>': (value, limit) => value !== limit,
}

/** The part of a code that is for a number, and whether it says by itself what is below nought: "0;(0);-". */
function partFor(value: number, code: string): { part: CodePart; isBelow: boolean } {
  const parts = readCode(code).slice(0, 3)
  const last = parts.at(-1) ?? { pieces: [] }
  if (parts.some(({ limit }) => limit)) {
    const part = parts.find(({ limit }) => !limit || holds[limit.sign]?.(value, limit.number)) ?? last
    return { part, isBelow: part.limit?.sign.startsWith('<') === true && part.limit.number <= 0 }
  }
  const at = value < 0 ? 1 : value === 0 ? 2 : 0
  return { part: parts[at] ?? parts[0] ?? last, isBelow: at === 1 && parts.length > 1 }
}

/** Such as red for what is below nought. */
export const colorByCode = (value: Value, code: string): string | undefined =>
  typeof value === 'number' ? partFor(value, code).part.color : undefined

function writePart(value: number, { pieces }: CodePart, locale: string): string {
  const at = (sign: Piece['sign']) => pieces.findIndex((piece) => piece.sign === sign)
  if (!pieces.some(isPlace) && at('moment') !== -1) return writeMoment(value, pieces, locale)
  const size = Math.abs(value)
  if (at('general') !== -1 || at('@') !== -1) {
    const { point } = signsOf(locale)
    const plain = toWords(size).replace('.', point)
    return pieces.map(({ sign, text }) => (sign === 'general' || sign === '@' ? plain : text)).join('')
  }
  if (at('fraction') !== -1) return writeFraction(size, pieces, at('fraction'))
  // Without a place for a digit there are only words.
  if (!pieces.some(isPlace)) return pieces.map(({ text }) => text).join('')
  const dot = at('.')
  const lastPlace = (dot === -1 ? pieces : pieces.slice(0, dot)).findLastIndex(isPlace)
  const end = pieces.findLastIndex(isPlace)
  const thousands = pieces.filter(
    ({ sign }, place) => sign === ',' && (place > end || (place > lastPlace && place < dot)),
  ).length
  const shares = pieces.filter(({ sign }) => sign === '%').length
  const scaled = Number((size * 100 ** shares).toPrecision(15)) / 1000 ** thousands
  return at('power') === -1 ? writeDigits(scaled, pieces, locale) : writePower(scaled, pieces, at('power'), locale)
}

/** "# ##0,00" is the code where people write 1 250,50. */
const isWithComma = (code: string) =>
  (!code.includes('.') && /[0#],(?:[0#]{1,2}|[0#]{4,})(?![0#])/.test(code)) || /[0#][ \u00a0][0#]{3}/.test(code)

/** A number by a code such as "0.00", "[h]:mm" or "dd.mm.yyyy", as cells show it that keep one. */
export function writeByCode(value: Value, code: string, locale = 'en'): string {
  if (typeof value !== 'number') return toText(value)
  const { part, isBelow } = partFor(value, code)
  const written = writePart(value, part, locale)
  // What is rounded to nought is not below it.
  const isMoment = part.pieces.some(({ sign }) => sign === 'moment')
  return value < 0 && !isBelow && !isMoment && /[1-9]/.test(written) ? `-${written}` : written
}

/** The same for the function TEXT, whose codes people also write as they write numbers. */
export function writeText(value: Value, code: string): string {
  if (/[0#]\.[0#]{3},[0#]/.test(code)) {
    const usual = code.replaceAll(/(?<=[0#])[.,](?=[0#])/g, (sign) => (sign === '.' ? ',' : '.'))
    return writeByCode(value, usual, 'de')
  }
  if (!isWithComma(code)) return writeByCode(value, code)
  const usual = code.replaceAll(/(?<=[0#]),(?=[0#])/g, '.').replaceAll(/(?<=[0#])[ \u00a0](?=[0#]{3})/g, ',')
  return writeByCode(value, usual, 'nb')
}
