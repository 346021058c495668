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

/** The backend refuses in English. What is known of its sentences is told in the language of the reader. */
export async function translateRefusal(words: string): Promise<string> {
  const language = languageOfTag(translations.language)
  if (language === 'en') return words
  const refusals = await refusalsIn(language).catch((): TextFile => ({}))
  const same = refusals[words]
  if (same !== undefined) return same
  for (const [english, text] of Object.entries(refusals)) {
    const values = english.includes('{{') && readSentence(english, words)
    if (values) return fillPlaceholders(text, values)
  }
  return words
}
