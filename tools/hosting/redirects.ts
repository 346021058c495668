import type { HostRule } from '../../backend/server/hosting/rules.ts'
import { visitorPaths } from '../../packages/core/hosts/servedPaths.ts'

const moved = (from: string, to: string): HostRule => ({ from, to, status: 301 })

/**
 * The public website keeps its words in English and changes only the language before them. Links once translated the words,
 * too, in up to four forms: A `/sv/jamfor/<category>/<competitor>`, B `/sv/jamfor`, C `/sv/<category>/alternativ` and
 * D `/ru/kategoriya/<category>`.
 */
const translatedWords = `
  sv: jamfor compare AB, ersatt replace A, alternativ alternatives AC
  ru: sravnit compare AB, alternativy alternatives AC, kategoriya category D
  fr: remplacer replace A, comparer compare AB, categorie category D
  de: alternativen alternatives AC, ersetzen replace A, beste best D, kategorie category D
  it: alternative alternatives AC, confronta compare AB, sostituire replace A, categoria category D
  nl: vergelijken compare AB, vervangen replace A, alternatieven alternatives AC
  pt: substituir replace A, comparar compare AB, alternativas alternatives AC
  da: sammenlign compare AB, bedste best D, alternativer alternatives AC
  fi: vertaile compare AB, vaihtoehdot alternatives AC, korvaa replace A, paras best D, kategoria category D
  no: sammenlign compare AB, alternativer alternatives AC
  tr: en-iyi best D, alternatifler alternatives AC, karsilastir compare AB
  pl: najlepszy best D, zastapic replace A, porownaj compare AB, kategoria category D
  es: mejor best D, comparar compare AB, alternativas alternatives AC, reemplazar replace A`

const forms: Record<string, (word: string) => string> = {
  A: (word) => `${word}/:category/:competitor`,
  B: (word) => word,
  C: (word) => `:category/${word}`,
  D: (word) => `${word}/:category`,
}

const translatedRules = translatedWords
  .trim()
  .split('\n')
  .flatMap((line) => {
    const [language = '', words = ''] = line.trim().split(': ')
    return words.split(', ').flatMap((entry) => {
      const [word = '', english = '', letters = ''] = entry.split(' ')
      return letters
        .split('')
        .map((letter) => moved(`/${language}/${forms[letter]!(word)}`, `/${language}/${forms[letter]!(english)}`))
    })
  })

/** Addresses that pages once had. */
const movedRules = [
  ...['/index.php', '/index.php/*', '/domain/*', '/index-video.html'].map((path) => moved(path, '/')),
  // Where people look for the way in.
  ...['/signup', '/sign-up', '/register'].map((path) => moved(path, '/auth/signup')),
  ...['/login', '/signin', '/sign-in'].map((path) => moved(path, '/auth/login')),
  moved('/auth/team', '/settings/team'),
  ...translatedRules,
  moved('/home/', '/home'),
  moved('/editor/design/editor', '/create/editor'),
  moved('/editor/website', '/create/website-editor'),
  moved('/editor/doc', '/create/document-editor'),
  moved('/editor/email', '/create/email-editor'),
  moved('/category/design', '/category/design-software'),
  moved('/el/category/design', '/el/category/design-software'),
  moved('/el/pdf', '/el/category/pdf-tools'),
]

export const isForVisitors = (path: string) => visitorPaths.some((beginning) => path.startsWith(beginning))

/** Beginnings of addresses that the application leads on itself, or whose pages say that they are still to come. */
const lasting = [
  '/settings',
  '/auth',
  '/create',
  '/intelligence',
  '/customers',
  '/growth',
  '/grow',
  '/ops',
  '/retail',
  '/gateway',
  '/brand',
  '/essentials',
  '/chat',
]

/** Pages of former times, which the application leads on to those of today. */
const former = ['/assets', '/audit', '/dashboard', '/files', '/sales']

const answered = (from: string, to = '/index.html'): HostRule => ({ from, to, status: 200 })

/** What the backend tells of itself at addresses that every program knows. */
const descriptions = ['authorization-server', 'protected-resource', 'protected-resource/*'].map(
  (name) => `/.well-known/oauth-${name}`,
)

type Options = {
  /** Where the backend answers, if elsewhere. */
  backendAddress?: string
  site?: { paths: string[]; languages: string[] }
  /** Whether the bare address is the home of the website, and not the way to the sign-in. */
  beginsWithSite?: boolean
}

/** What a host does with each path that is no file: it leads on, or answers with the document of that page. */
export function hostRules(
  offeredPaths: string[],
  { backendAddress = '', site, beginsWithSite }: Options = {},
): HostRule[] {
  const paths = [...lasting.map((path) => `${path}/*`), ...former, ...offeredPaths].filter(
    (path) => !isForVisitors(path),
  )
  const families = new Set(paths.map((path) => path.split('/', 2).join('/')))
  // Hosts take a hundred rules with a star: a page without others below it needs none.
  const hasMore = (family: string) => paths.some((path) => path.startsWith(`${family}/`))
  // English pages are files. In other languages many are drawn in the browser.
  const ofSite = (site?.languages ?? []).flatMap((code) => [`/${code}`, `/${code}/*`])
  return [
    // Where the backend stands elsewhere, hosts would answer them with the page.
    ...(backendAddress ? descriptions.map((path) => moved(path, backendAddress + path.replace('*', ':splat'))) : []),
    ...movedRules,
    ...(beginsWithSite ? [answered('/', '/en.html')] : []),
    ...(site ? [...ofSite, '/vs/*', '/sitemap-preview'].map((path) => answered(path, '/site.html')) : []),
    ...visitorPaths.map((path) => answered(`${path}*`, '/visitors.html')),
    answered('/embed/*', '/embed.html'),
    ...[...families].flatMap((path) => [
      ...(site?.paths.includes(path) ? [] : [answered(path)]),
      ...(hasMore(path) ? [answered(`${path}/*`)] : []),
    ]),
  ]
}
