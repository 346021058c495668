import { isEmail } from '~/packages/core/people/isEmail'
import { text, type Text } from '~/packages/core/text'
import { isObject } from '~/packages/db/isObject'
import { parseReplacementSource, textsIn } from './replacementSource'

export type ContentType =
  | 'any-text'
  | 'specific-text'
  | 'email-only'
  | 'specify-dates'
  | 'price-range'
  | 'numeric-content'
  | 'limited-characters'
  | 'brand-asset'

/** What may be written in a text, by the names that records of texts have for it. */
export type TextConstraints = {
  contentType: ContentType
  specificTexts?: string[]
  dateFrom?: string
  dateTo?: string
  dateFormat?: string
  currency?: string
  priceMin?: number
  priceMax?: number
  numericMin?: number
  numericMax?: number
  charMin?: number
  charMax?: number
  brandAssetFolders?: string[]
  brandAssetIds?: string[]
  swearingFilterLanguages?: string[]
  preventProfanities?: boolean
}

const given = (fields: object) => Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined)
const numberOf = (value: unknown) => (typeof value === 'number' ? value : undefined)

type Reader = (rule: Record<string, unknown>) => Partial<TextConstraints>

/** The first of them that a rule has says what kind of text it is. */
const readers: [member: string, contentType: ContentType, read: Reader][] = [
  ['dictionary', 'specific-text', ({ list }) => ({ specificTexts: textsIn(list) })],
  ['email', 'email-only', () => ({})],
  [
    'date',
    'specify-dates',
    ({ daterange, dateformat }) => {
      const { start, end } = isObject(daterange) ? daterange : {}
      return { dateFrom: textOf(start), dateTo: textOf(end), dateFormat: textOf(dateformat) }
    },
  ],
  [
    'currencies',
    'price-range',
    ({ currency, min, max }) => ({ currency: textOf(currency), priceMin: numberOf(min), priceMax: numberOf(max) }),
  ],
  ['numeric', 'numeric-content', ({ min, max }) => ({ numericMin: numberOf(min), numericMax: numberOf(max) })],
  ['character_number', 'limited-characters', ({ min, max }) => ({ charMin: numberOf(min), charMax: numberOf(max) })],
  [
    'source',
    'brand-asset',
    (source) => {
      const { folders, list } = parseReplacementSource(source)
      return { brandAssetFolders: folders, brandAssetIds: list }
    },
  ],
]

/** What the rules of a text say about its words. */
export function textConstraintsToPermissions(entry: Record<string, unknown> = {}): TextConstraints {
  const found = readers.filter(([member]) => entry[member] !== undefined && entry[member] !== false)
  const fields = found.map(([member, , read]) => read(isObject(entry[member]) ? entry[member] : {}))
  const languages = isObject(entry.swearing) ? entry.swearing : {}
  const filtered = Object.keys(languages).filter((language) => languages[language] === true)
  return {
    ...given(Object.assign({}, ...fields.toReversed())),
    ...(filtered.length > 0 && { swearingFilterLanguages: filtered, preventProfanities: true }),
    contentType: found[0]?.[1] ?? 'any-text',
  }
}

const formats: Record<string, RegExp | undefined> = {
  'YYYY-MM-DD': /^(?<year>\d{4})-(?<month>\d{1,2})-(?<day>\d{1,2})$/,
  'DD.MM.YYYY': /^(?<day>\d{1,2})\.\s?(?<month>\d{1,2})\.\s?(?<year>\d{4})$/,
  'DD/MM/YYYY': /^(?<day>\d{1,2})\/(?<month>\d{1,2})\/(?<year>\d{4})$/,
  'MM/DD/YYYY': /^(?<month>\d{1,2})\/(?<day>\d{1,2})\/(?<year>\d{4})$/,
}

/** A day as it stands in a text, as `2027-03-12`; undefined for what is none. */
function dayIn(words: string, format: string | undefined): string | undefined {
  const forms = format && formats[format] ? [formats[format]] : Object.values(formats)
  for (const form of forms) {
    const { year = '', month = '', day = '' } = form?.exec(words)?.groups ?? {}
    const iso = `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
    const time = Date.parse(`${iso}T00:00:00Z`)
    if (!Number.isNaN(time) && new Date(time).toISOString().startsWith(iso)) return iso
  }
  return undefined
}

/** A number with whatever marks its thousands and decimals have, alone or beside a currency. */
function numberIn(words: string, besides: RegExp): number | undefined {
  const digits = words.replace(besides, '').replaceAll(/[\s\u00a0\u202f'’]/g, '')
  const plain = /^-?\d{1,3}([.,]\d{3})+$/.test(digits) ? digits.replaceAll(/[.,]/g, '') : digits.replace(',', '.')
  return /^-?\d+(\.\d+)?$/.test(plain) ? Number(plain) : undefined
}

export type TextProblem = Text & { values?: Record<string, string | number> }

const problem = (key: string, english: string, values?: TextProblem['values']): TextProblem => ({
  ...text(`rules:text.${key}`, english),
  values,
})

const isWithin = (value: number, least = -Infinity, most = Infinity) => value >= least && value <= most

function rangeProblem(kind: 'price' | 'number', least?: number, most?: number, unit = ''): TextProblem {
  const [min, max] = [least, most].map((value) => (value === undefined ? '' : `${value} ${unit}`.trim()))
  const values = { min: min ?? '', max: max ?? '' }
  if (min && max) {
    return kind === 'price'
      ? problem('priceBetween', 'Write a price from {{min}} to {{max}}', values)
      : problem('numberBetween', 'Write a number from {{min}} to {{max}}', values)
  }
  if (min) return problem('atLeast', 'Write at least {{min}}', values)
  if (max) return problem('atMost', 'Write at most {{max}}', values)
  return kind === 'price' ? problem('price', 'Write a price') : problem('number', 'Write a number')
}

/** Why the words of a text do not fit its rules; undefined where they do. */
export function textProblem(written: string, rules: TextConstraints): TextProblem | undefined {
  const words = written.trim()
  switch (rules.contentType) {
    case 'specific-text': {
      const texts = rules.specificTexts ?? []
      if (!texts.length || texts.includes(words)) return undefined
      return problem('oneOf', 'Write one of these: {{texts}}', { texts: texts.join(', ') })
    }
    case 'email-only':
      return isEmail(words) ? undefined : problem('email', 'Write an email address')
    case 'specify-dates': {
      const day = dayIn(words, rules.dateFormat)
      const { dateFrom: from, dateTo: to, dateFormat: form = 'YYYY-MM-DD' } = rules
      if (!day) return problem('date', 'Write a date, as {{form}}', { form })
      if ((!from || day >= from) && (!to || day <= to)) return undefined
      if (from && to) return problem('dateBetween', 'Write a date from {{from}} to {{to}}', { from, to })
      return from
        ? problem('dateFrom', 'Write a date from {{from}} on', { from })
        : problem('dateTo', 'Write a date until {{to}}', { to: to ?? '' })
    }
    case 'price-range': {
      const { priceMin, priceMax, currency } = rules
      const price = numberIn(words, /\p{Sc}|\b[A-Z]{3}\b|\bkr\b\.?|,[-–]$/giu)
      return price !== undefined && isWithin(price, priceMin, priceMax)
        ? undefined
        : rangeProblem('price', priceMin, priceMax, currency)
    }
    case 'numeric-content': {
      const { numericMin, numericMax } = rules
      const number = numberIn(words, /^$/)
      return number !== undefined && isWithin(number, numericMin, numericMax)
        ? undefined
        : rangeProblem('number', numericMin, numericMax)
    }
    case 'limited-characters': {
      const { charMin, charMax } = rules
      const { length } = Array.from(words)
      if (charMax !== undefined && length > charMax) {
        return problem('tooLong', 'At most {{most}} characters; there are {{length}}', { most: charMax, length })
      }
      return charMin !== undefined && length < charMin
        ? problem('tooShort', 'At least {{least}} characters; there are {{length}}', { least: charMin, length })
        : undefined
    }
    default:
      return undefined
  }
}
