/*
 * The commands behind `npm run texts`, and the functions that other tools take from the bundle.
 * `work` picks a command by its first word: none prints the state of all languages, `same` renames
 * an English line, `weighty` prints translations to read through, and anything else is a language
 * to translate. For a language it stores an answer if one is given, then prints the next round.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { faultOf } from './faults'
import { ofSome, readAreas, writeArea } from './languageFiles'
import { missingUnits, nextRound, takeAnswer } from './rounds'
import { allUnits, linesOf, type Unit } from './units'

export { madeUpTexts } from './madeUpTexts'
export { currentTexts, offeredLanguages, offeredTexts, writeTexts } from './writeTexts'

/**
 * Each folder in `locales` counts as a language; files beside them do not.
 */
export const writtenLanguages = (): string[] =>
  readdirSync('locales').filter((name) => statSync(`locales/${name}`).isDirectory())

/** What a language lacks, and what is wrong with what it has. */
export function stateOf(language: string, units: Unit[] = allUnits()) {
  const lines = linesOf(language)
  const missing = missingUnits(language, units).filter(({ line, english }) => line === english)
  const wrong = units.flatMap((unit) => {
    const text = lines.get(unit.line)?.text
    // A unit without a text has no fault, because it is a matter of `missing`.
    const fault = text === undefined ? undefined : faultOf(language, unit, text)
    return fault ? [`“${unit.line}” → “${text}” ${fault}`] : []
  })
  const known = new Set(units.map(({ line }) => line))
  const unused = [...lines.keys()].filter((line) => !known.has(line) && !known.has(line.replace(ofSome, '')))
  return { missing, wrong, unused }
}

/** Texts that cost people something when they are misunderstood. */
const weight =
  /\b(delet|remov|forever|undone|eras|pay|refund|charg|tax|legal|law|consent|sign(s|ed|ature)?\b|terminat|injur|accident|danger|password|owner|invoice|salary|contract)/i

function weighty(language: string): string {
  const lines = linesOf(language)
  const units = allUnits().filter(
    ({ line, english }) => line === english && english.length > 40 && weight.test(english),
  )
  // Spreads the sample over all units: of 900 each third is shown. Below 600 the gap is 1, and the
  // first 300 are.
  const gap = Math.max(1, Math.floor(units.length / 300))
  return units
    .filter((_, index) => index % gap === 0)
    .slice(0, 300)
    .map(({ english }, index) => `${index + 1}. ${lines.get(english)?.text ?? '(missing)'}`)
    .join('\n')
}

/** Carries all languages over to a new wording that says the same. */
function rename(before: string, after: string): string {
  const changed = writtenLanguages().filter((language) =>
    Object.entries(readAreas(language)).some(([area, texts]) => {
      if (!(before in texts)) return false
      const entries = Object.entries(texts).map(([line, text]) => [line === before ? after : line, text])
      writeArea(language, area, Object.fromEntries(entries))
      return true
    }),
  )
  return changed.length > 0 ? `“${after}” stands in ${changed.join(', ')}` : `No language has “${before}”`
}

function overview(): string {
  // Gathered once and handed on, as `stateOf` would otherwise gather the units anew for each
  // language.
  const units = allUnits()
  const all = units.filter(({ line, english }) => line === english).length
  return writtenLanguages()
    .map((language) => {
      const { missing, wrong, unused } = stateOf(language, units)
      const parts = [`${missing.length} of ${all} missing`, `${wrong.length} wrong`, `${unused.length} unused`]
      return [`${language.padEnd(6)} ${parts.join(', ')}`, ...wrong.slice(0, 20).map((one) => `       ${one}`)].join(
        '\n',
      )
    })
    .join('\n')
}

/** `npm run texts -- …` */
export function work(given: string[]): number {
  const [first, second, third] = given
  if (!first) console.log(overview())
  else if (first === 'same' && second && third) console.log(rename(second, third))
  else if (first === 'weighty' && second) console.log(weighty(second))
  else {
    const at = given.indexOf('--take')
    const area = second && !second.startsWith('--') ? second : undefined
    // The answer has to be taken first: `nextRound` overwrites the round file by which the lines
    // of the answer are matched.
    if (at > 0) console.log(`${takeAnswer(first, readFileSync(given[at + 1] ?? '', 'utf8'), area).join('\n')}\n`)
    const [, says] = given.slice(given.indexOf('--says'))
    console.log(nextRound(first, { area, says: given.includes('--says') ? says : undefined }))
  }
  // Refused texts are printed and do not make the command fail.
  return 0
}
