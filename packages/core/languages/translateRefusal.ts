import { translations } from '~/packages/core/translations'
import { fillPlaceholders } from './fillPlaceholders'
import { languageOfTag } from './formats'
import { readSentence } from './readSentence'

type Refusals = Record<string, string>

/** Fetched when something is refused for the first time. */
const files = import.meta.glob<{ default: Refusals }>('../../../locales/*/refusals.ts')

/** The backend refuses in English. What is known of its sentences is told in the language of the reader. */
export async function translateRefusal(words: string): Promise<string> {
  const file = files[`../../../locales/${languageOfTag(translations.language)}/refusals.ts`]
  if (!file) return words
  const refusals = (await file()).default
  const same = refusals[words]
  if (same !== undefined) return same
  for (const [english, text] of Object.entries(refusals)) {
    const values = english.includes('{{') && readSentence(english, words)
    if (values) return fillPlaceholders(text, values)
  }
  return words
}
