import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { Readable } from 'node:stream'
import { contentPolicy } from './hosting/contentPolicy'
import { headersOf } from './hosting/headers'
import { type LinkCard, withCard } from './hosting/linkCard'
import { findRule, readRules } from './hosting/rules'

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
  '.xml': 'application/xml; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
}

/** Made beside each file by the build, the smaller one first. */
const encodings = [
  ['br', '.br'],
  ['gzip', '.gz'],
] as const

/** A path at each address under which people open the page. A policy cannot name hosts that are numbers in brackets. */
function ownPath(path: string, addresses: string[]): string {
  const hosts = new Set(addresses.map((address) => new URL(address).host))
  return [...hosts].map((host) => (host.startsWith('[') ? `'self'` : host + path)).join(' ')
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

/** What the build says of a path that is no file: the document to answer with, or where it leads. */
async function ruleOf(folder: string, path: string) {
  const rules = await readFile(join(folder, '_redirects'), 'utf8').catch(() => '')
  return findRule(readRules(rules), path) ?? (path === '/' ? undefined : 'unknown')
}

/**
 * Serves the built application: files by name, and page documents for other paths that are opened. One that no page has gets
 * the application too, which says so. `home` is where people open it, and only the embedders may show that document within
 * their own pages. A `card` tells chats whose page it is.
 */
export async function answerPage(
  request: Request,
  { folder, home, embedders = [], card }: { folder: string; home: string; embedders?: string[]; card?: LinkCard },
): Promise<Response> {
  if (request.method !== 'GET' && request.method !== 'HEAD') return new Response(null, { status: 405 })
  const path = pathOf(request) ?? '/'
  const accepted = request.headers.get('accept-encoding') ?? ''
  const headers = new Headers(headersOf(path))
  const isOpened = !extname(path) || request.headers.get('accept')?.includes('text/html')
  const named = path === '/' ? undefined : await findFile(join(folder, path), accepted)
  // A file that is missing here may come with the next release, or stand at another server already.
  if (!named || !headers.has('cache-control')) headers.set('cache-control', 'no-cache')
  // Pages that the build has written stand at their names without the ending.
  const written = named || path.endsWith('/') || extname(path) ? undefined : join(folder, `${path}.html`)
  const page = written === undefined ? undefined : await findFile(written, accepted)
  const rule = named || page ? undefined : await ruleOf(folder, path)
  if (typeof rule === 'object' && rule.status === 301) {
    headers.set('location', rule.to + new URL(request.url).search)
    return new Response(null, { status: 301, headers })
  }
  const document = page && written ? written : join(folder, typeof rule === 'object' ? rule.to : 'index.html')
  const file = named ?? page ?? (isOpened ? await findFile(document, accepted) : undefined)
  if (!file) return new Response('Not found', { status: 404, headers })

  headers.set('content-type', file.type)
  headers.set('etag', file.tag)
  headers.set('vary', 'accept-encoding')
  if (file.type.startsWith('text/html')) {
    const ownPathHere = (part: string) => ownPath(part, [request.url, home])
    const allowed = { embedders, handsOver: path.startsWith('/auth/') }
    headers.set('content-security-policy', contentPolicy(await readFile(document, 'utf8'), ownPathHere, allowed))
  }
  const status = rule === 'unknown' ? 404 : 200
  if (card && status === 200 && !named) {
    headers.delete('etag')
    headers.set('cache-control', 'no-store')
    return new Response(withCard(await readFile(document, 'utf8'), card), { status, headers })
  }
  if (status === 200 && request.headers.get('if-none-match') === file.tag) {
    return new Response(null, { status: 304, headers })
  }
  if (file.encoding) headers.set('content-encoding', file.encoding)
  headers.set('content-length', String(file.size))
  if (request.method === 'HEAD') return new Response(null, { status, headers })
  return new Response(Readable.toWeb(createReadStream(file.path)) as ReadableStream, { status, headers })
}
