import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { type InputOptions, rolldown } from 'rolldown'
import { defineConfig, type Plugin, type ResolvedConfig } from 'vite'
import { backendPaths, visitorPaths } from './packages/core/hosts/servedPaths.ts'
import { earlyFiles } from './tools/earlyFiles.ts'
import { drawingOptions, firstDrawing } from './tools/firstDrawing.ts'
import { featureOffers } from './tools/featureOffers.ts'
import { lightPages } from './tools/lightPages.ts'
import { sharedFiles } from './tools/sharedFiles.ts'
import { readSite, sitePattern } from './tools/hosting/sitePaths.ts'
import { translatedTexts } from './tools/translatedTexts.ts'
import { hostingFiles } from './tools/hosting/hostingFiles.ts'
import { isForVisitors } from './tools/hosting/redirects.ts'

const backendAddress = process.env.BACKEND_ADDRESS ?? 'http://127.0.0.1:4401'

async function bundleScript(
  file: string,
  { root, env }: ResolvedConfig,
  settings = {},
  options: InputOptions = {},
): Promise<string> {
  const script = await rolldown({
    ...options,
    input: join(root, file),
    tsconfig: join(root, '../tsconfig.json'),
    transform: { target: 'es2019', define: { 'import.meta.env': JSON.stringify({ ...env, ...settings }) } },
  })
  const { output } = await script.generate({ format: 'iife', minify: true })
  await script.close()
  return output[0].code.trim().replaceAll('</script', '<\\/script')
}

/**
 * Fills `<script data-inline="…">` and `<style data-inline="…">` of the page documents with the named files: they work
 * before, and without, the rest of a release. A `<template data-inline="…">` gives way to what all documents share.
 */
function inlineFiles(): Plugin {
  const place = /<(script|style|template) data-inline="(.+?)"><\/\1>/g
  let config: ResolvedConfig
  async function readPlace(kind: string, file: string): Promise<string> {
    if (kind === 'script') return `<script>${await bundleScript(file, config)}</script>`
    const text = await readFile(join(config.root, file), 'utf8')
    return kind === 'style' ? `<style>${text}</style>` : fill(text)
  }
  async function fill(html: string): Promise<string> {
    const parts = await Promise.all(
      [...html.matchAll(place)].map(async ([element, kind = '', file = '']) => {
        return [element, await readPlace(kind, file)] as const
      }),
    )
    return parts.reduce((page, [element, filled]) => page.replace(element, () => filled), html)
  }
  return {
    name: 'inline-files',
    configResolved(resolved) {
      config = resolved
    },
    transformIndexHtml: { order: 'pre', handler: fill },
  }
}

/** A backend on another host is reached while the scripts still arrive. */
function earlyConnection(): Plugin {
  let backend = ''
  return {
    name: 'early-connection',
    configResolved({ env }) {
      backend = env.VITE_BACKEND_URL ?? ''
    },
    transformIndexHtml() {
      if (!backend) return []
      const attrs = { rel: 'preconnect', href: new URL(backend).origin, crossorigin: 'anonymous' }
      return [{ tag: 'link', attrs, injectTo: 'head' }]
    },
  }
}

/** Only `app` is watched by itself: without this a new feature or example would show after a restart. */
const watchSources: Plugin = {
  name: 'watch-sources',
  configureServer({ watcher, config }) {
    watcher.add(['packages', 'shared', 'modules'].map((folder) => join(config.root, '..', folder)))
  },
}

/** As the server does it for the built application. */
const ownDocuments: Plugin = {
  name: 'own-documents',
  async configureServer({ middlewares }) {
    const site = sitePattern(await readSite())
    middlewares.use((request, _response, next) => {
      if (site.test(request.url?.replace(/\?.*/, '') ?? '')) request.url = '/site.html'
      if (request.url && isForVisitors(request.url)) request.url = '/visitors.html'
      if (request.url?.startsWith('/embed/')) request.url = '/embed.html'
      next()
    })
  },
}

/** Its package offers browsers only the form for development, which warns and is larger. */
const releasedRouter: Plugin = {
  name: 'released-router',
  apply: 'build',
  enforce: 'pre',
  resolveId: {
    filter: { id: /^react-router/ },
    async handler(source, importer) {
      const found = await this.resolve(source, importer, { skipSelf: true })
      return found && { ...found, id: found.id.replace('/dist/development/', '/dist/production/') }
    },
  },
}

/** What the backend client brings along and nothing here calls, with what stands there in its place. */
const unusedParts: Record<string, string> = {
  'iceberg-js': 'export const IcebergRestCatalog = undefined',
  './lib/web3/ethereum': 'export const [createSiweMessage, fromHex, getAddress, toHex] = []',
  './lib/webauthn': `export class WebAuthnApi {}
    export const [createCredential, deserializeCredentialCreationOptions, deserializeCredentialRequestOptions] = []
    export const [getCredential, serializeCredentialCreationResponse, serializeCredentialRequestResponse] = []
    export const [browserSupportsWebAuthn, webAuthnAbortService] = []`,
}

/** The first page goes without these parts, and gets the one for realtime later. */
const lighterClient: Plugin = {
  name: 'lighter-client',
  apply: 'build',
  enforce: 'pre',
  resolveId: {
    filter: { id: /^(@supabase\/realtime-js|iceberg-js|\.\/lib\/(webauthn|web3\/ethereum))$/ },
    handler(source, importer) {
      if (source in unusedParts) return `\0unused-part:${source}`
      return importer?.includes('/supabase-js/') ? join(process.cwd(), 'packages/db/realtimeStandIn.ts') : null
    },
  },
  load: {
    filter: { id: /^\0unused-part:/ },
    handler: (id) => unusedParts[id.replace('\0unused-part:', '')],
  },
}

/** Its name for the release follows from the page document, which names the files of the release. */
function serviceWorker(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'service-worker',
    apply: 'build',
    enforce: 'post',
    configResolved(resolved) {
      config = resolved
    },
    async generateBundle(_options, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      const BUILD_ID = createHash('sha256').update(page.source).digest('hex').slice(0, 10)
      const source = await bundleScript('worker/serviceWorker.ts', config, {
        BUILD_ID,
        OTHER_PATHS: [...backendPaths, ...visitorPaths, '/embed/'],
        SITE_PATHS: sitePattern(await readSite()).source + (config.env.VITE_START_PATH === '/' ? '|^/$' : ''),
      })
      this.emitFile({ type: 'asset', fileName: 'sw.js', source })
    },
  }
}

/**
 * Scripts of one file that need nothing else: the chat that companies put on their own websites, the telephone at `/phones`,
 * and what the phone application puts into its web view.
 */
function scriptFiles(): Plugin {
  const files = {
    'chat-widget.js': 'widget/chatWidget.ts',
    'telephone.js': 'telephone/telephone.ts',
    'native-guard.js': 'native/guard.ts',
  }
  let config: ResolvedConfig
  return {
    name: 'script-files',
    configResolved(resolved) {
      config = resolved
    },
    async generateBundle() {
      for (const [fileName, file] of Object.entries(files))
        this.emitFile({ type: 'asset', fileName, source: await bundleScript(file, config) })
    },
    configureServer({ middlewares }) {
      for (const [fileName, file] of Object.entries(files))
        middlewares.use(`/${fileName}`, async (_request, response) => {
          response.setHeader('content-type', 'text/javascript').end(await bundleScript(file, config))
        })
    },
  }
}

/** At `/kit` the application can be tried as on a phone: its frame gets what the phone application puts into a web view. */
function phoneTrial(): Plugin {
  const settings = { VITE_PHONE_APP_ID: 'trial', VITE_PHONE_APP_VERSION: 'trial' }
  let config: ResolvedConfig
  return {
    name: 'phone-trial',
    apply: 'serve',
    configResolved(resolved) {
      config = resolved
    },
    async transformIndexHtml(_page, { originalUrl = '' }) {
      if (!originalUrl.includes('phone-trial')) return []
      const scripts = await Promise.all(
        ['src/kit/phone/putShell.ts', 'native/guard.ts'].map((file) => bundleScript(file, config, settings)),
      )
      return scripts.map((children) => ({ tag: 'script', children, injectTo: 'head-prepend' as const }))
    },
  }
}

export default defineConfig({
  root: 'app',
  envDir: '..',
  cacheDir: '../.build/vite',
  resolve: { tsconfigPaths: true },
  // Packages that a page needs only later would reload it while somebody works.
  optimizeDeps: { entries: ['*.html', 'src/**/feature.tsx', '../modules/**/{feature,visitors}.tsx'] },
  plugins: [
    inlineFiles(),
    earlyConnection(),
    ownDocuments,
    releasedRouter,
    lighterClient,
    featureOffers(),
    react(),
    tailwindcss(),
    watchSources,
    earlyFiles(),
    firstDrawing((config) => bundleScript('opening/drawDesign.tsx', config, {}, drawingOptions)),
    lightPages(),
    translatedTexts(),
    serviceWorker(),
    scriptFiles(),
    phoneTrial(),
    hostingFiles((config) => bundleScript('boot/site.ts', config)),
  ],
  build: {
    outDir: '../.build/app',
    emptyOutDir: false,
    target: 'es2023',
    chunkSizeWarningLimit: 1000,
    // The document names the files of each page already (`earlyFiles`): named at every import, too, they would weigh as much as a page.
    modulePreload: {
      polyfill: false,
      resolveDependencies: (_file, names, { hostType }) => (hostType === 'js' ? [] : names),
    },
    // Files name each other so often that readable names would weigh more than a feature.
    rolldownOptions: { output: { chunkFileNames: 'assets/[hash:7].js', codeSplitting: { groups: sharedFiles } } },
  },
  server: {
    host: '127.0.0.1',
    port: Number(process.env.PORT ?? 4400),
    strictPort: true,
    proxy: Object.fromEntries(
      backendPaths.map((path) => [path, { target: backendAddress, ws: ['/realtime/v1', '/v1/'].includes(path) }]),
    ),
  },
})
