import { relative, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Plugin, Rolldown } from 'vite'
import { pages } from './earlyFiles.ts'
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

/** The namespaces that each page shows by itself. */
function namespacesOfPages({ sources }: ReturnType<Tools['offeredTexts']>, context: Context): string {
  const used = new Map<string, Set<string>>()
  for (const { file, namespace } of sources) used.set(file, (used.get(file) ?? new Set()).add(namespace))
  const table = pages().map(({ path, modules: [screen = ''] }) => {
    const own = [...sourcesOf([screen], context)].filter((file) => /^(modules|app)/.test(file))
    return [path, [...new Set(own.flatMap((file) => [...(used.get(file) ?? [])]))].join(' ')]
  })
  return JSON.stringify(Object.fromEntries(table))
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
      const ofPages = namespacesOfPages(texts, this)
      const home = homeTexts(texts, this)
      const ofLanguages = Object.keys(home).map((name) => [name.replace('home', 'pages'), ofPages])
      for (const [name, source] of Object.entries({ ...texts.files, ...home, ...Object.fromEntries(ofLanguages) }))
        this.emitFile({ type: 'asset', fileName: `locales/${name}`, source: String(source) })
    },
    async configureServer({ middlewares }) {
      const tools = await openTools()
      middlewares.use('/locales/', (request, response, next) => {
        const text = tools.currentTexts((request.url ?? '').replace(/^\/|\?.*/g, ''))
        // What the build knows of its pages: here each text asks for the others.
        const isOfBuild = /\/(home|pages)\.json/.test(request.url ?? '')
        if (text === undefined && !isOfBuild) return next()
        response.setHeader('content-type', 'application/json').end(text ?? '{}')
      })
    },
  }
}
