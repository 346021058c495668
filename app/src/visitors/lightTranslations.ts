import { useSyncExternalStore } from 'react'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import type { TranslationBundle } from '~/packages/core/languages/translationBundles'

type Options = { count?: number; [name: string]: unknown }
type Reports = { getUsedNamespaces: () => string[]; addUsedNamespaces: (namespaces: string[]) => void }

const bundles = new Map<string, TranslationBundle>()
const listeners = new Map<string, Set<(language: string) => void>>()
let language = 'en'
/** Counts up with each change, so that screens know of it. */
let version = 0

function merge(older: TranslationBundle, newer: TranslationBundle): TranslationBundle {
  const merged = { ...older }
  for (const [name, part] of Object.entries(newer)) {
    const known = merged[name]
    merged[name] = typeof known === 'object' && typeof part === 'object' ? merge(known, part) : part
  }
  return merged
}

function storedText(code: string, namespace: string, key: string): string | undefined {
  let found: TranslationBundle | string | undefined = bundles.get(`${code}/${namespace}`)
  for (const name of key.split('.')) found = typeof found === 'object' ? found[name] : undefined
  return typeof found === 'string' ? found : undefined
}

const pluralForm = (code: string, { count }: Options) =>
  count === undefined ? '' : `_${new Intl.PluralRules(code).select(count)}`

function translate(namespace: string, key: string, ...more: (string | Options | undefined)[]): string {
  const options = more.find((part) => typeof part === 'object') ?? {}
  const [, named = namespace, name = key] = /^([^:.\s]+):(.+)$/.exec(key) ?? []
  const stored = [language, language.split('-')[0]!, 'en']
    .flatMap((code) => [`${name}${pluralForm(code, options)}`, name].map((form) => storedText(code, named, form)))
    .find((text) => text !== undefined)
  const form = pluralForm('en', options)
  const forms = [options[`defaultValue${form}`], form === '_other' && options.defaultValue_plural]
  const atCall = [...(form ? forms : []), ...more, options.defaultValue]
  return fillPlaceholders(stored ?? atCall.find((part) => typeof part === 'string') ?? name, options)
}

function tell(event: string) {
  version += 1
  listeners.get(event)?.forEach((listener) => listener(language))
  listeners.get('change')?.forEach((listener) => listener(language))
}

function on(event: string, listener: (language: string) => void): () => void {
  const heard = listeners.get(event) ?? new Set()
  listeners.set(event, heard.add(listener))
  return () => void heard.delete(listener)
}

/**
 * Stands in for the whole translation library on pages for people outside, which are a quarter smaller by it: as much of
 * its interface as those pages use. The build puts this file in the place of the library.
 */
export const translations = {
  isInitialized: true,
  reportNamespaces: undefined as Reports | undefined,
  get language() {
    return language
  },
  on,
  t: (key: string, ...more: (string | Options | undefined)[]) => translate('common', key, ...more),
  addResourceBundle(code: string, namespace: string, bundle: TranslationBundle) {
    const place = `${code}/${namespace}`
    bundles.set(place, merge(bundles.get(place) ?? {}, bundle))
    tell('added')
  },
  async changeLanguage(code: string) {
    language = code
    tell('languageChanged')
  },
}

const subscribe = (onChange: () => void) => on('change', onChange)

export function useTranslation(namespace = 'common') {
  useSyncExternalStore(subscribe, () => version)
  translations.reportNamespaces?.addUsedNamespaces([namespace])
  const t = (key: string, ...more: (string | Options | undefined)[]) => translate(namespace, key, ...more)
  return { t, i18n: translations }
}
