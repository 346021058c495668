import { translations } from '~/packages/core/translations'
import { languageOfTag } from './formats'

/** The name of a thing within a sentence: "Choose a status". German nouns keep their capital. */
export function inSentence(name: string): string {
  const language = languageOfTag(translations.language)
  return language === 'de' ? name : name.toLocaleLowerCase(language)
}
