import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Plugin, Rolldown } from 'vite'
import { filesCalled, pages } from './earlyFiles.ts'
import { sourcesOfHome } from './sharedFiles.ts'

type Tools = typeof import('./texts/main')

const openTools = async (): Promise<Tools> => {
  const { textTools } = (await import(pathToFileURL(resolve('tools/texts.mjs')).href)) as {
    textTools: () => Promise<Tools>
  }
  return textTools()
}

/** The documents of a release are built side by side, with the same texts. */
const shared = globalThis as { offeredTexts?: Promise<ReturnType<Tools['offeredTexts']>> }

type Context = Pick<Rolldown.PluginContext, 'getModuleInfo'>

/** All sources that come with some files, also a moment later where `comesSoon` says so. */
function sourcesOf(starts: string[], context: Context, comesSoon = (_id: string) => false): Set<string> {
  const found = new Set<string>()
  const follow = (id: string) => {
    if (found.has(id) || id.includes('node_modules')) return
    found.add(id)
    const info = context.getModuleInfo(id)
    info?.importedIds.forEach(follow)
    if (comesSoon(id)) info?.dynamicallyImportedIds.forEach(follow)
  }
  starts.forEach(follow)
  return new Set([...found].map((id) => relative(process.cwd(), id)))
}

/** Home shows its cards one after the other, and the frame its menus. */
const arrivesSoon = (id: string) => /[\\/](app[\\/]src[\\/]home|shared[\\/]shell)[\\/]/.test(id)

/** By language what Home and the frame show, of all namespaces. */
function homeTexts({ files, sources }: ReturnType<Tools['offeredTexts']>, context: Context): Record<string, string> {
  const shown = sourcesOf(sourcesOfHome(), context, arrivesSoon)
  const names = sources.filter(({ file, namespace }) => shown.has(file) || namespace === 'nav')
  const languages = new Set(Object.keys(files).map((name) => name.split('/')[0]!))
  return Object.fromEntries(
    [...languages].map((language) => {
      const texts: Record<string, string> = {}
      const read = new Map<string, Record<string, string>>()
      for (const { namespace, key } of names) {
        const file = `${language}/${namespace}.json`
        if (!read.has(namespace)) read.set(namespace, JSON.parse(files[file] ?? '{}') as Record<string, string>)
        for (const [name, text] of formsOf(read.get(namespace)!, key)) texts[`${namespace}:${name}`] = text
      }
      return [`${language}/home.json`, JSON.stringify(texts)]
    }),
  )
}

const endings = ['', '_zero', '_one', '_two', '_few', '_many']
const formsOf = (texts: Record<string, string>, key: string): [string, string][] =>
  endings.flatMap((ending) => (key + ending in texts ? [[key + ending, texts[key + ending]!]] : []))

type Part = { place: string; file: string; titles: string[] }

/** What features add to the pages of others, with the namespaces of its titles. */
const addedParts = (): Part[] =>
  filesCalled('feature.tsx').flatMap((feature) => {
    const [, ...entries] = readFileSync(feature, 'utf8').split(/\bplace: '/)
    return entries.flatMap((entry) => {
      const [own = ''] = entry.split(/^ {2}\],/m)
      const file = /\bpart: \(\) =>\s+import\('(\..+?)'\)/.exec(own)?.[1]
      const titles = [...own.matchAll(/\btext\('(\w+):/g)].map(([, namespace = '']) => namespace)
      return file ? [{ place: own.split("'")[0]!, file: `${join(dirname(feature), file)}.tsx`, titles }] : []
    })
  })

/** Pages of records name their kind, and have places such as "employee tabs". */
function isIn(source: string, { place }: Part): boolean {
  const kind = /^(.+) (?:tabs|panel|actions|figure)$/.exec(place)?.[1]
  return [`'${place}'`, `place="${place}"`, `kind="${kind}"`].some((words) => source.includes(words))
}

/** By page the namespaces that it shows by itself, and those of what opens on it. */
function namespacesOfPages({ sources }: ReturnType<Tools['offeredTexts']>, context: Context) {
  const used = new Map<string, Set<string>>()
  for (const { file, namespace } of sources) used.set(file, (used.get(file) ?? new Set()).add(namespace))
  const added = addedParts()
  const filesOf = (starts: string[]) =>
    [...sourcesOf(starts, context)].filter((file) => /^(modules|app)/.test(file) && existsSync(file))
  const namespacesIn = (files: string[]) => files.flatMap((file) => [...(used.get(file) ?? [])])
  const tables = { pages: {} as Record<string, string>, parts: {} as Record<string, string> }
  for (const {
    path,
    modules: [screen = ''],
  } of pages()) {
    const files = filesOf([screen])
    const source = files.map((file) => readFileSync(file, 'utf8')).join('\n')
    const here = added.filter((part) => isIn(source, part))
    const own = new Set([...namespacesIn(files), ...here.flatMap(({ titles }) => titles)])
    const opened = files.flatMap((file) => context.getModuleInfo(resolve(file))?.dynamicallyImportedIds ?? [])
    const later = new Set(namespacesIn(filesOf([...opened, ...here.map(({ file }) => file)])))
    tables.pages[path] = [...own].join(' ')
    tables.parts[path] = [...later].filter((namespace) => !own.has(namespace)).join(' ')
  }
  return tables
}

/** Puts the texts of all languages beside the page, which asks for them by language and namespace. */
export function translatedTexts(): Plugin {
  let isBuilt = false
  const read = () => (shared.offeredTexts ??= openTools().then((tools) => tools.offeredTexts()))
  return {
    name: 'translated-texts',
    enforce: 'post',
    configResolved({ command }) {
      isBuilt = command === 'build'
    },
    async transformIndexHtml() {
      const content = isBuilt ? (await read()).release : 'now'
      return [{ tag: 'meta', attrs: { name: 'texts', content }, injectTo: 'head' }]
    },
    async generateBundle(_options, bundle) {
      if (!bundle['index.html']) return
      const texts = await read()
      const tables = Object.entries(namespacesOfPages(texts, this))
      const home = homeTexts(texts, this)
      const ofLanguages = Object.keys(home).flatMap((name) =>
        tables.map(([table, ofPages]) => [name.replace('home', table), JSON.stringify(ofPages)]),
      )
      for (const [name, source] of Object.entries({ ...texts.files, ...home, ...Object.fromEntries(ofLanguages) }))
        this.emitFile({ type: 'asset', fileName: `locales/${name}`, source: String(source) })
    },
    async configureServer({ middlewares }) {
      const tools = await openTools()
      middlewares.use('/locales/', (request, response, next) => {
        const text = tools.currentTexts((request.url ?? '').replace(/^\/|\?.*/g, ''))
        // What the build knows of its pages: here each text asks for the others.
        const isOfBuild = /\/(home|pages|parts)\.json/.test(request.url ?? '')
        if (text === undefined && !isOfBuild) return next()
        response.setHeader('content-type', 'application/json').end(text ?? '{}')
      })
    },
  }
}
