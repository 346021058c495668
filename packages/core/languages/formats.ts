import { localText } from '~/packages/db/textStore'

/** How a person wants days and times written; empty is as usual in their language. */
export type Formats = { date_format: string | null; time_format: string | null }

/** Forgotten when somebody signs out. */
const storedKey = 'zorvex:formats'

/** English alone has two orders of day and month. */
const englishCountries: Record<string, string> = { 'DD/MM/YYYY': 'en-GB', 'MM/DD/YYYY': 'en-US' }
const clocks: Record<string, string> = { '12h': 'h12', '24h': 'h23' }

/** The tag by which the browser's formatters write days and times as wanted: "en-GB-u-hc-h12". */
export function formattingTag(language: string, { date_format, time_format }: Formats): string {
  const country = englishCountries[date_format ?? ''] ?? navigator.languages.find((tag) => tag.startsWith('en-'))
  const tag = language === 'en' ? (country ?? 'en') : language
  const clock = clocks[time_format ?? '']
  return clock ? `${tag}-u-hc-${clock}` : tag
}

/** The language whose texts belong to a tag. */
export const languageOfTag = (tag: string): string => tag.replace(/-u-.*/, '').replace(/^en-.*/, 'en')

export function storedFormats(): Formats {
  const [date_format, time_format] = localText.get(storedKey)?.split(' ') ?? []
  return { date_format: date_format || null, time_format: time_format || null }
}

export function keepFormats({ date_format, time_format }: Formats): void {
  localText.set(storedKey, `${date_format ?? ''} ${time_format ?? ''}`)
}
