import { clientOf } from '~/backend/server/connections/clientOf'
import type { Account } from '~/backend/server/connections/outsideService'
import { readAccount } from '~/backend/server/connections/readAccount'
import { readAnswer, sendOutside } from '~/backend/server/connections/sendOutside'
import { askForTokens, keepTokens, readTokens, type Tokens } from '~/backend/server/connections/tokens'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { hashOf, type ConsentPlace } from './beginConsent'
import { refuseClosed, requireOwner } from './requireOwner'
import { withdrawAccess } from './withdrawAccess'

type Begun = {
  workspace_id: string
  is_personal: boolean
  verifier: string
  redirect_uri: string
  return_url: string
}

/** Whoever asks, a state is spent with its first use. */
const spend = `
  delete from oauth_requests where state_hash = $1
    and (provider, user_id, browser_hash) = ($2, $3::uuid, $4) and expires_at > now() returning *`

const keep = `
  insert into oauth_connections
    (workspace_id, provider, user_id, connected_by, account_id, account_name, account_email, scopes, token_expires_at, login)
  values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10)
  on conflict (workspace_id, provider, user_id, login) do update set connected_by = excluded.connected_by,
    account_id = excluded.account_id, account_name = excluded.account_name, account_email = excluded.account_email,
    scopes = excluded.scopes, token_expires_at = excluded.token_expires_at
  returning id`

/** Takes the code that a person brings back from the service, and keeps the connection. */
export async function finishConsent(place: ConsentPlace) {
  const { call, sent, userId, provider, service, consent } = place
  const [begun] = await call.asService((sql) =>
    sql.query<Begun>(spend, [hashOf(sent.state), provider, userId, hashOf(sent.browser)]),
  )
  const client = clientOf(provider, consent)
  if (!begun || !client) {
    throw new FunctionProblem(400, consent.forged ?? 'This attempt to connect has run out. Start again.')
  }
  const owner = begun.is_personal ? 'person' : 'workspace'
  const workspaceId = await requireOwner(call, service, owner, begun.workspace_id)
  await refuseClosed(call, service, workspaceId)
  const answer = await askForTokens(place, client, {
    grant_type: 'authorization_code',
    code: sent.code,
    redirect_uri: begun.redirect_uri,
    code_verifier: begun.verifier,
  })
  if (!answer) throw new FunctionProblem(502, `${service.title} did not accept this. Start again.`)
  const { tokens, scopes } = answer
  const account = readAccount(
    await readAnswer(service, await sendOutside(service, consent.account(tokens.access))),
    consent.accountFields,
  )
  if (!account) throw new FunctionProblem(502, `${service.title} does not say whose account this is. Start again.`)

  const former = service.takesSeveral ? undefined : await formerAccount(place, workspaceId, begun.is_personal)
  const id = await call.asService(async (sql) => {
    // A connection that can renew itself never ends by the clock.
    const end = tokens.refresh ? null : tokens.expiresAt
    const person = begun.is_personal ? userId : null
    const { id: accountId, name, email } = account
    const login = service.takesSeveral ? accountId : ''
    const values = [workspaceId, provider, person, userId, accountId, name, email, scopes, end, login]
    const [kept] = await sql.query<{ id: string }>(keep, values)
    if (!kept) throw new Error('The connection was not kept')
    await keepTokens(sql, call.backend, kept.id, tokens)
    await sql.query(
      'update notifications set is_read = true, read_at = now() where not is_read and dedupe_key like $1',
      [`connection ${kept.id} %`],
    )
    return kept.id
  })
  if (former && former.account.id !== account.id) await withdrawAccess(place, former)
  return {
    success: true,
    connection: { id, accountEmail: account.email, accountName: account.name, isExpired: false },
    returnUrl: begun.return_url,
  }
}

export type Access = { account: Account; tokens: Tokens }

/** What the new connection takes the place of. */
async function formerAccount(
  { call, userId, provider }: ConsentPlace,
  workspaceId: string,
  isPersonal: boolean,
): Promise<Access | undefined> {
  const [row] = await call.asService((sql) =>
    sql.query<{ id: string; account_id: string | null }>(
      `select id, account_id from oauth_connections
       where workspace_id = $1 and provider = $2 and user_id is not distinct from $3`,
      [workspaceId, provider, isPersonal ? userId : null],
    ),
  )
  const tokens = row && (await readTokens(call.backend, row.id))
  return tokens && { account: { id: row.account_id ?? '' }, tokens }
}
