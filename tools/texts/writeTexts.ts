import { createHash } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { allTexts, compileTexts } from './compileTexts'
import { sourceTexts, type SourceText } from './sourceTexts'

type Offered = { application: string[]; letters: string[]; website: string[] }

export const offeredLanguages = () => JSON.parse(readFileSync('locales/offered.json', 'utf8')) as Offered

/** The texts of a language as files, by their names below `locales/`. */
export function textsOf(language: string, texts = allTexts()): Record<string, string> {
  const compiled = compileTexts(language, texts)
  const counts = Object.entries(compiled).map(([namespace, found]) => [namespace, Object.keys(found).length])
  const files = Object.entries({ ...compiled, all: Object.fromEntries(counts) as object })
  return Object.fromEntries(files.map(([name, found]) => [`${language}/${name}.json`, JSON.stringify(found)]))
}

/** All texts of the languages that people can choose, or in which customers read. */
export function offeredTexts(): { files: Record<string, string>; release: string; sources: SourceText[] } {
  const texts = allTexts()
  const languages = [...new Set(Object.values(offeredLanguages()).flat())]
  const files = Object.assign({}, ...languages.map((language) => textsOf(language, texts)))
  const release = createHash('sha256').update(JSON.stringify(files)).digest('hex').slice(0, 10)
  return { files, release, sources: [...sourceTexts(), ...texts] }
}

/** Writes them into a folder, for the server. */
export function writeTexts(folder: string): void {
  for (const [name, text] of Object.entries(offeredTexts().files)) {
    mkdirSync(dirname(`${folder}/${name}`), { recursive: true })
    writeFileSync(`${folder}/${name}`, text)
  }
}

let known: { mark: string; texts: ReturnType<typeof allTexts> } | undefined

/** A file for a page in development: of any language, as it is this moment. */
export function currentTexts(name: string): string | undefined {
  const [language = ''] = name.split('/')
  const folders = readdirSync('locales').filter((one) => statSync(`locales/${one}`).isDirectory())
  if (!folders.includes(language)) return undefined
  const mark = String(Math.floor(Date.now() / 5000))
  if (known?.mark !== mark) known = { mark, texts: allTexts() }
  return textsOf(language, known.texts)[name]
}
