import { formatDateValue, toSerial } from '~/modules/sheets/formats/dates'
import type { Cell } from '~/modules/sheets/model/sheet'

/** Which of two small numbers between slashes is the day. Only some dates tell: 14/3/2026. */
export type SlashOrder = 'DM' | 'MD'

const slashed = /^(\d{1,2})\/(\d{1,2})\/\d{4}$/

/** By all dates of a file together; nothing where none tells, or where they disagree. */
export function slashOrderOf(fields: Iterable<string>): SlashOrder | undefined {
  const found = new Set<SlashOrder>()
  for (const field of fields) {
    const [, first, second] = slashed.exec(field) ?? []
    if (Number(first) > 12) found.add('DM')
    if (Number(second) > 12) found.add('MD')
  }
  return found.size === 1 ? [...found][0] : undefined
}

const forms = [
  { form: /^(?<year>\d{4})-(?<month>\d\d)-(?<date>\d\d)$/, patterns: ['YYYY-MM-DD'] },
  {
    form: /^(?<year>\d{4})-(?<month>\d\d)-(?<date>\d\d) (?<hours>\d\d):(?<minutes>\d\d)(?::(?<seconds>\d\d))?$/,
    patterns: ['YYYY-MM-DD HH:mm', 'YYYY-MM-DD HH:mm:ss'],
  },
  { form: /^(?<date>\d{1,2})\.(?<month>\d{1,2})\.(?<year>\d{4})$/, patterns: ['DD.MM.YYYY', 'D.M.YYYY'] },
]
const slashForms = {
  DM: { form: /^(?<date>\d{1,2})\/(?<month>\d{1,2})\/(?<year>\d{4})$/, patterns: ['DD/MM/YYYY', 'D/M/YYYY'] },
  MD: { form: /^(?<month>\d{1,2})\/(?<date>\d{1,2})\/(?<year>\d{4})$/, patterns: ['MM/DD/YYYY', 'M/D/YYYY'] },
}

/** A day of a text file as a number, so that it sorts. Only what then reads the same again: 31.02.2026 stays a text. */
export function writtenDay(field: string, order?: SlashOrder): Cell | undefined {
  if (!/^\d{1,4}[-./]\d/.test(field)) return undefined
  for (const { form, patterns } of order ? [...forms, slashForms[order]] : forms) {
    const parts = form.exec(field)?.groups
    if (!parts) continue
    const { year, month, date, hours = 0, minutes = 0, seconds = 0 } = parts
    const [y, m, d, h, min, s] = [year, month, date, hours, minutes, seconds].map(Number) as [number, ...number[]]
    const value = Number(toSerial(Date.UTC(y, (m ?? 1) - 1, d, h, min, s)).toFixed(10))
    const dateFormat = patterns.find((pattern) => formatDateValue(value, pattern) === field)
    return dateFormat ? { value, format: { numberFormat: 'date', dateFormat } } : undefined
  }
  return undefined
}
