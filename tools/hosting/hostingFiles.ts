import type { Plugin, ResolvedConfig } from 'vite'
import { contentPolicy } from '../../backend/server/hosting/contentPolicy.ts'
import { headersByPath } from '../../backend/server/hosting/headers.ts'
import { writeRules } from '../../backend/server/hosting/rules.ts'
import { manifestFiles } from './manifests.ts'
import { offeredPaths } from './offeredPaths.ts'
import { hostRules } from './redirects.ts'
import { crawlerRules } from './robots.ts'
import { readSite } from './sitePaths.ts'

/** On a static host files lie at an address of their own, so that all scripts there are from the build. */
const ownPath = () => `'self'`

function headerFile(page: string): string {
  const policy = (allowed?: Parameters<typeof contentPolicy>[2]) =>
    `Content-Security-Policy: ${contentPolicy(page, ownPath, allowed)}`
  const [[, general]] = headersByPath as [(typeof headersByPath)[number]]
  const blocks = headersByPath.map(([path, headers]) => [
    path,
    // Hosts add a line to those before, unless these are taken back.
    ...Object.keys(headers).flatMap((name) => (headers !== general && name in general ? [`! ${name}`] : [])),
    ...Object.entries(headers).map(([name, value]) => `${name}: ${value}`),
    ...(path === '/*' ? [policy()] : []),
  ])
  // Which site may frame a project is known to the backend alone. The page shows nothing to others.
  for (const path of ['/form/*', '/order/:venue/embed', '/order/:venue/embed/*']) {
    blocks.push([path, '! Content-Security-Policy', policy({ embedders: ['https:', 'http:'] })])
  }
  blocks.push(['/embed/*', '! Content-Security-Policy', policy({ embedders: ['https:'] })])
  blocks.push(['/auth/*', '! Content-Security-Policy', policy({ handsOver: true })])
  return `${blocks.map((lines) => lines.join('\n  ')).join('\n\n')}\n`
}

/** Answered by a host from its files, and never by functions that run there. */
const files = [
  '/assets/*',
  '/create/assets/*',
  '/intelligence/live/assets/*',
  '/fonts/*',
  '/images/*',
  '/mockups/*',
  '/icons/*',
  '/locales/*',
  '/form-embed.js',
  '/chat-widget.js',
  '/native-guard.js',
  '/sw.js',
  '/sw-kill.json',
  '/manifest.json',
  '/robots.txt',
  '/sitemap.xml',
  '/sitemaps/*',
  '/llms.txt',
  '/llms-full.txt',
  '/favicon.svg',
  '/favicon.png',
  '/apple-touch-icon.png',
  '/og-image.svg',
]

/** Writes what hosts, crawlers and browsers have to know of the pages that there are: our own server reads it, too. */
export function hostingFiles(siteScript: (config: ResolvedConfig) => Promise<string>): Plugin {
  let config: ResolvedConfig
  return {
    name: 'hosting-files',
    enforce: 'post',
    configResolved(resolved) {
      config = resolved
    },
    async generateBundle(_options, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      const [paths, site, script] = await Promise.all([offeredPaths(), readSite(), siteScript(config)])
      const { VITE_BACKEND_URL: backendAddress, VITE_START_PATH } = config.env
      const written = {
        ...manifestFiles(paths),
        _redirects: writeRules(hostRules(paths, { backendAddress, site, beginsWithSite: VITE_START_PATH === '/' })),
        // One policy for all pages names the scripts of both documents.
        _headers: headerFile(`${String(page.source)}<script>${script}</script>`),
        '_routes.json': JSON.stringify({ version: 1, include: ['/*'], exclude: files }),
        'robots.txt': crawlerRules(config.env.VITE_PUBLIC_SITE || 'zorvex.example'),
      }
      for (const [fileName, source] of Object.entries(written)) this.emitFile({ type: 'asset', fileName, source })
    },
    configureServer({ middlewares }) {
      middlewares.use(async (request, response, next) => {
        const name = request.url?.slice(1).replace(/\?.*/, '') ?? ''
        const manifest = /^manifest.*\.(json|webmanifest)$/.test(name) && manifestFiles(await offeredPaths())[name]
        if (manifest) response.setHeader('content-type', 'application/manifest+json').end(manifest)
        else next()
      })
    },
  }
}
