import { allTexts } from './compileTexts'
import { englishLine } from './forms'
import { areaOf, ofSome, readAreas } from './languageFiles'
import type { SourceText } from './sourceTexts'
import { hasWords } from './words'

/** What a language has to say once: an English text, and where it is used. */
export type Unit = {
  /** As it stands in the files of languages: "Open", or "Open @crm:state" where Norwegian says it otherwise there. */
  line: string
  english: string
  area: string
  texts: SourceText[]
}

export const nameOf = ({ namespace, key }: SourceText) => `${namespace}:${key}`

/** In the order in which people meet them. */
const order =
  'auth app packages shared mail chat calendar growth newsletters support phones finance legal canvas create documents sheets photos videos files brand websites marketing recordings meetings events people work knowledge essentials exchange stock retail site backend gateway operators'.split(
    ' ',
  )
const rankOf = ({ area }: Pick<Unit, 'area'>) => (order.includes(area) ? order.indexOf(area) : order.length)

export function allUnits(texts = allTexts()): Unit[] {
  const units = new Map<string, Unit>()
  for (const text of texts) {
    const english = englishLine(text)
    if (!hasWords(english)) continue
    const known = units.get(english)
    if (known) known.texts.push(text)
    else units.set(english, { line: english, english, area: areaOf(text.file), texts: [text] })
  }
  const ofSomePlaces = new Map<string, Unit[]>()
  for (const line of Object.values(readAreas('no')).flatMap((area) => Object.keys(area))) {
    const start = ofSome.exec(line)?.[1]
    const unit = start && units.get(line.replace(ofSome, ''))
    const there = unit ? unit.texts.filter((text) => nameOf(text).startsWith(start)) : []
    if (unit && there.length > 0)
      ofSomePlaces.set(unit.line, [...(ofSomePlaces.get(unit.line) ?? []), { ...unit, line, texts: there }])
  }
  return [...units.values()]
    .toSorted((one, other) => rankOf(one) - rankOf(other))
    .flatMap((unit) => [unit, ...(ofSomePlaces.get(unit.line) ?? [])])
}

/** The lines of a language by their English, wherever they stand. */
export const linesOf = (language: string): Map<string, { area: string; text: string }> =>
  new Map(
    Object.entries(readAreas(language)).flatMap(([area, texts]) =>
      Object.entries(texts).map(([line, text]) => [line, { area, text }]),
    ),
  )
