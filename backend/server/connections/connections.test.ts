import { createHash } from 'node:crypto'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import * as v from 'valibot'
import google from '~/backend/connections/google'
import serviceCall from '~/backend/functions/core/service-call'
import type { Backend } from '~/backend/server/backend'
import { service as everything, type Database } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'
import { openServerDatabase } from '~/backend/server/database/serverDatabase'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { serviceJob, type KindOfJob } from '~/backend/server/jobs/job'
import { halden } from '~/backend/server/samples/sample'
import { connectionTo } from './connectionTo'
import { endLostConnections } from './endLostConnections'
import type { OutsideService } from './outsideService'
import { seal } from './seal'
import { sendOutside } from './sendOutside'
import { askForTokens, keepTokens, readTokens } from './tokens'

type Copy = { copyPreparedData: (folder: string) => Promise<void> }
const { copyPreparedData }: Copy = await import(resolve('tools/preparedData.mjs'))
// The stand-in for the services runs with TEST_BACKEND.
const outside = process.env.OUTSIDE_ADDRESS!
const files = 'https://www.googleapis.com/drive/v3/files'
const service = { ...google, hosts: ['www.googleapis.com'] }
const consent = google.consent!
let database: Database
let backend: Backend

beforeAll(async () => {
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-'))
  if (!process.env.DATABASE_URL) await copyPreparedData(folder)
  database = process.env.DATABASE_URL
    ? await openServerDatabase(process.env.DATABASE_URL)
    : await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  const secrets = { signingKey: 'kiln', samplePassword: '' }
  backend = { database, secrets, services: new Map([['google', service]]) } as unknown as Backend
  return () => rm(folder, { recursive: true, force: true })
})
afterAll(() => database.close())

/** How the service treats an account from now on, and what it has seen of it. */
async function behaviour(account: string, changes: Record<string, number> = {}) {
  const words = new URLSearchParams({
    account,
    ...Object.fromEntries(Object.entries(changes).map(([k, n]) => [k, String(n)])),
  })
  return (await fetch(`${outside}/behaviour?${words}`)).json()
}

/** A connection of the workspace whose owner has agreed at the service. */
async function connect() {
  const account = `${crypto.randomUUID()}@outside.example`
  const id = crypto.randomUUID()
  const [person] = await database.query<{ user_id: string }>('select user_id from profiles limit 1')
  const address = new URLSearchParams({ redirect_uri: 'http://here/', state: 's', account, answer: 'yes' })
  address.set('code_challenge', createHash('sha256').update('v').digest('base64url'))
  const { headers } = await fetch(`${outside}/${consent.authorizeUrl.slice(8)}?${address}`, { redirect: 'manual' })
  const code = new URL(headers.get('location')!).searchParams.get('code')!
  const words = { grant_type: 'authorization_code', code, redirect_uri: 'http://here/', code_verifier: 'v' }
  const answer = await askForTokens({ service, consent }, { id: 'a', secret: 'b' }, words)
  await database.query('delete from oauth_connections where workspace_id = $1 and provider = $2', [halden, 'google'])
  await database.query(
    'insert into oauth_connections (id, workspace_id, provider, account_id, connected_by) values ($1, $2, $3, $4, $5)',
    [id, halden, 'google', account, person?.user_id],
  )
  await keepTokens(database, backend, id, answer!.tokens)
  return { id, account }
}
const here = { workspaceId: halden }

it('renews a token that is over once for all who wait, also on another server', async () => {
  const { account } = await connect()
  await behaviour(account, { lapse: 1 })
  vi.resetModules()
  const other: typeof import('./connectionTo') = await import('./connectionTo')
  const connections = [await connectionTo(backend, 'google', here), await other.connectionTo(backend, 'google', here)]
  const answers = await Promise.all(Array.from({ length: 50 }, (_, index) => connections[index % 2]!.fetch(files)))
  expect(answers.map(({ status }) => status)).toEqual(Array(50).fill(200))
  expect(await behaviour(account)).toMatchObject({ renewed: 1, asked: 50 })
})

it('waits where the service has too much to do', async () => {
  const { account } = await connect()
  await behaviour(account, { busy: 1 })
  const connection = await connectionTo(backend, 'google', here)
  expect((await connection.fetch(files)).status).toBe(200)
  expect(await behaviour(account)).toMatchObject({ asked: 2 })
})

it('gives up on a service that hangs', async () => {
  const { id, account } = await connect()
  await behaviour(account, { hangs: 1 })
  const tokens = await readTokens(backend, id)
  const ask = { url: files, headers: { authorization: `Bearer ${tokens?.access}` } }
  await expect(sendOutside(service, ask, Date.now() + 300)).rejects.toMatchObject({ trouble: 'unreachable' })
})

it('says that the access is over, and tells its owner once', async () => {
  const { id, account } = await connect()
  await behaviour(account, { lapse: 1, refuses: 1 })
  const connection = await connectionTo(backend, 'google', here)
  const tries = await Promise.allSettled([connection.fetch(files), connection.fetch(files)])
  expect(tries).toMatchObject([{ reason: { trouble: 'expired' } }, { reason: { trouble: 'expired' } }])
  await expect(connectionTo(backend, 'google', here)).rejects.toMatchObject({ trouble: 'expired' })
  const told = await database.query('select link from notifications where dedupe_key like $1', [`connection ${id} %`])
  expect(told).toEqual([{ link: '/settings/connections' }])
})

it('sends a token nowhere but to the hosts of its service', async () => {
  await connect()
  const connection = await connectionTo(backend, 'google', here)
  await expect(connection.fetch('https://www.googleapis.com.evil.example/')).rejects.toThrow('no host of Google')
  await expect(connection.fetch('http://www.googleapis.com/')).rejects.toThrow('no host of Google')
})

// On a server other tests use their connections at the same time.
it.skipIf(process.env.DATABASE_URL)('reads as expired what another key has sealed', async () => {
  await connect()
  const renewed = { ...backend, secrets: { ...backend.secrets, signingKey: 'another' } }
  await endLostConnections(renewed)
  await expect(connectionTo(renewed, 'google', here)).rejects.toMatchObject({ trouble: 'expired' })
})

it('hands a call for the key of one workspace to the jobs of that service, once', async () => {
  const id = crypto.randomUUID()
  const till: OutsideService = {
    ...service,
    key: { fields: [], headers: () => ({}), trialUrl: '', accountFields: { id: 'id' } },
    calls: { isGenuine: ({ body }, secret) => body === secret, idOf: () => id },
  }
  const take = serviceJob('till', v.string(), async () => undefined)
  await database.query(
    `insert into workspace_integrations (id, workspace_id, integration_type) values ($1, $2, 'till')`,
    [id, halden],
  )
  const sealed = seal(backend.secrets, id, { signing_secret: '"paid"' })
  await database.query(
    `insert into workspace_integration_keys (integration_id, workspace_id, sealed, key_mark) values ($1, $2, $3, 'mark')`,
    [id, halden, sealed],
  )
  const call = (body: string) =>
    serviceCall({
      request: new Request(`http://here/functions/v1/service-call/till/${id}`, { method: 'POST', body }),
      asService: (work) => database.transaction(everything, work),
      backend: { ...backend, services: new Map([['till', till]]), jobs: new Map<string, KindOfJob>([[id, take]]) },
    } as FunctionCall)
  await expect(call('"forged"')).rejects.toMatchObject({ status: 401 })
  await call('"paid"')
  await call('"paid"')
  const jobs = await database.query('select payload from internal.jobs where name = $1', [id])
  expect(jobs).toEqual([{ payload: { workspace_id: halden, body: '"paid"' } }])
})
