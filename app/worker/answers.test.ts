import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { cacheFirst, navigationNetworkFirst } from './answers'
import { extractCriticalUrls } from './criticalUrls'

const page = (text: string, status = 200) => new Response(text, { status, headers: { 'content-type': 'text/html' } })
const deals = new Request('http://127.0.0.1/customers/deals')
let kept: Map<string, Response>

beforeEach(() => {
  kept = new Map()
  const name = (request: Request | string) => (typeof request === 'string' ? request : request.url)
  const cache = {
    match: async (request: Request | string) => kept.get(name(request))?.clone(),
    put: async (request: Request | string, answer: Response) => void kept.set(name(request), answer),
  }
  vi.stubGlobal('caches', { open: async () => cache })
  vi.useFakeTimers()
})
// Other test files run in the same process.
afterEach(() => void vi.useRealTimers())

const never = () => new Promise<Response>(() => {})

it.each([
  ['the new release', 'old', async () => page('new'), 'new'],
  ['the kept page without a connection', 'old', () => Promise.reject(new Error('offline')), 'old'],
  ['the kept page when the host does not know the address', 'old', async () => page('none', 404), 'old'],
  ['what the server says of its own fault', 'old', async () => page('broken', 500), 'broken'],
  ['the kept page while the connection stalls', 'old', never, 'old'],
  [
    'the first page under an unknown address',
    undefined,
    async (request: Request | string) => (request === '/home' ? page('new') : page('none', 404)),
    'new',
  ],
])('opens %s', async (_, shell, network, shown) => {
  if (shell) kept.set('/', page(shell))
  vi.stubGlobal('fetch', network)
  const answer = navigationNetworkFirst(deals)
  await vi.advanceTimersByTimeAsync(3000)
  expect(await (await answer).text()).toBe(shown)
})

it('keeps the newest page, and nothing else that was opened in its place', async () => {
  vi.stubGlobal('fetch', async () => page('new'))
  await navigationNetworkFirst(deals)
  vi.stubGlobal('fetch', async () => new Response('%PDF', { headers: { 'content-type': 'application/pdf' } }))
  await navigationNetworkFirst(deals)
  vi.stubGlobal('fetch', async () => Object.defineProperty(page('elsewhere'), 'redirected', { value: true }))
  await navigationNetworkFirst(deals)
  expect(await kept.get('/')?.text()).toBe('new')
})

it('tells the page that a script is gone, and does not keep that answer', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }))
  expect((await cacheFirst(deals, 'assets')).status).toBe(404)
  expect(kept.size).toBe(0)
})

it('finds the scripts of a page, the entry first', () => {
  const document = `<link rel="modulepreload" crossorigin href="/assets/react.js"><link href='/assets/kit.js' rel='modulepreload'>
    <script type="module" crossorigin src="/assets/index.js"></script><script src="/other.js"></script><link rel="modulepreload" href="/assets/react.js">`
  expect(extractCriticalUrls(document)).toEqual(['/assets/index.js', '/assets/react.js', '/assets/kit.js'])
})
