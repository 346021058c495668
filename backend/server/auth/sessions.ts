import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { accountById, userOf, type Account } from './accounts'
import { AuthProblem } from './authProblem'
import { readRefreshToken, useToken, writeRefreshToken, type Replaced } from './refreshTokens'
import { callerOf, signToken } from './tokens'

export type Session = {
  id: string
  user_id: string
  /** `aal2` after a second factor. */
  aal: string
  amr: { method: string; timestamp: number }[]
  workspace_id: string | null
  token_number: number
  replaced: Replaced
}

const tokenLife = 3600

const seconds = (time: number) => Math.floor(time / 1000)

const noSession = () => new AuthProblem(403, 'session_not_found', 'This session has ended. Sign in again.')

/** Signs a person in on one more device; `method` says how. */
export async function startSession(sql: Sql, account: Account, method: string, userAgent: string | null) {
  const amr = [{ method, timestamp: seconds(Date.now()) }]
  const [session] = await sql.query<Session>(
    `with signed_in as (update auth.users set last_sign_in_at = now() where id = $1)
     insert into auth.sessions (user_id, amr, user_agent) values ($1, $2, $3) returning *`,
    [account.id, JSON.stringify(amr), userAgent],
  )
  if (!session) throw noSession()
  return session
}

/** The session and the account that the request's access token names. */
export async function currentSession(
  request: Request,
  backend: Backend,
): Promise<{ session: Session; account: Account }> {
  const caller = callerOf(request, backend.secrets.signingKey)
  if (caller?.role !== 'authenticated') throw new AuthProblem(401, 'bad_jwt', 'Sign in first')
  return backend.database.transaction(service, async (sql) => {
    const [session] = await sql.query<Session>('select * from auth.sessions where id = $1', [caller.claims.session_id])
    const account = session && (await accountById(sql, session.user_id))
    if (!account) throw noSession()
    return { session, account }
  })
}

/** Exchanges a refresh token for its successor. One that was used before ends the session for whoever holds it. */
export async function renewSession(token: string, backend: Backend): Promise<{ session: Session; account: Account }> {
  const given = readRefreshToken(token, backend.secrets.signingKey)
  if (!given) throw new AuthProblem(400, 'refresh_token_not_found', 'This session has ended. Sign in again.')
  const renewed = await backend.database.transaction(service, async (sql) => {
    const [session] = await sql.query<Session>('select * from auth.sessions where id = $1 for update', [
      given.sessionId,
    ])
    const account = session && (await accountById(sql, session.user_id))
    if (!account) return undefined
    const next = useToken(given.number, session, Date.now())
    if (!next) {
      await sql.query('delete from auth.sessions where id = $1', [session.id])
      return undefined
    }
    await sql.query('update auth.sessions set token_number = $2, replaced = $3, refreshed_at = now() where id = $1', [
      session.id,
      next.token_number,
      next.replaced,
    ])
    return { session: { ...session, ...next }, account }
  })
  if (!renewed) throw new AuthProblem(400, 'refresh_token_already_used', 'This session has ended. Sign in again.')
  return renewed
}

type Place = { workspace_id: string; role: string; name: string }

/** The workspace a person works in: the one chosen last, while they belong to it, else their first. */
async function workplaceOf(claims: { sub: string }, chosen: unknown, backend: Backend): Promise<Place | undefined> {
  const caller = { role: 'authenticated' as const, claims: { ...claims, role: 'authenticated' } }
  const [place] = await backend.database.transaction(caller, (sql) =>
    sql.query<Place>(
      `select m.workspace_id, m.role, w.name from memberships m join workspaces w on w.id = m.workspace_id
       where m.user_id = auth.uid() and m.workspace_id in (select my_workspaces()) and w.deleted_at is null
       order by m.workspace_id = $1 desc nulls last, m.created_at limit 1`,
      [chosen ?? null],
    ),
  )
  return place
}

/** The pair of tokens with the person they stand for. */
export async function sessionAnswer(session: Session, account: Account, backend: Backend) {
  const { signingKey } = backend.secrets
  const who = { sub: account.id, session_id: session.id, aal: session.aal, amr: session.amr }
  const place = await workplaceOf(who, session.workspace_id ?? account.raw_app_meta_data.tenant_id, backend)
  const plain = userOf(account)
  const user = {
    ...plain,
    app_metadata: { ...plain.app_metadata, tenant_id: place?.workspace_id, omnar_role: place?.role },
    user_metadata: { ...plain.user_metadata, tenant_name: place?.name },
  }
  const now = seconds(Date.now())
  const { aud, role, email, app_metadata, user_metadata } = user
  const claims = { ...who, aud, role, email, app_metadata, user_metadata, iat: now, exp: now + tokenLife }
  return {
    access_token: signToken(claims, signingKey),
    token_type: 'bearer',
    expires_in: tokenLife,
    expires_at: claims.exp,
    refresh_token: writeRefreshToken({ sessionId: session.id, number: session.token_number }, signingKey),
    user,
  }
}

export type LogoutScope = 'global' | 'local' | 'others'

export async function endSessions({ id, user_id }: Session, scope: LogoutScope, backend: Backend): Promise<void> {
  await backend.database.query(
    `delete from auth.sessions
     where user_id = $1 and case $3 when 'local' then id = $2 when 'others' then id <> $2 else true end`,
    [user_id, id, scope],
  )
}
