/*
 * Tests the English texts of the sources, then the translations made of them. Texts and units are
 * gathered once and shared, so no test may change them. The tests of texts collect all offenders
 * and compare the list with an empty one, so that a failure names each of them with its file. The
 * last test needs no sources and tries `faultOf` on small made-up units.
 */
import { readFileSync } from 'node:fs'
import { beforeAll, expect, it } from 'vitest'
import { faultOf } from './faults'
import { stateOf, writtenLanguages } from './main'
import { sourceTexts, type SourceText } from './sourceTexts'
import { allUnits, type Unit } from './units'

let texts: SourceText[] = []
let units: Unit[] = []
// Without kept results all sources are parsed first, hence the limit of two minutes.
beforeAll(() => {
  texts = sourceTexts()
  units = allUnits()
}, 120_000)

it('gives every key one English text', () => {
  const english = new Map<string, string>()
  const other = texts.filter(({ namespace, key, forms }) => {
    const name = `${namespace}:${key}`
    // Forms are compared as JSON, so their order counts as well. The first text of a key sets the
    // measure, and a failure lists the later ones that differ from it.
    const words = JSON.stringify(forms)
    if (!english.has(name)) english.set(name, words)
    return english.get(name) !== words
  })
  expect(other.map(({ file, key }) => `${file}: ${key}`)).toEqual([])
})

it('names the namespace of a text wherever none is said before', () => {
  // 'common' is also what a text gets when no namespace is named, so the source must show that it
  // was meant.
  const unnamed = texts.filter(({ file, namespace, key }) => {
    if (namespace !== 'common') return false
    const source = readFileSync(file, 'utf8')
    return !source.includes(`common:${key}`) && !/\b(useTranslation|textsOf)\(/.test(source)
  })
  expect(unnamed.map(({ file, key }) => `${file}: ${key}`)).toEqual([])
})

/** Our own words for what everybody calls otherwise, see `docs/code.md`. Pages are found by them all the same. */
const ownWords = /\b(film(s|ed|ing)?|typefaces?|e-mails?|decks?|workbooks?)\b/i

it('calls things what people call them', () => {
  const wrong = texts.filter(
    ({ namespace, key, forms }) =>
      namespace !== 'places' &&
      namespace !== 'refusals' &&
      !/(Words|Names)$/.test(key) &&
      Object.values(forms).some((words) => ownWords.test(words)),
  )
  expect(wrong.map(({ file, key, forms }) => `${file}: ${key} '${Object.values(forms)[0]}'`)).toEqual([])
})

/** Translations may follow a little later, but no whole screen goes without. */
const mayFollow = 150
/** All screens speak these. */
const whole = ['no', 'de']

// The languages are listed before `beforeAll` has run, so `units` may be read only inside the
// test. Faults fail in any language; missing lines count for those in `whole`, where 150 pass and
// 151 do not.
it.each(writtenLanguages())('has nothing wrong in the language "%s"', (language) => {
  const { missing, wrong } = stateOf(language, units)
  expect(wrong).toEqual([])
  if (whole.includes(language))
    expect(missing.length, missing.map(({ line }) => line).join('\n')).toBeLessThanOrEqual(mayFollow)
})

const unit = (english: string, counts = false, shownBy?: string): Unit => {
  const text = { file: 'a.tsx', namespace: 'a', key: 'b', forms: { '': english }, counts, shownBy }
  return { line: english, english, area: 'a', texts: [text] }
}

// Each row has the language, the English unit, the translation and the fault expected, where
// undefined means accepted. Messages are compared word for word, so rewording one in `faultOf`
// means changing it here.
it.each([
  ['de', unit('{{name}} has left'), '{{name}} ist gegangen', undefined],
  ['de', unit('{{name}} has left'), '{{nam}} ist gegangen', 'needs {{name}}, and has {{nam}}'],
  ['de', unit('Save <b>all</b>'), 'Alles speichern', 'needs </b> <b>, and has none'],
  ['de', unit('{{count}} deal | {{count}} deals', true), 'Ein Deal | {{count}} Deals', undefined],
  [
    'ru',
    unit('{{count}} deal | {{count}} deals', true),
    '{{count}} сделка | {{count}} сделки',
    'has one form, or 4: one | few | many | other',
  ],
  [
    'fr',
    unit('1 deal | {{count}} deals'),
    '1 affaire | {{count}} affaires',
    'says 1 where there may be another number',
  ],
  ['ru', unit('Save'), 'Save it', 'is in other letters'],
  ['tr', unit('Try again'), 'Lütfen yeniden deneyin', 'says “lütfen”, for which the page of the language has “–”'],
  ['de', unit('Save', false, '<Button>'), 'In den Aufbewahrungsort', 'is too long for its button or column'],
])('in %s takes or refuses the translation of $1.line', (language, asked, line, fault) => {
  expect(faultOf(language, asked, line)).toBe(fault)
})
