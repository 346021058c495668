import i18next, { type i18n } from 'i18next'
import { initReactI18next, type ReportNamespaces } from 'react-i18next'
import { fillPlaceholders } from './languages/fillPlaceholders'

/** English stands at the calls; other languages arrive as bundles. */
export const translations = i18next.createInstance()

void translations.use(initReactI18next).init({
  lng: 'en',
  fallbackLng: 'en',
  resources: {},
  defaultNS: 'common',
  interpolation: { escapeValue: false },
  react: { bindI18nStore: 'added' },
})

const english = new Intl.PluralRules('en')

/**
 * The texts at the calls are English, whatever language has no text of its own: they count as English does, and not in the
 * forms of that language. Some bring the form for several under its older name.
 */
function withEnglishForm(part: unknown): unknown {
  if (!part || typeof part !== 'object' || !('count' in part) || typeof part.count !== 'number') return part
  const { defaultValue_one: one, defaultValue_plural, defaultValue_other: other = defaultValue_plural } = part as Forms
  const text = english.select(part.count) === 'one' ? one : other
  if (text === undefined) return part
  return { ...part, defaultValue: text, defaultValue_one: text, defaultValue_other: text }
}
type Forms = { defaultValue_one?: string; defaultValue_other?: string; defaultValue_plural?: string }

const screens: i18n & { reportNamespaces?: ReportNamespaces } = translations
const reported = new Set<string>()

/** A screen names only its own namespace. The others, from which it takes single texts, are fetched as well. */
function reportNamespace(key: unknown): void {
  const namespace = typeof key === 'string' && key.includes(':') ? /^([\w-]+):/.exec(key)?.[1] : undefined
  if (!namespace || reported.has(namespace) || !screens.reportNamespaces) return
  reported.add(namespace)
  screens.reportNamespaces.addUsedNamespaces([namespace])
}

/**
 * An English text as it stands at the call. The library would look it up in every form of the language, which takes a
 * tenth of the time in which a page is drawn. Undefined for what only the library can fill in.
 */
function englishAtCall(language: string | undefined, parts: unknown[]): string | undefined {
  if (!/^en\b/.test(language ?? translations.language)) return undefined
  const options = Object(withEnglishForm(parts.find((part) => typeof part === 'object')))
  const text: unknown = options.defaultValue ?? parts[0]
  if (typeof text !== 'string') return undefined
  const filled = text.includes('{{') ? fillPlaceholders(text, options) : text
  return /\{\{|\$t\(/.test(filled) ? undefined : filled
}

const { t: translate, getFixedT: findTexts } = translations
Object.assign(translations, {
  t: (key: unknown, ...parts: unknown[]): unknown => {
    reportNamespace(key)
    return Reflect.apply(translate, translations, [key, ...parts.map(withEnglishForm)])
  },
  /** How screens get their `t`. */
  getFixedT: (language: string | undefined, ...place: unknown[]) => {
    const find = Reflect.apply(findTexts, translations, [language, ...place])
    const say = (key: unknown, ...parts: unknown[]): unknown => {
      reportNamespace(key)
      return englishAtCall(language, parts) ?? Reflect.apply(find, undefined, [key, ...parts])
    }
    return Object.assign(say, find)
  },
})
