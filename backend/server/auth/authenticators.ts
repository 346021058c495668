import { renderSVG } from 'uqr'
import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { sharedLimiter } from '~/backend/server/limiter'
import { hasAuthenticator } from './accounts'
import { readBody, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { newSecret, secretAddress, stepOfCode } from './oneTimeCodes'
import { endSessionsWithoutFactor, raiseSession } from './raiseSession'
import { currentSession, sessionAnswer, type Session } from './sessions'

const codeTries = sharedLimiter('authenticator', 10, 5 * 60_000)

const noFactor = () => new AuthProblem(404, 'mfa_factor_not_found', 'There is no such authenticator')

function needCode(session: Session): void {
  if (session.aal !== 'aal2') {
    throw new AuthProblem(403, 'insufficient_aal', 'Enter the code of your authenticator first')
  }
}

const wish = v.object({
  factor_type: v.literal('totp'),
  friendly_name: v.nullish(v.pipe(v.string(), v.maxLength(100))),
})

export const addAuthenticator: AuthHandler = async ({ request, backend }) => {
  const { session, account } = await currentSession(request, backend)
  const given = await readBody(request, wish)
  const name = given.friendly_name ?? ''
  if (hasAuthenticator(account)) needCode(session)
  if (account.factors.some((factor) => factor.status === 'verified' && (factor.friendly_name ?? '') === name)) {
    throw new AuthProblem(422, 'mfa_factor_name_conflict', 'There is an authenticator of this name')
  }
  const secret = newSecret()
  const factor = await backend.database.transaction(service, async (sql) => {
    // What was begun under this name and left is begun anew.
    await sql.query(
      `delete from auth.mfa_factors where user_id = $1 and status = 'unverified' and coalesce(friendly_name, '') = $2`,
      [account.id, name],
    )
    const [added] = await sql.query<{ id: string }>(
      'insert into auth.mfa_factors (user_id, friendly_name, secret) values ($1, $2, $3) returning id',
      [account.id, given.friendly_name, secret],
    )
    return added
  })
  const uri = secretAddress(secret, account.email)
  return { ...factor, type: 'totp', friendly_name: given.friendly_name, totp: { qr_code: renderSVG(uri), secret, uri } }
}

/** An authenticator needs no question from here: the challenge only has the form that the client expects. */
export const askForCode: AuthHandler = async ({ request, backend, id }) => {
  const { account } = await currentSession(request, backend)
  if (!account.factors.some((factor) => factor.id === id)) throw noFactor()
  return { id: crypto.randomUUID(), type: 'totp', expires_at: Math.floor(Date.now() / 1000) + 300 }
}

export const checkCode: AuthHandler = async ({ request, backend, id }) => {
  const { session, account } = await currentSession(request, backend)
  // Somebody who only knew the password may have begun one, before there was another to keep them out.
  const isBegun = account.factors.some((factor) => factor.id === id && factor.status !== 'verified')
  if (isBegun && hasAuthenticator(account)) needCode(session)
  const { code } = await readBody(request, v.object({ code: v.string() }))
  if (!(await codeTries.take(backend.database, account.id))) {
    throw new AuthProblem(429, 'over_request_rate_limit', 'Too many wrong codes. Try again in a few minutes.')
  }
  const raised = await backend.database.transaction(service, async (sql) => {
    const [factor] = await sql.query<{ secret: string; last_step: number | null; status: string }>(
      `select secret, last_step, status from auth.mfa_factors
       where id = $1 and user_id = $2 and factor_type = 'totp' for update`,
      [id, account.id],
    )
    if (!factor) throw noFactor()
    const step = stepOfCode(factor.secret, code.trim(), factor.last_step, new Date())
    if (step === undefined) throw new AuthProblem(422, 'mfa_verification_failed', 'This code is not right')
    await sql.query(
      `update auth.mfa_factors set status = 'verified', last_step = $2, updated_at = now() where id = $1`,
      [id, step],
    )
    const changed = await raiseSession(sql, session, 'totp')
    if (factor.status !== 'verified') await endSessionsWithoutFactor(sql, session)
    return changed
  })
  await codeTries.giveBack(backend.database, account.id)
  const { account: verified } = await currentSession(request, backend)
  return sessionAnswer(raised ?? session, verified, backend)
}

export const removeAuthenticator: AuthHandler = async ({ request, backend, id }) => {
  const { session, account } = await currentSession(request, backend)
  const factor = account.factors.find((one) => one.id === id)
  if (!factor) throw noFactor()
  if (factor.status === 'verified') needCode(session)
  await backend.database.query('delete from auth.mfa_factors where id = $1 and user_id = $2', [id, account.id])
  return { id }
}
