/*
 * Translates a language in rounds: `nextRound` prints missing texts and stores their lines in a
 * file, and `takeAnswer` reads that file to match the translations with them by position. Marks
 * after each ten texts keep one lost line from shifting all that follow. What passes `faultOf`,
 * the agreed terms and the comparison with its neighbours is written to the files of the language;
 * the rest is reported and stays as it was. Both calls need the same language and area, since
 * these name the round file.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { faultOf, neighboursOf } from './faults'
import { formsOf } from './forms'
import { dictionaryOf, readAreas, standInOf, writeArea } from './languageFiles'
import { termsOf } from './languagePage'
import { allUnits, linesOf, nameOf, type Unit } from './units'

const mostTexts = 300
const mostLetters = 25_000
/**
 * The texts between two marks. The instructions that `nextRound` prints speak of ten as well, so
 * they have to change with it.
 */
const step = 10
/** Short words mean several things: "Open", "Record", "Close the books". */
const mostLettersOfWord = 16

/**
 * The lines stand in the order in which they were printed, which is all that ties an answer to its
 * texts.
 */
type Round = { number: number; lines: string[] }

const roundFile = (language: string, area = '') => `.build/texts/round-${language}${area && `-${area}`}.json`

/**
 * Without a file the number is 0, so the first round that is printed gets 1.
 */
function readRound(language: string, area?: string): Round {
  const file = roundFile(language, area)
  return existsSync(file) ? (JSON.parse(readFileSync(file, 'utf8')) as Round) : { number: 0, lines: [] }
}

/** Answers lose the blanks around a line, and some texts begin or end with one. */
const withEdges = (text: string, english: string) =>
  (/^\s*/.exec(english)?.[0] ?? '') + text.trim() + (/\S(\s*)$/.exec(english)?.[1] ?? '')

/**
 * One text has to stay one line, or the count of its group would be wrong. `takeAnswer` turns the
 * sign back.
 */
const inOneLine = (words: string) => words.replaceAll('\n', '⏎')

/**
 * Single letters and digits are left out. A text without words gives an empty set.
 */
const wordsIn = (text: string) => new Set(text.toLowerCase().match(/\p{L}{2,}/gu))

/** The wording that a text had before, where most of its words are the same. */
function formerOf(english: string, unused: [line: string, text: string][]): [string, string] | undefined {
  // Likeness is the share of common words among all words of both. "Close the old deal" and "Close
  // the deal" share 3 of 4, which is 0.75 and enough; "Delete the deal" and "Close the deal" share
  // 2 of 4, which is 0.5 and too little. The 1 keeps two texts without words from dividing by
  // zero.
  const words = wordsIn(english)
  const likeness = ([line]: [string, string]) => {
    const others = wordsIn(line)
    const both = [...words].filter((word) => others.has(word)).length
    return both / (words.size + others.size - both || 1)
  }
  const [best] = unused.map((one) => [likeness(one), one] as const).toSorted(([one], [other]) => other - one)
  return best && best[0] >= 0.6 ? best[1] : undefined
}

/** Of some areas ("finance,legal"), or those for which the language beside this one says certain words ("ordenador,móvil"). */
export type Choice = { area?: string; says?: string }

/** What a language lacks. What differs by place comes with its text. */
export function missingUnits(language: string, units: Unit[], { area, says }: Choice = {}): Unit[] {
  const lines = linesOf(language)
  const standIn = standInOf(language)
  const beside = standIn ? dictionaryOf(standIn) : undefined
  const words = says?.toLowerCase().split(',')
  const isMissing = ({ line, english, texts }: Unit) => {
    // A line for one place is asked for only where the English has at most 16 letters; a longer
    // text is asked for once, as a whole.
    if (lines.has(line) || (line !== english && english.length > mostLettersOfWord)) return false
    const shown = beside?.(english, nameOf(texts[0]!))?.toLowerCase()
    // Without `says`, a text that the neighbouring language can lend is not missing. With it, only
    // lent texts that contain one of the words are asked for, so a language without such a
    // neighbour gets none.
    return words ? words.some((word) => shown?.includes(word)) : shown === undefined
  }
  return units.filter((unit) => isMissing(unit) && (!area || area.split(',').includes(unit.area)))
}

type Offer = { hint: string; text: string }

/** What `~` stands for: the text of a language beside this one, or that of the former wording. */
function offersFor(language: string, units: Unit[], all: Unit[]): Map<string, Offer> {
  const standIn = standInOf(language)
  const beside = standIn ? dictionaryOf(standIn) : undefined
  const known = new Set(all.map(({ english }) => english))
  const unused = [...linesOf(language)].flatMap(([line, { text }]): [string, string][] =>
    known.has(line) ? [] : [[line, text]],
  )
  return new Map(
    units.flatMap((unit): [string, Offer][] => {
      const text = beside?.(unit.english, nameOf(unit.texts[0]!))
      if (text !== undefined) return [[unit.line, { hint: text, text }]]
      // Former wordings are sought only for English of more than 8 letters, and only where no
      // neighbouring language has a text.
      const former = unused.length > 0 && unit.english.length > 8 ? formerOf(unit.english, unused) : undefined
      return former ? [[unit.line, { hint: `${former[1]} (for “${former[0]}”)`, text: former[1] }]] : []
    }),
  )
}

/** A text with what tells a translator where it stands. */
function describe({ line, english, texts }: Unit, norwegian: string | undefined, offer: Offer | undefined): string {
  // A text may stand in several places; the first one speaks for all of them.
  const [text] = texts
  const { shownBy, values = {}, key } = text!
  // A value is explained only if its code says more than its name and the English uses it.
  const places = Object.entries(values).filter(([name, code]) => name !== code && english.includes(`{{${name}}}`))
  const hints = [
    shownBy,
    english.length < 40 && line !== english && `only ${line.slice(english.length + 2)}`,
    english.length < 20 && key.split('.').slice(-2).join('.'),
    places.map(([name, code]) => `${name}=${code}`).join(' '),
    english.length < 25 && norwegian && `no: ${norwegian}`,
    offer && `~ ${inOneLine(offer.hint)}`,
  ]
  return [inOneLine(english), ...hints.filter(Boolean)].join('  ·  ')
}

/** Prints the next texts of a language, and remembers them for the answer. */
export function nextRound(language: string, choice: Choice = {}): string {
  const { area } = choice
  const units = allUnits()
  const missing = missingUnits(language, units, choice)
  if (missing.length === 0) return `Nothing is missing in "${language}"${area ? ` of ${area}` : ''}.`
  const norwegian = dictionaryOf('no')
  // A new number for each round lets `groupsOf` refuse marks that belong to an earlier one.
  const number = readRound(language, area).number + 1
  const chosen = missing.slice(0, mostTexts)
  const offers = offersFor(language, chosen, units)
  const printed: string[] = []
  const lines: string[] = []
  let file = ''
  let letters = 0
  for (const unit of chosen) {
    const place = unit.texts[0]!.file
    const described = describe(unit, norwegian(unit.english, nameOf(unit.texts[0]!)), offers.get(unit.line))
    letters += described.length + (place === file ? 0 : place.length)
    // Checked before the text is printed, so the round stays within the limit. The first text is
    // let through whatever its length, or a very long one would block all rounds.
    if (letters > mostLetters && lines.length > 0) break
    if (place !== file) printed.push(`-- ${place}`)
    file = place
    printed.push(described)
    lines.push(unit.line)
    // Of 23 texts the last three get no mark; `groupsOf` closes them at the end of the answer.
    if (lines.length % step === 0) printed.push(`#${number}.${lines.length}`)
  }
  mkdirSync('.build/texts', { recursive: true })
  // Only lines that were printed are stored, not all that were chosen, because the letters may
  // have run out before.
  writeFileSync(roundFile(language, area), JSON.stringify({ number, lines } satisfies Round))
  const said = lines.join(' ').toLowerCase()
  const terms = termsOf(language).filter(([english]) => said.includes(english.toLowerCase()))
  return [
    `${missing.length} texts are missing in "${language}". Answer with one line each, and the marks (#${number}.10) after each ten.`,
    `"=" keeps the English, "~" takes what stands behind it, ⏎ is a new line. Counted texts: ${formsOf(language).join(' | ')}`,
    ...(terms.length > 0 ? [`Agreed: ${terms.map(([english, word]) => `${english}: ${word}`).join(', ')}`] : []),
    ...printed,
  ].join('\n')
}

/** The lines of an answer by the ten to which they belong. A group that has too many or too few is refused alone. */
function groupsOf(answer: string, { number, lines }: Round): { found: Map<string, string>; refused: string[] } {
  const found = new Map<string, string>()
  const refused: string[] = []
  let group: string[] = []
  let from = 0
  // Ends the group at text `to`. The slice stops at the last line of the round, so a mark beyond
  // it still fits a shorter last group.
  const close = (to: number) => {
    const wanted = lines.slice(from, to)
    if (group.length === wanted.length) wanted.forEach((line, index) => found.set(line, group[index]!))
    else refused.push(`#${number}.${from + 1} to ${to}: ${group.length} lines for ${wanted.length} texts`)
    group = []
    from = to
  }
  for (const line of answer.split('\n').map((one) => one.trim())) {
    const [, round, to] = /^#(\d+)\.(\d+)$/.exec(line) ?? []
    // A mark has to be of this round and go forward; a repeated one is refused and leaves the
    // group open.
    if (to && Number(round) === number && Number(to) > from) {
      // A mark was forgotten: what stands between belongs to nobody for certain.
      if (Number(to) - from > step && group.length !== Number(to) - from) {
        // After #4.10 comes #4.30: with 20 lines between them all are taken, with 19 none, and
        // reading goes on from 30.
        refused.push(`#${number}.${from + 1} to ${to}: a mark is missing`)
        ;[group, from] = [[], Number(to)]
      } else close(Number(to))
    } else if (to) refused.push(`${line} is no mark of this round`)
    else if (line && !line.startsWith('-- ')) group.push(line)
  }
  // What follows the last mark is a group too. If an answer breaks off early, all texts that
  // remain are refused together.
  if (from < lines.length) close(lines.length)
  return { found, refused }
}

/** Stores what is good of an answer, and names the rest with its reason. */
export function takeAnswer(language: string, answer: string, area?: string): string[] {
  const round = readRound(language, area)
  const { found, refused } = groupsOf(answer, round)
  const all = allUnits()
  const units = new Map(all.map((unit) => [unit.line, unit]))
  // Lines whose text has left the sources since the round was printed are dropped.
  const asked = [...found.keys()].flatMap((line) => units.get(line) ?? [])
  const offers = offersFor(language, asked, all)
  const norwegian = dictionaryOf('no')
  const taken = linesOf(language)
  const fresh = new Map<string, { area: string; text: string }>()
  const terms = new Map(termsOf(language).map(([english, word]) => [english.toLowerCase(), word.toLowerCase()]))
  for (const unit of asked) {
    const written = found.get(unit.line)!
    // `~` without an offer gives an empty text, which `faultOf` then refuses.
    const given = (
      written === '=' ? unit.english : written === '~' ? (offers.get(unit.line)?.text ?? '') : written
    ).replaceAll('⏎', '\n')
    const text = withEdges(given, unit.english)
    // Agreed words bind only a text that is nothing but the term, and not its lines for one place.
    // An agreement such as "avtale, handel" allows either word.
    const term = unit.line === unit.english && terms.get(unit.english.toLowerCase())
    const fault =
      faultOf(language, unit, text) ??
      (term && !term.split(/[,;/] ?/).includes(text.toLowerCase()) ? `is agreed to be “${term}”` : undefined)
    if (fault) refused.push(`“${inOneLine(unit.line)}” → “${written}” ${fault}`)
    else fresh.set(unit.line, { area: unit.area, text })
  }
  // What this answer brings goes before what the files have, so comparisons see the texts as they
  // would be stored.
  const textOf = (line: string) => (fresh.get(line) ?? taken.get(line))?.text
  for (const group of neighboursOf(asked).values()) {
    const seen = new Map<string, Unit>()
    for (const unit of group) {
      const text = textOf(unit.line)
      const other = text === undefined ? undefined : seen.get(text.toLowerCase())
      const inNorwegian = ({ english, texts }: Unit) => norwegian(english, nameOf(texts[0]!))
      // Two neighbours may share a word if Norwegian gives both the same one, or has neither.
      // Otherwise the later is refused and the earlier stays.
      if (other && other.english !== unit.english && inNorwegian(other) !== inNorwegian(unit)) {
        refused.push(`“${unit.line}” and “${other.line}” stand beside each other, and are both “${text}”`)
        fresh.delete(unit.line)
      }
      if (text !== undefined) seen.set(text.toLowerCase(), unit)
    }
  }
  // Whole files are written, so their present lines are read first and the new ones added to them.
  const areas = readAreas(language)
  for (const [line, { area: own, text }] of fresh) {
    const { english } = units.get(line)!
    // The same words as everywhere need no line of their own, but where a short one may mean something else: it was asked for.
    if (line !== english && text === textOf(english) && english.length > mostLettersOfWord) continue
    ;(areas[own] ??= {})[line] = text
  }
  // Only areas that this answer touches are written. One without a file is left out if none of its
  // texts needed a line of its own.
  for (const own of new Set([...fresh.values()].map((one) => one.area)))
    if (areas[own]) writeArea(language, own, areas[own])
  return [`${fresh.size} of ${round.lines.length} texts are stored.`, ...refused]
}
