import { formsOf, splitForms } from './forms'
import { formerWordsOf } from './languagePage'
import type { SourceText } from './sourceTexts'
import { nameOf, type Unit } from './units'

/** Values and marks, such as `{{name}}` and `<b>`. A count of one may be left unsaid. */
const placesIn = (words: string) =>
  (words.match(/\{\{(?!count)\w+\}\}|<\/?\w+>/g) ?? []).toSorted((one, other) => (one < other ? -1 : 1))
const wholePlaces = (words: string) => [...new Set(placesIn(words))].join(' ')

/** Languages with letters of their own. */
const scripts: Record<string, RegExp | undefined> = {
  ar: /\p{sc=Arabic}/u,
  bn: /\p{sc=Bengali}/u,
  el: /\p{sc=Greek}/u,
  he: /\p{sc=Hebrew}/u,
  hi: /\p{sc=Devanagari}/u,
  ja: /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}]/u,
  ko: /\p{sc=Hangul}/u,
  ru: /\p{sc=Cyrillic}/u,
  th: /\p{sc=Thai}/u,
  zh: /\p{sc=Han}/u,
}
const foreign =
  /[\p{sc=Arabic}\p{sc=Bengali}\p{sc=Cyrillic}\p{sc=Devanagari}\p{sc=Greek}\p{sc=Han}\p{sc=Hangul}\p{sc=Hebrew}\p{sc=Thai}]/u

/** About as many pixels as a text takes on a button. */
const widthOf = (words: string) =>
  Array.from(words.replaceAll(/\{\{\w+\}\}/g, 'xxxxxx')).reduce(
    (sum, letter) =>
      sum +
      (/\p{M}/u.test(letter) ? 0 : /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}]/u.test(letter) ? 14 : 7),
    0,
  )
const isNarrow = ({ shownBy = '', file }: SourceText) =>
  /^<(Button|Tab|th)>$/.test(shownBy) || (shownBy === 'label:' && /[cC]olumns/.test(file))

/** The blanks at its ends. */
const edgesOf = (words: string) => words.replace(/\S.*\S|\S/s, '.')

/** Whether what is said about one is also said about none, as in French, or about 21, as in Russian. */
const isOneForMore = (language: string) =>
  [0, 21].some((count) => new Intl.PluralRules(language).select(count) === 'one')

/** What is wrong with a translation; nothing where it can stand. */
export function faultOf(language: string, { english, texts }: Unit, line: string): string | undefined {
  const [wanted, written] = [splitForms(english), splitForms(line)]
  if (!line.trim()) return 'is empty'
  if (edgesOf(line) !== edgesOf(english)) return 'begins or ends otherwise than the English'
  const forms = formsOf(language)
  const counts = texts.some((text) => text.counts) || wanted.length > 1
  if (written.length > 1 && (!counts || written.length !== forms.length))
    return counts ? `has one form, or ${forms.length}: ${forms.join(' | ')}` : 'has more than one form'
  const places = new Set(wanted.map(wholePlaces))
  const other = written.find((one) => !places.has(wholePlaces(one)))
  if (other !== undefined)
    return `needs ${[...places].join(' or ') || 'no places'}, and has ${wholePlaces(other) || 'none'}`
  if (wanted.some((one) => one.includes('{{count}}')) && !written.at(-1)!.includes('{{count}}')) return 'lost {{count}}'
  if (written.length > 1 && isOneForMore(language) && /(?<![\d.,])[1१১](?![\d.,]?\d)/.test(written[0]!))
    return 'says 1 where there may be another number'
  if (line !== english && line.includes('...')) return 'has three dots in place of “…”'
  const former = formerWordsOf(language).find(([words]) => line.toLowerCase().includes(words))
  if (former) return `says “${former[0]}”, for which the page of the language has “${former[1]}”`
  const script = scripts[language]
  if (line !== english) {
    const own = line.replaceAll(/\{\{\w+\}\}/g, '')
    if (script && /\p{Ll}{3}/u.test(own) && !script.test(own)) return 'is in other letters'
    if (!script && foreign.test(line) && !foreign.test(english)) return 'is in other letters'
  }
  const room = Math.max(2 * widthOf(wanted.at(-1)!), widthOf(wanted.at(-1)!) + 60)
  if (texts.some(isNarrow) && written.some((one) => widthOf(one) > room)) return 'is too long for its button or column'
  return undefined
}

/** The choices beside each other, such as the states of a deal: they never get one word. */
export function neighboursOf(units: Unit[]): Map<string, Unit[]> {
  const groups = new Map<string, Unit[]>()
  for (const unit of units)
    for (const text of unit.texts) {
      if (text.shownBy !== 'label:' || unit.english.length > 30 || !text.key.includes('.')) continue
      const group = `${text.file} ${nameOf(text).replace(/\.[^.]*$/, '')}`
      groups.set(group, [...(groups.get(group) ?? []), unit])
    }
  return groups
}
