import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

/** Translations by their English. "Open @crm:state" holds for texts whose keys begin so. */
export type Area = Record<string, string>

/** They show another language where they lack a text. */
const besides: Record<string, string | undefined> = { 'es-MX': 'es', 'fr-CA': 'fr', pt: 'pt-BR' }
export const standInOf = (language: string): string | undefined => besides[language]

const folderOf = (language: string) => `locales/${language}`

export function readAreas(language: string): Record<string, Area> {
  const folder = folderOf(language)
  const files = existsSync(folder) ? readdirSync(folder).filter((file) => file.endsWith('.json')) : []
  return Object.fromEntries(
    files.map((file) => [file.slice(0, -5), JSON.parse(readFileSync(`${folder}/${file}`, 'utf8')) as Area]),
  )
}

/** One line each, so that two people can write in a file. */
export function writeArea(language: string, area: string, texts: Area): void {
  mkdirSync(folderOf(language), { recursive: true })
  writeFileSync(`${folderOf(language)}/${area}.json`, `${JSON.stringify(texts, null, 2)}\n`)
}

/** `modules/crm/…` is written in `crm`, all else in the file of its first folder. */
export const areaOf = (file: string): string => /^modules\/([^/]+)/.exec(file)?.[1] ?? file.split('/')[0]!

export const ofSome = / @([\w-]+:\S*)$/

/** Finds the translation of a text by its English and its name, such as `crm:stage.open`. */
export type Dictionary = (english: string, name: string) => string | undefined

export function dictionaryOf(language: string): Dictionary {
  const general = new Map<string, string>()
  const special = new Map<string, [start: string, text: string][]>()
  for (const [line, text] of Object.values(readAreas(language)).flatMap((area) => Object.entries(area))) {
    const start = ofSome.exec(line)?.[1]
    if (start === undefined) {
      general.set(line, general.get(line) ?? text)
      continue
    }
    const english = line.replace(ofSome, '')
    special.set(english, [...(special.get(english) ?? []), [start, text]])
  }
  const standIn = standInOf(language)
  const next = standIn ? dictionaryOf(standIn) : undefined
  return (english, name) => {
    const own = special.get(english)?.filter(([start]) => name.startsWith(start))
    const nearest = own?.toSorted(([one], [other]) => other.length - one.length)[0]
    return nearest?.[1] ?? general.get(english) ?? next?.(english, name)
  }
}
