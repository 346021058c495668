import { fillPlaceholders } from './languages/fillPlaceholders'
import { languageOfTag, tagOf } from './languages/formats'
import { inFrench } from './languages/inFrench'
import { withMonths } from './languages/withMonths'
import type { TranslationBundle } from './languages/translationBundles'

type Values = { count?: number; [name: string]: unknown }
/** `t('labels.add', 'Add label')`, with values for its placeholders or with the forms for one and several. */
export type Translate = (key: string, ...english: (string | Values | undefined)[]) => string
/** The texts of a namespace as they are now; new ones after each change, so that whatever remembers them notices. */
type Texts = { t: Translate; i18n: { language: string } }

const bundles = new Map<string, TranslationBundle>()
const listeners = new Set<() => void>()
const texts = new Map<string, Texts>()
const rules = new Map<string, Intl.PluralRules>()
let language = 'en'

/** "one" or "other", and what else a language has. */
function formOf(code: string, count: number): string {
  const found = rules.get(code) ?? new Intl.PluralRules(tagOf(code))
  rules.set(code, found)
  return found.select(count)
}

function merge(older: TranslationBundle, newer: TranslationBundle): TranslationBundle {
  const merged = { ...older }
  for (const [name, part] of Object.entries(newer)) {
    const known = merged[name]
    merged[name] = typeof known === 'object' && typeof part === 'object' ? merge(known, part) : part
  }
  return merged
}

function textIn(bundle: TranslationBundle, key: string): string | undefined {
  let found: TranslationBundle | string | undefined = bundle
  for (const name of key.split('.')) found = typeof found === 'object' ? found[name] : undefined
  const text = typeof found === 'object' ? found[''] : found
  return typeof text === 'string' ? text : undefined
}

/**
 * The form for a count. "1 day" leaves the count unsaid, so it holds for one alone, although French and Hindi count 0 as one, and Russian
 * does so with 21.
 */
function countedText(bundle: TranslationBundle, key: string, code: string, count: number): string | undefined {
  const form = formOf(code, count)
  const text = textIn(bundle, `${key}_${form}`)
  const holds = form !== 'one' || count === 1 || text?.includes('{{count}}')
  return (!holds && textIn(bundle, `${key}_other`)) || text
}

/** In the language as it is spoken in a country, in the language itself, or in English. */
function findText(tag: string, namespace: string, key: string, count?: number): string | undefined {
  for (const code of new Set([languageOfTag(tag), tag.split('-')[0]!, 'en'])) {
    const bundle = bundles.get(`${code}/${namespace}`)
    const form = bundle && count !== undefined && countedText(bundle, key, code, count)
    const text = form || (bundle && textIn(bundle, key))
    if (text !== undefined) return text
  }
  return undefined
}

/**
 * A text that is not here yet may arrive at once, or have the page drawn again. While only those of the language itself are here,
 * which somebody else was written to in, those of its country are still asked for.
 */
function storedText(tag: string, namespace: string, key: string, count?: number): string | undefined {
  const code = languageOfTag(tag)
  const found = findText(tag, namespace, key, count)
  const isWhole = found !== undefined && (code === 'en' || bundles.has(`${code}/${namespace}`))
  if (isWhole || !translations.onMissing) return found
  translations.onMissing(namespace, code)
  return findText(tag, namespace, key, count)
}

/** The words at a call count as English does, whatever the language. Some bring the form for several under its older name. */
function englishText(parts: Parts, values: Values): string | undefined {
  const form = values.count === undefined ? '' : formOf('en', values.count)
  const forms = form ? [values[`defaultValue_${form}`], form === 'other' && values.defaultValue_plural] : []
  return [...forms, ...parts, values.defaultValue].find((part) => typeof part === 'string')
}

type Parts = (string | Values | undefined)[]

const isFraction = (value: unknown): value is number => typeof value === 'number' && !Number.isInteger(value)

/** Fractions read as in the language: "8,1". */
function withFractions(values: Values, tag: string): Record<string, unknown> {
  if (!Object.values(values).some(isFraction)) return values
  const write = (value: unknown) =>
    isFraction(value) ? value.toLocaleString(tag, { maximumFractionDigits: 10 }) : value
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, write(value)]))
}

function translate(tag: string, ownNamespace: string, key: string, parts: Parts): string {
  const [, named, name = key] = /^([\w-]+):(.+)$/.exec(key) ?? []
  const values = parts.find((part) => typeof part === 'object') ?? {}
  const text = storedText(tag, named ?? ownNamespace, name, values.count) ?? englishText(parts, values) ?? name
  return fillPlaceholders(
    tag.startsWith('fr') ? inFrench(text, values) : text,
    withMonths(withFractions(values, tag), tag),
  )
}

function change(): void {
  texts.clear()
  listeners.forEach((listener) => listener())
}

/** English stands at the calls; other languages arrive as bundles. */
export const translations = {
  get language() {
    return language
  },
  t: ((key, ...english) => translate(language, 'common', key, english)) satisfies Translate,
  /** Writes to somebody whose language is not that of the page, with names such as `notices:joined` alone. */
  writeIn:
    (wanted: string): Translate =>
    (key, ...english) =>
      translate(tagOf(wanted), 'common', key, english),
  textsOf(namespace: string): Texts {
    const known = texts.get(namespace)
    if (known) return known
    const t: Translate = (key, ...english) => translate(language, namespace, key, english)
    const made = { t, i18n: { language } }
    texts.set(namespace, made)
    return made
  },
  addBundle(code: string, namespace: string, bundle: TranslationBundle): void {
    const place = `${code}/${namespace}`
    bundles.set(place, merge(bundles.get(place) ?? {}, bundle))
    change()
  },
  changeLanguage(code: string): void {
    language = code
    change()
  },
  onChange(listener: () => void): () => void {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
  /** Hears which namespace lacks a text in a language. English lacks all, as it stands at the calls. */
  onMissing: undefined as ((namespace: string, language: string) => void) | undefined,
  /** Texts on their way that something drawn has asked for. */
  arriving: undefined as (() => Promise<unknown> | undefined) | undefined,
}
