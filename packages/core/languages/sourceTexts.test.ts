import { beforeAll, expect, it } from 'vitest'
import { type SourceText, sourceTexts } from './sourceTexts'
import type { TranslationBundle } from './translationBundles'

const bundles = import.meta.glob<{ default: TranslationBundle }>('../../../locales/*/*.ts', { eager: true })
const languages = [...new Set(Object.keys(bundles).map((file) => file.split('/').at(-2)!))]
let texts: SourceText[] = []
beforeAll(() => void (texts = sourceTexts()), 120_000)

function translationOf(language: string, namespace: string, key: string): string | undefined {
  const bundle = bundles[`../../../locales/${language}/${namespace}.ts`]?.default
  const found = key.split('.').reduce<string | TranslationBundle | undefined>((group, name) => {
    return typeof group === 'object' ? group[name] : undefined
  }, bundle)
  const text = typeof found === 'object' ? found[''] : found
  return typeof text === 'string' ? text : undefined
}

/** Values and marks, such as `{{name}}` and `<b>`. A count of one may be left unsaid. */
const placesIn = (words: string) =>
  [...new Set(words.match(/\{\{(?!count)\w+\}\}|<\/?\w+>/g))].toSorted((one, other) => one.localeCompare(other)).join()

it('gives every key one English text', () => {
  const english = new Map<string, string>()
  const other = texts.filter(({ namespace, key, forms }) => {
    const name = `${namespace}:${key}`
    const words = JSON.stringify(forms)
    if (!english.has(name)) english.set(name, words)
    return english.get(name) !== words
  })
  expect(other.map(({ file, key }) => `${file}: ${key}`)).toEqual([])
})

/** Our own words for what everybody calls otherwise, see `docs/code.md`. Pages are found by them all the same. */
const ownWords = /\b(film(s|ed|ing)?|typefaces?|e-mails?|decks?|workbooks?)\b/i

it('calls things what people call them', () => {
  const wrong = texts.filter(
    ({ namespace, key, forms }) =>
      namespace !== 'places' &&
      !/(Words|Names)$/.test(key) &&
      Object.values(forms).some((words) => ownWords.test(words)),
  )
  expect(wrong.map(({ file, key, forms }) => `${file}: ${key} '${Object.values(forms)[0]}'`)).toEqual([])
})

/** The texts of a language by their key, once for each plural form that it has. */
function translationsOf(language: string, { namespace, key, counts }: SourceText): (string | undefined)[] {
  const plurals = counts ? new Intl.PluralRules(language).resolvedOptions().pluralCategories : []
  const whole = translationOf(language, namespace, key)
  return counts ? plurals.map((form) => translationOf(language, namespace, `${key}_${form}`) ?? whole) : [whole]
}
const describe = ({ file, namespace, key, forms }: SourceText) =>
  `${file}: ${namespace}:${key} '${Object.values(forms).at(-1)}'`

it.each(languages)('keeps the placeholders of every text in the language "%s"', (language) => {
  const faults = texts.filter((text) => {
    // One record is often named where several are counted.
    const places = Object.values(text.forms).map((form) => placesIn(form!))
    return translationsOf(language, text).some((words) => words !== undefined && !places.includes(placesIn(words)))
  })
  expect(faults.map(describe)).toEqual([])
})

/** Translations may follow a little later, but no whole screen goes without. With 0 all that are missing are named. */
const mayFollow = 100
/** All screens speak these; of the others what has a file, and at least the frame. Most of that is enough. */
const whole = ['no']

it.each(languages)('has the texts of every screen in the language "%s"', (language) => {
  const isWanted = ({ namespace }: SourceText) =>
    whole.includes(language) || bundles[`../../../locales/${language}/${namespace}.ts`] !== undefined
  const wanted = texts.filter(isWanted)
  const missing = wanted.filter((text) => translationsOf(language, text).includes(undefined))
  const most = whole.includes(language) ? mayFollow : wanted.length / 4
  expect(missing.length, missing.map(describe).join('\n')).toBeLessThanOrEqual(most)
})
