import { setTimeout } from 'node:timers/promises'
import type { Backend } from '~/backend/server/backend'
import { service as everything, type Sql } from '~/backend/server/database/database'
import { clientOf, type Client } from './clientOf'
import { ConnectionProblem } from './ConnectionProblem'
import { expireConnection } from './expireConnection'
import type { Consent, OutsideService } from './outsideService'
import { keyMark, seal, unseal } from './seal'
import { readAnswer, sendOutside } from './sendOutside'

export type Tokens = { access: string; refresh?: string; expiresAt?: string }

/** A connection with the service that it belongs to. */
export type Connected = { id: string; provider: string; service: OutsideService; consent: Consent }

const asForm = ({ id, secret }: Client, words: Record<string, string>) => ({
  headers: { 'content-type': 'application/x-www-form-urlencoded', accept: 'application/json' },
  body: new URLSearchParams({ ...words, client_id: id, client_secret: secret }).toString(),
})
const asJson = ({ id, secret }: Client, words: Record<string, string>) => ({
  headers: {
    authorization: `Basic ${Buffer.from(`${id}:${secret}`).toString('base64')}`,
    'content-type': 'application/json',
  },
  body: JSON.stringify(words),
})
const inOwnWords = (own: Record<string, string>, { id, secret }: Client, words: Record<string, string>) => ({
  headers: { 'content-type': 'application/json' },
  body: JSON.stringify(
    Object.fromEntries(
      Object.entries({ ...words, client_id: id, client_secret: secret }).map(([name, word]) => [
        own[name] ?? name,
        word,
      ]),
    ),
  ),
})

/** What the service answers to a code or a renewal; undefined where it refuses. */
export async function askForTokens(
  { service, consent }: Pick<Connected, 'service' | 'consent'>,
  client: Client,
  words: Record<string, string>,
): Promise<{ tokens: Tokens; scopes: string[] } | undefined> {
  const answer = await sendOutside(service, {
    url: consent.tokenUrl,
    method: 'POST',
    ...(consent.ownWords
      ? inOwnWords(consent.ownWords, client, words)
      : consent.takesJson
        ? asJson(client, words)
        : asForm(client, words)),
  })
  const { access_token, refresh_token, expires_in, scope, error } = await readAnswer(service, answer)
  // Then it is this copy that the service does not know, or the service has its own troubles.
  if (answer.status >= 500 || error === 'invalid_client') throw new ConnectionProblem('unreachable', service.title)
  if (!answer.ok || typeof access_token !== 'string') return undefined
  return {
    tokens: {
      access: access_token,
      refresh: typeof refresh_token === 'string' ? refresh_token : undefined,
      expiresAt: expires_in ? new Date(Date.now() + Number(expires_in) * 1000).toISOString() : undefined,
    },
    scopes: typeof scope === 'string' ? scope.split(/[ ,]+/) : consent.scopes,
  }
}

export async function keepTokens(sql: Sql, { secrets }: Backend, id: string, tokens: Tokens): Promise<void> {
  await sql.query(
    `insert into oauth_tokens as t (connection_id, workspace_id, sealed, key_mark, expires_at)
     select id, workspace_id, $2, $3, $4 from oauth_connections where id = $1
     on conflict (connection_id) do update set sealed = excluded.sealed, key_mark = excluded.key_mark,
       expires_at = excluded.expires_at, renewed_at = now(), renewing_until = null`,
    [id, seal(secrets, id, tokens), keyMark(secrets), tokens.expiresAt ?? null],
  )
}

export async function readTokens({ database, secrets }: Backend, id: string): Promise<Tokens | undefined> {
  const [row] = await database.transaction(everything, (sql) =>
    sql.query<{ sealed: string }>('select sealed from oauth_tokens where connection_id = $1 and key_mark = $2', [
      id,
      keyMark(secrets),
    ]),
  )
  return row && unseal(secrets, id, row.sealed)
}

/** A token that ends within a minute may be over before it arrives. */
const isGood = ({ expiresAt }: Tokens) => !expiresAt || Date.parse(expiresAt) > Date.now() + 60_000

/** Holds the right to renew, which one server has at a time, until the new token stands. */
const hold = `
  update oauth_tokens set renewing_until = now() + interval '40 seconds'
  where connection_id = $1 and coalesce(renewing_until < now(), true) returning renewing_until::text as until`
const letGo = 'update oauth_tokens set renewing_until = null where connection_id = $1 and renewing_until = $2'

async function renew(backend: Backend, connected: Connected, seen: Tokens): Promise<Tokens> {
  const { id, service } = connected
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  for (;;) {
    const [held] = await run((sql) => sql.query<{ until: string }>(hold, [id]))
    try {
      const now = await readTokens(backend, id)
      if (!now) throw new ConnectionProblem('missing', service.title)
      if (now.access !== seen.access) return now
      const next = held && (await replaceTokens(backend, connected, now, held.until))
      if (next) return next
    } finally {
      if (held) await run((sql) => sql.query(letGo, [id, held.until]))
    }
    await setTimeout(200)
  }
}

/** Undefined where the person has connected anew in the meantime: that counts, whatever the service says of the old token. */
async function replaceTokens(
  backend: Backend,
  connected: Connected,
  { refresh }: Tokens,
  until: string,
): Promise<Tokens | undefined> {
  const { id, provider, service, consent } = connected
  const client = clientOf(provider, consent)
  if (!client) throw new ConnectionProblem('unreachable', service.title)
  const words = { grant_type: 'refresh_token', refresh_token: refresh ?? '' }
  const answer = refresh ? await askForTokens(connected, client, words) : undefined
  const tokens = answer && { ...answer.tokens, refresh: answer.tokens.refresh ?? refresh }
  const isHeld = await backend.database.transaction(everything, async (sql) => {
    const [mine] = await sql.query(
      'select 1 from oauth_tokens where connection_id = $1 and renewing_until = $2 for update',
      [id, until],
    )
    if (mine) await (tokens ? keepTokens(sql, backend, id, tokens) : expireConnection(sql, connected))
    return Boolean(mine)
  })
  if (!isHeld) return undefined
  if (!tokens) throw new ConnectionProblem('expired', service.title)
  return tokens
}

const renewals = new Map<string, Promise<Tokens>>()

/** The next token in place of one that is over, asked for once for all who wait. */
export function renewToken(backend: Backend, connected: Connected, seen: Tokens): Promise<Tokens> {
  const running = renewals.get(connected.id)
  if (running) return running
  const renewal = renew(backend, connected, seen).finally(() => renewals.delete(connected.id))
  renewals.set(connected.id, renewal)
  return renewal
}

/** A token that the service takes: not the one that it has just refused. */
export async function goodToken(backend: Backend, connected: Connected, refused?: string): Promise<string> {
  const tokens = await readTokens(backend, connected.id)
  if (!tokens) throw new ConnectionProblem('expired', connected.service.title)
  if (tokens.access !== refused && isGood(tokens)) return tokens.access
  return (await renewToken(backend, connected, tokens)).access
}
