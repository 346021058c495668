import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { translations } from '~/packages/core/translations'
import { refusalWords } from '~/packages/db/refusalWords'
import { localText } from '~/packages/db/textStore'
import { getDeviceLanguage } from './deviceLanguage'
import { directionOf } from './directionOf'
import { languageOfTag } from './formats'
import { availableLanguages, languageKey, loadLanguage } from './loadLanguage'
import { matchLanguage } from './matchLanguage'

/** Their letters stand in no font of the page, and many machines have none that fits. */
const ownScripts = new Set(['bn', 'hi', 'th'])

function describePage(language: string): void {
  document.documentElement.lang = language
  document.documentElement.dir = directionOf(language)
  const fonts = '/fonts/scripts.css'
  if (!ownScripts.has(language) || document.head.querySelector(`[href="${fonts}"]`)) return
  document.head.append(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: fonts }))
}

/** Opens the application in the language that was used here last, else in the browser's, and follows each choice. */
export async function followLanguage(firstNamespaces?: string[]): Promise<void> {
  describePage(translations.language)
  // Little is refused.
  refusalWords.translate = async (words) => (await import('./translateRefusal')).translateRefusal(words)
  const spoken = async () => (isNativeShell() ? [(await getDeviceLanguage()) ?? 'en'] : navigator.languages)
  const wanted = localText.get(languageKey) ?? matchLanguage(await spoken(), availableLanguages()) ?? 'en'
  translations.onChange(() => describePage(languageOfTag(translations.language)))
  // A page in another language for a moment is better than none.
  const patience = new Promise<void>((resolve) => setTimeout(resolve, 1500))
  await Promise.race([loadLanguage(wanted, firstNamespaces), patience])
}
