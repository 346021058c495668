import { localText } from './textStore'

/** The language used here last. Other products on this host read it too. */
export const languageKey = 'hub-language'

/** In which the reader is answered: the browser would name its own language. */
export function spokenLanguage(): Record<string, string> {
  const language = localText.get(languageKey)
  return language ? { 'accept-language': language } : {}
}
