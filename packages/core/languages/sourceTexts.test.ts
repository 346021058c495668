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
  return typeof found === 'string' ? found : undefined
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

it.each(languages)('keeps the placeholders of every text in the language "%s"', (language) => {
  const plurals = new Intl.PluralRules(language).resolvedOptions().pluralCategories
  const faults = texts.flatMap(({ file, namespace, key, forms, counts }) => {
    const words = Object.values(forms).at(-1)!
    const translated = (counts ? plurals.map((form) => `${key}_${form}`) : [key]).map(
      (form) => translationOf(language, namespace, form) ?? translationOf(language, namespace, key),
    )
    const isRight = translated.every((text) => text === undefined || placesIn(text) === placesIn(words))
    return isRight ? [] : [`${file}: ${namespace}:${key} '${words}'`]
  })
  expect(faults).toEqual([])
})
