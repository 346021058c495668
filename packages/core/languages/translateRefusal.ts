import { inCoins } from '~/packages/core/coins'
import { translations } from '~/packages/core/translations'
import { fillPlaceholders } from './fillPlaceholders'
import { languageOfTag } from './formats'
import { readSentence } from './readSentence'
import { textFiles, type TextFile } from './textFiles'

const files = new Map<string, Promise<TextFile>>()

/** Fetched when something is refused for the first time. */
function refusalsIn(language: string): Promise<TextFile> {
  const known = files.get(language)
  if (known) return known
  const file = textFiles.read(language, 'refusals')
  file.catch(() => files.delete(language))
  files.set(language, file)
  return file
}

const written = /^(?:([A-Z]{3}) )?(\d{1,3}(?:,\d{3})*(?:\.\d+)?)$/

/** Numbers and sums as they are written in the language. Whatever else looks like one, such as "0047" or "20268", is a name. */
function withNumbers(values: Record<string, string>, tag: string): Record<string, string> {
  const write = (value: string) => {
    const [, currency, digits = ''] = written.exec(value) ?? []
    const number = Number(digits.replaceAll(',', ''))
    if (!digits || number.toLocaleString('en', { maximumFractionDigits: 6 }) !== digits) return value
    const look = currency ? inCoins(currency) : { maximumFractionDigits: 6 }
    return number.toLocaleString(tag, look)
  }
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, write(value)]))
}

/** A refusal as `refusals` say it in their language; as it is, where they don't know it. */
export function sayRefusal(refusals: TextFile, words: string, tag: string): string {
  const same = refusals[words]
  if (same !== undefined) return same
  for (const [english, text] of Object.entries(refusals)) {
    const values = english.includes('{{') && readSentence(english, words)
    if (values) return fillPlaceholders(text, withNumbers(values, tag))
  }
  return words
}

/** The backend refuses in English. What is known of its sentences is told in the language of the reader. */
export async function translateRefusal(words: string): Promise<string> {
  const language = languageOfTag(translations.language)
  if (language === 'en') return words
  const refusals = await refusalsIn(language).catch((): TextFile => ({}))
  return sayRefusal(refusals, words, translations.language)
}
