import { AsyncLocalStorage } from 'node:async_hooks'
import { subscribe } from 'node:diagnostics_channel'
import type { Backend } from '~/backend/server/backend'
import { keyMark, unseal } from '~/backend/server/connections/seal'
import { service } from '~/backend/server/database/database'
import { knownKeys, mayBeStored } from './knownKeys'

type Keeping = Pick<Backend, 'database' | 'secrets'>

/** Under this name a process keeps what it was started with; those that it starts find it there, too. */
const ownName = (name: string) => `OWN_${name}`

/** The setting with which the server was started, whatever is stored now. */
export const ownSetting = (name: string): string => process.env[ownName(name)] ?? process.env[name] ?? ''

/** Puts the stored keys in the place of settings, and gives those back whose key was taken away. */
export async function takePlatformKeys({ database, secrets }: Keeping): Promise<void> {
  const rows = await database.transaction(service, (sql) =>
    sql.query<{ name: string; sealed: string }>(
      `select name, sealed from platform_sealed_keys where key_mark = $1 and name not like 'wallet:%'`,
      [keyMark(secrets)],
    ),
  )
  const next = new Map(rows.filter(({ name }) => mayBeStored(name)).map(({ name, sealed }) => [name, sealed]))
  // One that this process was started with may be gone by now.
  const former = Object.keys(process.env).flatMap((name) => (name.startsWith('OWN_') ? name.slice(4) : []))
  for (const name of new Set([...former, ...next.keys()])) {
    const sealed = next.get(name)
    process.env[ownName(name)] ??= process.env[name] ?? ''
    const value = sealed ? unseal<{ value: string }>(secrets, name, sealed).value : ownSetting(name)
    if (value) process.env[name] = value
    else delete process.env[name]
  }
}

const uses = new Map<string, number>()
const looks = new AsyncLocalStorage<boolean>()

/** Asks a service something only to hear whether it takes the key, which is no use of it. */
export const withoutUse = <Told>(ask: () => Promise<Told>): Promise<Told> => looks.run(true, ask)

/** Basic logins carry their keys in another form. */
const readable = (headers: string) =>
  headers.replace(/\bBasic ([\w+/=]+)/gi, (_, login: string) => Buffer.from(login, 'base64').toString())

/** Counts the keys that a request to outside carries in its head or address. */
function noteUses(message: unknown): void {
  if (looks.getStore()) return
  const { request } = message as { request?: { path?: string; headers?: string | string[] } }
  const sent = `${request?.path ?? ''}\n${readable([request?.headers ?? ''].flat().join('\n'))}`
  for (const { name, isAddress } of knownKeys) {
    const value = process.env[name]
    if (!isAddress && value && value.length > 7 && sent.includes(value)) uses.set(name, (uses.get(name) ?? 0) + 1)
  }
}

async function storeUses({ database }: Keeping): Promise<void> {
  if (uses.size === 0) return
  const counted = JSON.stringify(Array.from(uses, ([name, count]) => ({ name, uses: count })))
  uses.clear()
  await database.transaction(service, (sql) =>
    sql.query(
      `insert into platform_key_uses as u (name, uses) select name, uses from json_to_recordset($1::json) c (name text, uses int)
       on conflict (name, day) do update set uses = u.uses + excluded.uses`,
      [counted],
    ),
  )
}

/** Brings this process up to date, and the database up to what this process did. */
export const meetPlatformKeys = (backend: Keeping): Promise<unknown> =>
  Promise.all([takePlatformKeys(backend), storeUses(backend)])

const halfMinute = 30_000

/** Keeps the settings of this process as the console says, and writes down which keys are used. */
export async function followPlatformKeys(backend: Keeping): Promise<() => void> {
  await takePlatformKeys(backend)
  subscribe('undici:request:create', noteUses)
  const look = () =>
    meetPlatformKeys(backend).catch((error: unknown) =>
      console.error('[keys] They stay as they are:', error instanceof Error ? error.message : error),
    )
  const timer = setInterval(() => void look(), halfMinute).unref()
  return () => clearInterval(timer)
}
