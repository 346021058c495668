import { buildSettings } from '~/packages/core/buildSettings'
import { localText } from '~/packages/db/textStore'

/** The languages of the website by their codes, each with its own name. English pages stand without a code before them. */
export const SITE_LANGUAGES = {
  en: 'English',
  ca: 'Català',
  da: 'Dansk',
  de: 'Deutsch',
  el: 'Ελληνικά',
  es: 'Español',
  fi: 'Suomi',
  fr: 'Français',
  'fr-CA': 'Français (Canada)',
  he: 'עברית',
  hi: 'हिन्दी',
  id: 'Bahasa Indonesia',
  it: 'Italiano',
  ja: '日本語',
  ko: '한국어',
  ms: 'Bahasa Melayu',
  nl: 'Nederlands',
  no: 'Norsk',
  pl: 'Polski',
  pt: 'Português',
  'pt-BR': 'Português (Brasil)',
  ru: 'Русский',
  sk: 'Slovenčina',
  sl: 'Slovenščina',
  sr: 'Srpski',
  sv: 'Svenska',
  th: 'ไทย',
  tr: 'Türkçe',
  vi: 'Tiếng Việt',
  zh: '中文',
}

export type SiteLanguage = keyof typeof SITE_LANGUAGES
export const siteLanguageCodes = Object.keys(SITE_LANGUAGES) as SiteLanguage[]

export const isSiteLanguage = (code: string | undefined): code is SiteLanguage =>
  code !== undefined && Object.hasOwn(SITE_LANGUAGES, code)

/** The address within the site, the same in every language, and the language before it. */
export function partAddress(pathname: string): { language: SiteLanguage; path: string } {
  const [first, ...rest] = pathname.split('/').filter(Boolean)
  if (isSiteLanguage(first)) return { language: first, path: `/${rest.join('/')}` }
  return { language: 'en', path: `/${[first, ...rest].filter(Boolean).join('/')}` }
}

/** Where the bare address leads to the sign-in, the English home stands at `/en`. */
const englishHome = (startPath: string) => (startPath === '/' ? '/' : '/en')

/** The address of a page in a language. What follows the path, such as `#faq`, stays. */
export function localizedPath(path: string, language: SiteLanguage, startPath = buildSettings.startPath): string {
  const [, place = '/', rest = ''] = /^([^?#]*)(.*)$/s.exec(path) ?? []
  if (language === 'en') return (place === '/' ? englishHome(startPath) : place) + rest
  return `/${language}${place === '/' ? '' : place}${rest}`
}

/** The same place of the same page in another language. */
export const switchedAddress = (
  { pathname, search, hash }: Pick<Location, 'pathname' | 'search' | 'hash'>,
  language: SiteLanguage,
  startPath?: string,
): string => localizedPath(partAddress(pathname).path + search + hash, language, startPath)

const rememberedKey = 'zorvex:site-language'

export const rememberSiteLanguage = (code: SiteLanguage): void => void localText.set(rememberedKey, code)

export function readRememberedSiteLanguage(): SiteLanguage | undefined {
  const code = localText.get(rememberedKey) ?? undefined
  return isSiteLanguage(code) ? code : undefined
}

/** Browsers name the two written forms of Norwegian. */
const sameLanguage: Record<string, string> = { nb: 'no', nn: 'no' }

/** Into which language somebody is led who comes to the bare address for the first time. */
export function firstLanguage(pathname: string, browserTag: string | undefined): SiteLanguage | undefined {
  if (pathname !== '/' || readRememberedSiteLanguage()) return undefined
  const [code = 'en'] = (browserTag || 'en').split('-')
  const found = sameLanguage[code] ?? code
  return isSiteLanguage(found) && found !== 'en' ? found : undefined
}
