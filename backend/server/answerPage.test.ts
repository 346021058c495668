import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gunzipSync, gzipSync } from 'node:zlib'
import { afterAll, expect, it } from 'vitest'
import { hostRules } from '~/tools/hosting/redirects'
import { answerPage } from './answerPage'
import { writeRules } from './hosting/rules'

const home = mkdtempSync(join(tmpdir(), 'zorvex-page-'))
const folder = join(home, 'app')
mkdirSync(join(folder, 'assets'), { recursive: true })
writeFileSync(join(home, 'secret.txt'), 'secret')
writeFileSync(join(folder, 'index.html'), '<script>start()</script>')
writeFileSync(
  join(folder, 'visitors.html'),
  '<head><title>Zorvex</title><meta property="og:image" content="/ours.png" /></head>For visitors',
)
writeFileSync(join(folder, 'assets/app.js'), 'run()')
writeFileSync(join(folder, 'site.html'), 'Drawn in the browser')
writeFileSync(join(folder, 'integrations.html'), '<script>paint()</script>Written')
const site = { paths: ['/', '/integrations'], languages: ['en', 'de'] }
const offered = [
  '/home',
  '/customers/deals',
  '/people/:id',
  '/join/:code',
  '/catch-up',
  '/p/d/',
  '/integrations/callback/:provider',
]
const rules = hostRules(offered, { site })
writeFileSync(join(folder, '_redirects'), writeRules(rules))
writeFileSync(join(folder, 'assets/app.js.gz'), gzipSync('run()'))
afterAll(() => rmSync(home, { recursive: true, force: true }))

const open = (path: string, headers: Record<string, string> = {}) =>
  answerPage(new Request(`http://127.0.0.1${path}`, { headers }), { folder, home: 'https://zorvex.halden.example' })

it.each([
  ['/', 200],
  ['/customers/deals', 200],
  ['/join/kiln', 200],
  ['/join', 200],
  ['/catch-up', 200],
  ['/audit?category=team', 200],
  ['/catch-up/more', 404],
  ['/nowhere', 404],
  ['/assets/app.js', 200],
  ['/assets/old.js', 404],
  ['/..%2fsecret.txt', 404],
  ['/%2e%2e/%2e%2e/secret.txt', 404],
  ['/a%00.txt', 404],
])('answers %s with %i', async (path, status) => {
  const answer = await open(path)
  expect(answer.status).toBe(status)
  expect(await answer.text()).not.toContain('secret')
})

it.each([
  ['/sign-up?email=a%40b.example', '/auth/signup?email=a%40b.example'],
  ['/register', '/auth/signup'],
  ['/signin?redirect=%2Fchat', '/auth/login?redirect=%2Fchat'],
])('leads from %s to %s', async (path, place) => {
  expect((await open(path)).headers.get('location')).toBe(place)
})

it('opens the page for a path that only looks like a file', async () => {
  expect((await open('/people/maya@halden.example', { accept: 'text/html,*/*' })).status).toBe(200)
})

it.each([
  ['/auth/team?tab=invitations', '/settings/team?tab=invitations'],
  ['/fr/comparer/crm/other', '/fr/compare/crm/other'],
  ['/ru/kategoriya/crm', '/ru/category/crm'],
  ['/sv/crm/alternativ', '/sv/crm/alternatives'],
  ['/domain/old/page', '/'],
  ['/index.php', '/'],
  ['/home/', '/home'],
])('leads from the former address %s to %s', async (before, now) => {
  const answer = await open(before)
  expect([answer.status, answer.headers.get('location')]).toEqual([301, now])
})

it('lets browsers keep the files of a release without asking again, but neither the page itself nor that one is missing', async () => {
  const keptFor = async (path: string) => (await open(path)).headers.get('cache-control')
  expect(await keptFor('/assets/app.js')).toBe('public, max-age=31536000, immutable')
  expect(await keptFor('/home')).toBe('no-cache')
  expect(await keptFor('/assets/old.js')).toBe('no-cache')
})

it('has a document of its own for people outside', async () => {
  expect(await (await open('/p/d/secret')).text()).toContain('For visitors')
  expect(await (await open('/people')).text()).not.toContain('For visitors')
})

it('lets the scripts of the build run, and nothing else that lies at the same address', async () => {
  const policy = (await open('/')).headers.get('content-security-policy')
  expect(policy).toContain(`script-src 127.0.0.1/assets/ zorvex.halden.example/assets/ 'wasm-unsafe-eval' 'sha256-`)
  expect(policy).not.toMatch(/'unsafe-eval'|(script|worker)-src[^;]*'(self|unsafe-inline)'/)
})

it('lets forms go elsewhere from the sign-in alone, which hands people over to other applications', async () => {
  const policyOf = async (path: string) => (await open(path)).headers.get('content-security-policy')
  expect(await policyOf('/people')).toContain(`form-action 'self'`)
  expect(await policyOf('/auth/login')).not.toContain('form-action')
})

it('sends a file packed, and not again while it is the same', async () => {
  const first = await open('/assets/app.js', { 'accept-encoding': 'gzip' })
  expect(gunzipSync(await first.bytes()).toString()).toBe('run()')
  const tag = first.headers.get('etag') ?? ''
  expect((await open('/assets/app.js', { 'accept-encoding': 'gzip', 'if-none-match': tag })).status).toBe(304)
  expect(await (await open('/assets/app.js')).text()).toBe('run()')
})

it('answers with the pages of the website that are written, and draws those in other languages', async () => {
  const written = await open('/integrations')
  expect(await written.text()).toContain('Written')
  // Its own scripts may run, and not those of the application.
  const hashes = async (answer: Response) => answer.headers.get('content-security-policy')?.match(/'sha256-[^']+'/g)
  expect(await hashes(written)).not.toEqual(await hashes(await open('/home')))
  expect(await (await open('/de/integrations')).text()).toBe('Drawn in the browser')
  expect(await (await open('/integrations/callback/xero')).text()).toContain('start()')
  expect(rules.filter(({ from }) => from.endsWith('*')).length).toBeLessThan(100)
})

it('shows in chats whose page a link leads to, in place of our own card', async () => {
  const page = { folder, home: 'https://zorvex.halden.example' }
  const card = { name: 'Bauer & Söhne', picture: 'https://zorvex.halden.example/logo.png' }
  const open = async (more: object) =>
    (await answerPage(new Request('http://127.0.0.1/p/d/kiln'), { ...page, ...more })).text()
  expect(await open({ card })).toBe(
    '<head><title>Bauer &amp; Söhne</title><meta property="og:title" content="Bauer &amp; Söhne" /><meta property="og:image" content="https://zorvex.halden.example/logo.png" /></head>For visitors',
  )
  expect(await open({})).toContain('/ours.png')
})
