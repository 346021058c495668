import { languageOfTag } from '~/packages/core/languages/formats'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { translations } from '~/packages/core/translations'
import { type SayReady, sayReady } from './readyTexts'

/** How the templates of the platform speak to the reader, or in another language. Their rows stay English. */
export async function readyWords(language = languageOfTag(translations.language)): Promise<SayReady> {
  await textsHere(language, 'ready')
  return sayReady(translations.writeIn(language))
}
