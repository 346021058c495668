import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { translations } from '~/packages/core/translations'
import { refusalWords } from '~/packages/db/refusalWords'
import { languageKey } from '~/packages/db/spokenLanguage'
import { localText } from '~/packages/db/textStore'
import { getDeviceLanguage } from './deviceLanguage'
import { describePage } from './describePage'
import { languageOfTag } from './formats'
import { atMost, availableLanguages, loadLanguage } from './loadLanguage'
import { matchLanguage } from './matchLanguage'

/** Opens the application in the language that was used here last, else in the browser's, and follows each choice. */
export async function followLanguage(firstNamespaces?: string[]): Promise<void> {
  describePage(translations.language)
  // Little is refused.
  refusalWords.translate = async (words) => (await import('./translateRefusal')).translateRefusal(words)
  const spoken = async () => (isNativeShell() ? [(await getDeviceLanguage()) ?? 'en'] : navigator.languages)
  const wanted = localText.get(languageKey) ?? matchLanguage(await spoken(), availableLanguages()) ?? 'en'
  translations.onChange(() => describePage(languageOfTag(translations.language)))
  await atMost(loadLanguage(wanted, firstNamespaces))
}
