import { createHash } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { Readable } from 'node:stream'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
}

/** Made beside each file by the build, the smaller one first. */
const encodings = [
  ['br', '.br'],
  ['gzip', '.gz'],
] as const

const safety = {
  'x-content-type-options': 'nosniff',
  'referrer-policy': 'strict-origin-when-cross-origin',
  'cross-origin-opener-policy': 'same-origin-allow-popups',
  // For meetings, and for filming the screen in a report.
  'permissions-policy': 'display-capture=(self), microphone=(self), camera=(self)',
}

/** A path at each address under which people open the page. A policy cannot name hosts that are numbers in brackets. */
function ownPath(path: string, addresses: string[]): string {
  const hosts = new Set(addresses.map((address) => new URL(address).host))
  return [...hosts].map((host) => (host.startsWith('[') ? `'self'` : host + path)).join(' ')
}

/**
 * Pictures, films, fonts and data may come from anywhere; scripts only from the build, as people store files at the same
 * address, and none is made out of text.
 */
function contentPolicy(document: string, addresses: string[], embedders: string[]): string {
  const scripts = [...document.matchAll(/<script>([\s\S]*?)<\/script>/g)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  )
  return [
    `default-src 'self'`,
    `script-src ${ownPath('/assets/', addresses)} 'wasm-unsafe-eval' ${scripts.join(' ')}`,
    `style-src 'self' 'unsafe-inline' https:`,
    `img-src * data: blob:`,
    `media-src * data: blob:`,
    `font-src * data:`,
    `connect-src * data: blob:`,
    `worker-src ${ownPath('/assets/', addresses)} ${ownPath('/sw.js', addresses)} blob:`,
    `frame-src * data: blob:`,
    `object-src 'none'`,
    `base-uri 'self'`,
    ['frame-ancestors', `'self'`, ...embedders].join(' '),
  ].join('; ')
}

/** Pages for people outside and within other sites have documents of their own, without what signed-in people need. */
function documentOf(path = ''): string {
  if (path.startsWith('/p/')) return 'visitors.html'
  return path.startsWith('/embed/') ? 'embed.html' : 'index.html'
}

const day = 86_400

/** How long browsers may keep a file without asking. */
function keepingOf(path = ''): string {
  if (path.startsWith('/assets/')) return 'public, max-age=31536000, immutable'
  if (path.startsWith('/fonts/')) return `public, max-age=${7 * day}`
  return path === '/sw-kill.json' ? 'no-store' : 'no-cache'
}

type FoundFile = { path: string; type: string; tag: string; size: number; encoding?: string }

async function findFile(path: string, accepted: string): Promise<FoundFile | undefined> {
  const type = types[extname(path)] ?? 'application/octet-stream'
  const offered = encodings.filter(([name]) => accepted.includes(name))
  for (const [encoding, ending] of [...offered, [undefined, ''] as const]) {
    const found = await stat(path + ending).catch(() => undefined)
    if (found?.isFile()) {
      const tag = `"${found.size.toString(36)}-${Math.round(found.mtimeMs).toString(36)}"`
      return { path: path + ending, type, tag, size: found.size, encoding }
    }
  }
  return undefined
}

function pathOf(request: Request): string | undefined {
  try {
    return normalize(decodeURIComponent(new URL(request.url).pathname))
  } catch {
    return undefined
  }
}

/**
 * Serves the built application: files by name, and a page document for every other path that is opened. `home` is where
 * people open it, and only the embedders may show that document within their own pages.
 */
export async function answerPage(
  request: Request,
  { folder, home, embedders = [] }: { folder: string; home: string; embedders?: string[] },
): Promise<Response> {
  if (request.method !== 'GET' && request.method !== 'HEAD') return new Response(null, { status: 405 })
  const path = pathOf(request)
  const accepted = request.headers.get('accept-encoding') ?? ''
  const document = join(folder, documentOf(path))
  const isOpened = !path || !extname(path) || request.headers.get('accept')?.includes('text/html')
  const file =
    (path && path !== '/' && (await findFile(join(folder, path), accepted))) ||
    (isOpened && (await findFile(document, accepted)))
  if (!file) return new Response('Not found', { status: 404, headers: safety })

  const headers = new Headers({
    ...safety,
    'content-type': file.type,
    'cache-control': keepingOf(path),
    etag: file.tag,
    vary: 'accept-encoding',
  })
  if (file.type.startsWith('text/html')) {
    headers.set(
      'content-security-policy',
      contentPolicy(await readFile(document, 'utf8'), [request.url, home], embedders),
    )
  }
  if (request.headers.get('if-none-match') === file.tag) return new Response(null, { status: 304, headers })
  if (file.encoding) headers.set('content-encoding', file.encoding)
  headers.set('content-length', String(file.size))
  if (request.method === 'HEAD') return new Response(null, { headers })
  return new Response(Readable.toWeb(createReadStream(file.path)) as ReadableStream, { headers })
}
