import { hasSignedOut } from '~/packages/core/identity/browserData'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { languageKey } from '~/packages/core/languages/loadLanguage'
import { registerTranslationBundle, type TranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { localText } from '~/packages/db/textStore'
import { isRtlLanguage, isSiteLanguage, type SiteLanguage } from './languages'

type BundleFiles = Record<string, () => Promise<{ default: TranslationBundle }>>

const siteFiles = import.meta.glob<{ default: TranslationBundle }>('../../../locales/*/site.ts')
const codeOf = (file: string) => file.split('/').at(-2)

/** Those that have texts; the others show English until they do. */
export const writtenLanguages: SiteLanguage[] = ['en', ...Object.keys(siteFiles).map(codeOf).filter(isSiteLanguage)]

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

/** Resolves once the site speaks the language. */
export const loadSiteBundle = (language: SiteLanguage, files: BundleFiles = siteFiles): Promise<void> =>
  loadOnce(language, async () => {
    const [, file] = Object.entries(files).find(([path]) => codeOf(path) === language) ?? []
    if (!file) throw new Error(`The website has no texts in the language "${language}" yet`)
    registerTranslationBundle(language, 'site', (await file()).default)
  })

const recordFiles = import.meta.glob<{ default: TranslationBundle }>('../../../locales/*/site/*.ts')

/** Resolves once products, categories and trades speak the language, as far as they have texts in it. */
export const loadRecordTexts = (language: SiteLanguage): Promise<void> =>
  loadOnce(`${language}/site`, async () => {
    const files = Object.entries(recordFiles).filter(([path]) => path.includes(`/${language}/site/`))
    const texts = await Promise.all(files.map(([, file]) => file()))
    for (const file of texts) registerTranslationBundle(language, 'site', file.default)
  })

const controlFiles = import.meta.glob<{ default: TranslationBundle }>('../../../locales/*/common.ts')

/** Resolves once fields and dialogs speak the language, too. Pages are read before. */
export const loadControlTexts = (language: SiteLanguage): Promise<void> =>
  loadOnce(`${language}/common`, async () => {
    const file = await controlFiles[`../../../locales/${language}/common.ts`]?.()
    if (file) registerTranslationBundle(language, 'common', file.default)
  })

function describePage(language: string): void {
  document.documentElement.lang = language
  document.documentElement.dir = isRtlLanguage(language) ? 'rtl' : 'ltr'
}

let wanted: SiteLanguage = 'en'

/** Turns the page to a language at once, and its words as soon as they are here. The last one asked for wins. */
export async function applySiteLanguage(language: SiteLanguage, files?: BundleFiles): Promise<void> {
  wanted = language
  describePage(language)
  try {
    if (language !== 'en') await loadSiteBundle(language, files)
    if (wanted === language) translations.changeLanguage(language)
  } catch {
    // What is read stays in the former language, and so must the direction in which it is read.
    if (wanted === language) describePage(translations.language)
  }
}
