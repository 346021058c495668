import { resolve } from 'node:path'
import { runnerImport } from 'vite'

type Site = typeof import('../../modules/site/services/allPages.ts') &
  typeof import('../../modules/site/services/languages.ts')

/** Every address of the website, without a language, and the languages that can stand before it. */
export async function readSite(): Promise<{ paths: string[]; languages: string[] }> {
  const read = async (file: string) =>
    (await runnerImport<Site>(resolve(`modules/site/services/${file}.ts`), { resolve: { tsconfigPaths: true } })).module
  const [{ allPages }, { siteLanguageCodes }] = await Promise.all([read('allPages'), read('languages')])
  return { paths: allPages.map(({ path }) => path), languages: siteLanguageCodes }
}

/** Tells addresses of the website from those of the application, also where nothing stands at them. */
export function sitePattern({ paths, languages }: { paths: string[]; languages: string[] }): RegExp {
  const parts = paths.map((path) => path.slice(1).split('/'))
  const isComparison = ([, second]: string[]) => second === 'alternatives'
  const families = new Set(parts.filter((part) => part.length > 1 && !isComparison(part)).map(([first]) => first))
  const single = parts.flatMap(([first, ...rest]) => (first && rest.length === 0 && !families.has(first) ? first : []))
  // The application has pages below the names of some categories.
  const compared = parts.filter(isComparison).map(([first]) => first)
  const anyOf = (names: Iterable<string | undefined>) => `(?:${[...names].join('|')})`
  return new RegExp(
    `^/(?:${anyOf([...languages, ...families, 'vs'])}(?:/.*)?|${anyOf(single)}/?|${anyOf(compared)}/alternatives/?)$`,
  )
}
