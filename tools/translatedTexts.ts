import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Plugin } from 'vite'

type Tools = typeof import('./texts/main')

const openTools = async (): Promise<Tools> => {
  const { textTools } = (await import(pathToFileURL(resolve('tools/texts.mjs')).href)) as {
    textTools: () => Promise<Tools>
  }
  return textTools()
}

/** The documents of a release are built side by side, with the same texts. */
const shared = globalThis as { offeredTexts?: Promise<ReturnType<Tools['offeredTexts']>> }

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
      const { files } = await read()
      for (const [name, source] of Object.entries(files))
        this.emitFile({ type: 'asset', fileName: `locales/${name}`, source })
    },
    async configureServer({ middlewares }) {
      const tools = await openTools()
      middlewares.use('/locales/', (request, response, next) => {
        const text = tools.currentTexts((request.url ?? '').replace(/^\/|\?.*/g, ''))
        if (text === undefined) return next()
        response.setHeader('content-type', 'application/json').end(text)
      })
    },
  }
}
