import { createHash } from 'node:crypto'
import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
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

const keptIn = '.build/texts'

/** Names a state of all texts, in whatever language. */
function markOf(texts: SourceText[]): string {
  const hash = createHash('sha256').update(import.meta.url)
  for (const { namespace, key, forms } of texts) hash.update(JSON.stringify([namespace, key, forms]))
  for (const name of readdirSync('locales', { recursive: true, encoding: 'utf8' }).toSorted()) {
    const { size, mtimeMs } = statSync(`locales/${name}`)
    hash.update(`${name} ${size} ${mtimeMs}\n`)
  }
  return hash.digest('hex').slice(0, 10)
}

/** Those of the last two states stay, as another build may be copying them. */
function removeFormer(): void {
  const written = readdirSync(keptIn).filter((name) => name.startsWith('written-'))
  const byAge = written.map((name) => ({ name, at: statSync(`${keptIn}/${name}`).mtimeMs }))
  for (const { name } of byAge.toSorted((one, other) => other.at - one.at).slice(2))
    rmSync(`${keptIn}/${name}`, { recursive: true, force: true })
}

/** Writes them into a folder, for the server. Every start of a backend needs them, so they are made once for each state. */
export function writeTexts(folder: string): void {
  const texts = allTexts()
  const kept = `${keptIn}/written-${markOf(texts)}`
  if (!existsSync(kept)) {
    const draft = `${kept}.${process.pid}`
    for (const language of new Set(Object.values(offeredLanguages()).flat()))
      for (const [name, text] of Object.entries(textsOf(language, texts))) {
        mkdirSync(dirname(`${draft}/${name}`), { recursive: true })
        writeFileSync(`${draft}/${name}`, text)
      }
    // Another build may have been faster.
    if (existsSync(kept)) rmSync(draft, { recursive: true })
    else renameSync(draft, kept)
    removeFormer()
  }
  cpSync(kept, folder, { recursive: true })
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
