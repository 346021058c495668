import { existsSync, readFileSync } from 'node:fs'

type Row = [first: string, second: string]

/** The rows of a table in the page of a language, by its first head. */
function rowsOf(language: string, head: string): Row[] {
  const file = `locales/${language}/README.md`
  const [, table = ''] = existsSync(file) ? readFileSync(file, 'utf8').split(`\n| ${head} |`) : []
  return [...table.split('\n\n')[0]!.matchAll(/^\| ([^|]+?) +\| ([^|]+?) +\|/gm)].map(([, first = '', second = '']) => [
    first,
    second,
  ])
}

/** Agreed words. */
export const termsOf = (language: string): Row[] => rowsOf(language, 'English')

const known = new Map<string, Row[]>()

/** Words that a language has given up, with what it says instead. */
export function formerWordsOf(language: string): Row[] {
  const rows = known.get(language) ?? rowsOf(language, 'Never')
  known.set(language, rows)
  return rows
}
