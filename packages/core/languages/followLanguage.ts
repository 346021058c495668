import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { translations } from '~/packages/core/translations'
import { refusalWords } from '~/packages/db/refusalWords'
import { localText } from '~/packages/db/textStore'
import { getDeviceLanguage } from './deviceLanguage'
import { languageOfTag } from './formats'
import { availableLanguages, languageKey, loadLanguage } from './loadLanguage'

const mirrored = new Set(['ar', 'he'])
/** Browsers name the two written forms of Norwegian. */
const sameLanguage: Record<string, string> = { nb: 'no', nn: 'no' }

export const directionOf = (language: string): 'rtl' | 'ltr' => (mirrored.has(language) ? 'rtl' : 'ltr')

/** The first language of a person that there are texts for; a regional form may stand in for by its base. */
export function matchLanguage(wanted: readonly string[], available: readonly string[]): string | undefined {
  for (const tag of wanted) {
    const base = tag.split('-')[0]!.toLowerCase()
    const found = [tag, base, sameLanguage[base] ?? ''].find((code) => code === 'en' || available.includes(code))
    if (found) return found
  }
  return undefined
}

function describePage(language: string): void {
  document.documentElement.lang = language
  document.documentElement.dir = directionOf(language)
}

/**
 * Opens the application in the language that was chosen here last, else in the browser's, and follows each choice. Whoever
 * has not imported `textFiles.ts` says how it is fetched.
 */
export async function followLanguage(
  firstNamespaces?: string[],
  fetchTextFiles?: () => Promise<unknown>,
): Promise<void> {
  describePage(translations.language)
  // Little is refused.
  refusalWords.translate = async (words) => (await import('./translateRefusal')).translateRefusal(words)
  const spoken = async () => (isNativeShell() ? [(await getDeviceLanguage()) ?? 'en'] : navigator.languages)
  const wanted = localText.get(languageKey) ?? matchLanguage(await spoken(), availableLanguages()) ?? 'en'
  translations.onChange(() => describePage(languageOfTag(translations.language)))
  // A page in another language for a moment is better than none.
  const patience = new Promise<void>((resolve) => setTimeout(resolve, 1500))
  const load = async () => {
    if (wanted !== 'en') await fetchTextFiles?.().catch(() => undefined)
    await loadLanguage(wanted, undefined, firstNamespaces)
  }
  await Promise.race([load(), patience])
}
