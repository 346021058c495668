import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { type Plugin, type Rolldown, runnerImport } from 'vite'
import { isForOperators } from '../shared/nav/places.ts'

type Page = { path: string; modules: string[] }

const route = /\bpath: (?:'([^']+)'|href\b|`\$\{href\}([^`]+)`).*?\bimport\('(.+?)'\)/gs

/** What a page fetches once it is seen, and is nothing without. */
const needed: Record<string, string> = { '/create/editor': resolve('modules/canvas/opening/OpenedEditor.tsx') }

/** The pages of a feature, each with what arrives before it is shown: its screen, and the entries of its section. */
function pagesOf(file: string): Page[] {
  const source = readFileSync(file, 'utf8')
  const href = /\bconst href = '(.+?)'/.exec(source)?.[1] ?? ''
  const section = /\bsection: '(\w+)'/.exec(source)?.[1]
  return [...source.matchAll(route)].map(([, whole, below = '', screen = '']) => {
    const path = whole ?? href + below
    const own = isForOperators(path) ? ['\0virtual:features/operators'] : []
    return { path, modules: [`${join(dirname(file), screen)}.tsx`, `\0virtual:features/panel-${section}`, ...own] }
  })
}

export const filesCalled = (name: string) =>
  ['modules', 'app/src']
    .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => join(folder, path)))
    .filter((path) => path.endsWith(name) && !path.startsWith(join('modules', 'auth')))
    .map((path) => resolve(path))

export const pages = () => filesCalled('feature.tsx').flatMap(pagesOf)

/** The files from which all pages begin. */
export const screens = (): string[] => [...pages().flatMap(({ modules }) => modules), ...Object.values(needed)]

/** Those for people outside. */
const visitorPages = (): Page[] =>
  filesCalled('visitors.tsx').flatMap((file) => {
    const [, address, screen = ''] = /\baddress: '(.+?)'.*?\bimport\('(.+?)'\)/s.exec(readFileSync(file, 'utf8')) ?? []
    return address ? [{ path: `${address}:token`, modules: [`${join(dirname(file), screen)}.tsx`] }] : []
  })

/** Adds the files of a chunk, and those that it imports, to the known ones. */
function follow(bundle: Rolldown.OutputBundle, name: string | undefined, known: Set<string>): void {
  const chunk = name && !known.has(name) ? bundle[name] : undefined
  if (chunk?.type !== 'chunk') return
  for (const file of [chunk.fileName, ...(chunk.viteMetadata?.importedCss ?? [])]) known.add(file)
  for (const next of chunk.imports) follow(bundle, next, known)
}

/** What every page fetches within a few seconds after it stands, which `tools/pageSizes.mjs` counts. */
const soon = /virtual:features\/all|app\/src\/followLinks\.ts|realtime-js.*RealtimeClient\.js/

/** The pictures that the page Start shows, which depends on the editors that there are. */
async function picturesOnStart(paths: string[]): Promise<string[]> {
  type Tiles = typeof import('../modules/create/projects/start/editorTiles.ts')
  const file = resolve('modules/create/projects/start/editorTiles.ts')
  const { module } = await runnerImport<Tiles>(file, { resolve: { tsconfigPaths: true } })
  return [...module.shownTiles(paths), module.filmTile].map((tile) => module.webpOf(tile).slice(1))
}

/**
 * Tells the page document which files each page needs, so that it asks for them at once (`packages/core/boot/askForFiles.ts`)
 * and not only when one script after the other has named them.
 */
export function earlyFiles(): Plugin {
  return {
    name: 'early-files',
    apply: 'build',
    generateBundle(_options, bundle) {
      const known = new Set<string>()
      for (const file of Object.values(bundle))
        if (file.type === 'chunk' && file.moduleIds.some((id) => soon.test(id))) follow(bundle, file.fileName, known)
      if (known.size > 0) this.emitFile({ type: 'asset', fileName: 'soon.json', source: JSON.stringify([...known]) })
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle = {}, chunk }) {
        const files = new Map(
          Object.values(bundle).flatMap((file) =>
            file.type === 'chunk' ? file.moduleIds.map((id) => [id, file.fileName]) : [],
          ) as [string, string][],
        )
        const frame = files.get(resolve('app/src/workspaceRoutes.tsx'))
        const isForVisitors = files.has(resolve('app/src/visitors/main.tsx'))
        if (!frame && !isForVisitors) return html
        const first = new Set<string>()
        follow(bundle, chunk?.fileName, first)
        const names: string[] = []
        const numberOf = (name: string) => (names.includes(name) ? names.indexOf(name) : names.push(name) - 1)
        const all = isForVisitors ? visitorPages() : pages()
        const pictures = isForVisitors ? [] : await picturesOnStart(all.map(({ path }) => path))
        const later: { [path: string]: number[] } = {}
        const table = all.map(({ path, modules }) => {
          const known = new Set(first)
          for (const name of [frame, ...modules.map((id) => files.get(id))]) follow(bundle, name, known)
          const early = [...known].slice(first.size)
          follow(bundle, files.get(needed[path] ?? ''), known)
          if (needed[path]) later[path] = [...known].slice(first.size + early.length).map(numberOf)
          return [path, [...early, ...(path === '/create' ? pictures : [])].map(numberOf)]
        })
        const text = JSON.stringify({ names, pages: Object.fromEntries(table), later, isForVisitors })
        // The script that all others wait for goes first, or those of the page would keep the line from it.
        const head = chunk ? `<link rel="modulepreload" href="/${chunk.fileName}">` : ''
        // Before the styles: a script that follows them waits for them.
        const fileTable = `<script type="application/json" id="page-files">${text}</script>`
        // Nothing below the styles is drawn before they are here, and above them the frame to come.
        const [styles = ''] = /<link rel="stylesheet".*?>/.exec(html) ?? []
        return html
          .replace(/<meta charset.*?>/, `$&${head}${fileTable}`)
          .replace(styles, '')
          .replace('</body>', `${styles}$&`)
      },
    },
  }
}
