import { catalogueTexts } from './catalogues'
import { englishLine, formsOf, splitForms } from './forms'
import { dictionaryOf } from './languageFiles'
import { sourceTexts, type SourceText } from './sourceTexts'

/** Each text once, where people meet it first. */
export function allTexts(): SourceText[] {
  const known = new Map<string, SourceText>()
  for (const text of [...sourceTexts(), ...catalogueTexts()]) {
    const name = `${text.namespace}:${text.key}`
    if (!known.has(name)) known.set(name, text)
  }
  return [...known.values()]
}

/** Records of the website have many texts. Its first page shows only the names of products. */
export const fileOf = ({ namespace, key }: SourceText) =>
  namespace === 'site' && key.startsWith('data.') && !/^data\.products\.[^.]+\.name$/.test(key)
    ? 'site-records'
    : namespace

/** The texts of a language as pages and the server read them: by namespace and key, several forms with their names. */
export function compileTexts(language: string, texts: SourceText[]): Record<string, Record<string, string>> {
  const translationOf = dictionaryOf(language)
  const forms = formsOf(language)
  const compiled: Record<string, Record<string, string>> = {}
  for (const text of texts) {
    const { namespace, key } = text
    const found = (compiled[fileOf(text)] ??= {})
    const line = translationOf(englishLine(text), `${namespace}:${key}`)
    if (line === undefined) continue
    const written = splitForms(line)
    const several = written.at(-1)!
    found[key] = several
    written.forEach((one, index) => {
      if (one !== several) found[`${key}_${forms[index]}`] = one
    })
  }
  return compiled
}
