import { readdirSync, readFileSync } from 'node:fs'
import { afterAll, expect, it } from 'vitest'
import norwegian from '~/locales/no/refusals'
import { translations } from '~/packages/core/translations'
import { translateRefusal } from './translateRefusal'

afterAll(() => translations.changeLanguage('en'))

it.each([
  ['This email belongs to a ticket already', 'Denne e-posten hører allerede til en sak'],
  ['Kiln: 12 needed, 3 in stock', 'Kiln: trenger 12, har 3 på lager'],
  ['Words of somebody else', 'Words of somebody else'],
])('says in the language of the reader that “%s”', async (words, told) => {
  expect(await translateRefusal(words)).toBe(words)
  translations.changeLanguage('no')
  expect(await translateRefusal(words)).toBe(told)
  translations.changeLanguage('en')
})

/** New refusals may follow a little later. */
const mayFollow = 60

it('knows what the backend refuses', () => {
  const files = readdirSync('backend', { recursive: true, encoding: 'utf8' })
  const sources = files.filter((file) => /(?<!\.test)\.(ts|sql)$/.test(file) && !file.startsWith('sample'))
  const refused = sources.flatMap((file) => [
    ...readFileSync(`backend/${file}`, 'utf8').matchAll(
      /(?:FunctionProblem\(\s*\d+,\s*|raise exception )'((?:[^'\\]|\\.|'')*)'/g,
    ),
  ])
  const sentences = new Set(refused.map(([, words]) => words!.replaceAll(/''|\\'/g, "'")))
  const missing = [...sentences].filter((words) => !words.includes('%') && !(words in norwegian))
  expect(missing.length, missing.join('\n')).toBeLessThanOrEqual(mayFollow)
})
