import { readFileSync } from 'node:fs'
import { builtFile } from '~/backend/server/workAside'
import { languageFor } from '~/packages/core/languages/languageFor'
import { sayRefusal } from '~/packages/core/languages/translateRefusal'
import { nestTexts, registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations, type Translate } from '~/packages/core/translations'
import { tagOf } from '~/packages/core/languages/formats'
import offered from '~/locales/offered.json'

const read = new Set<string>()
const languages = new Set([...offered.application, ...offered.letters])

const textsOf = (name: string) =>
  JSON.parse(readFileSync(builtFile(`texts/${name}.json`), 'utf8')) as Record<string, string>

/** The texts of a language are read when something is first written in it. */
translations.onMissing = (namespace, language) => {
  const name = `${language}/${namespace}`
  if (read.has(name) || !languages.has(language)) return
  read.add(name)
  registerTranslationBundle(language, namespace, nestTexts(textsOf(name)))
}

/** The texts for somebody who wishes to read in a language. Each is named with its namespace. */
export const textsIn = (wishes: string | null | undefined): Translate => translations.writeIn(languageFor(wishes))

/** Has something written in a language that asks for its texts by itself. Nothing in between may wait: all people share them. */
export function inLanguage<T>(wishes: string | null | undefined, write: () => T): T {
  const before = translations.language
  translations.changeLanguage(tagOf(languageFor(wishes)))
  try {
    return write()
  } finally {
    translations.changeLanguage(before)
  }
}

const refusals = new Map<string, Record<string, string>>()

/** Why something was refused, as it was written down in English, for somebody who wishes to read in a language. */
export function refusalFor(wishes: string | null | undefined, words: string): string {
  const language = languageFor(wishes)
  if (language === 'en') return words
  const known = refusals.get(language) ?? textsOf(`${language}/refusals`)
  refusals.set(language, known)
  return sayRefusal(known, words, tagOf(language))
}
