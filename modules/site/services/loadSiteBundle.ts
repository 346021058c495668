import offered from '~/locales/offered.json'
import { hasSignedOut } from '~/packages/core/identity/browserData'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { describePage } from '~/packages/core/languages/describePage'
import { languageKey } from '~/packages/db/spokenLanguage'
import { textFiles } from '~/packages/core/languages/textFiles'
import { nestTexts, registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { localText } from '~/packages/db/textStore'
import { isSiteLanguage, type SiteLanguage } from './languages'

/** Those that have texts; the others show English until they do. */
export const writtenLanguages: SiteLanguage[] = ['en', ...offered.website.filter(isSiteLanguage)]

/** Whoever signs up goes on in the language that they have read. Members have chosen theirs, also those who signed out. */
export function goOnIn(language: SiteLanguage): void {
  const isMember = hasLikelySession() || hasSignedOut(localText)
  if (writtenLanguages.includes(language) && !isMember) localText.set(languageKey, language)
}

const loading = new Map<string, Promise<void>>()

/** What did not come is fetched again when it is next asked for. */
function loadOnce(name: string, load: () => Promise<void>): Promise<void> {
  const known = loading.get(name)
  if (known) return known
  const loaded = load().catch((error: unknown) => {
    loading.delete(name)
    throw error
  })
  loading.set(name, loaded)
  return loaded
}

const loadTexts = (language: SiteLanguage, file: string, namespace = file): Promise<void> =>
  loadOnce(`${language}/${file}`, async () => {
    if (!writtenLanguages.includes(language)) throw new Error(`The website has no texts in "${language}" yet`)
    registerTranslationBundle(language, namespace, nestTexts(await textFiles.read(language, file)))
  })

/** Resolves once the site speaks the language. */
export const loadSiteBundle = (language: SiteLanguage): Promise<void> => loadTexts(language, 'site')

/** Resolves once products, categories and trades speak the language, as far as they have texts in it. */
export const loadRecordTexts = async (language: SiteLanguage): Promise<void> =>
  language === 'en' || !writtenLanguages.includes(language) ? undefined : loadTexts(language, 'site-records', 'site')

/** Resolves once fields and dialogs speak the language, too. Pages are read before. */
export const loadControlTexts = async (language: SiteLanguage): Promise<void> =>
  language === 'en' ? undefined : loadTexts(language, 'common')

let wanted: SiteLanguage = 'en'

/** Turns the page to a language at once, and its words as soon as they are here. The last one asked for wins. */
export async function applySiteLanguage(language: SiteLanguage): Promise<void> {
  wanted = language
  describePage(language)
  try {
    if (language !== 'en') await loadSiteBundle(language)
    if (wanted === language) translations.changeLanguage(language)
  } catch {
    // What is read stays in the former language, and so must the direction in which it is read.
    if (wanted === language) describePage(translations.language)
  }
}
