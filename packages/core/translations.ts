import i18next, { type i18n } from 'i18next'
import { initReactI18next, type ReportNamespaces } from 'react-i18next'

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
  const namespace = typeof key === 'string' ? /^([\w-]+):/.exec(key)?.[1] : undefined
  if (!namespace || reported.has(namespace) || !screens.reportNamespaces) return
  reported.add(namespace)
  screens.reportNamespaces.addUsedNamespaces([namespace])
}

const translate = translations.t
Object.assign(translations, {
  t: (...parts: unknown[]): unknown => {
    reportNamespace(parts[0])
    return Reflect.apply(translate, translations, parts.map(withEnglishForm))
  },
})
