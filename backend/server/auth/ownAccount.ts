import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { accountById, hasAuthenticator } from './accounts'
import { email, password, readBody, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { checkNewPassword, hashPassword } from './passwords'
import { currentSession, endSessions, userOfSession } from './sessions'

export const readOwnAccount: AuthHandler = async ({ request, backend }) => {
  const { account, session } = await currentSession(request, backend)
  return userOfSession(session, account, backend)
}

const changes = v.object({
  email: v.optional(email),
  password: v.optional(password),
  data: v.optional(v.record(v.string(), v.unknown()), {}),
})

export const changeOwnAccount: AuthHandler = async ({ request, backend }) => {
  const { account, session } = await currentSession(request, backend)
  const given = await readBody(request, changes)
  if (given.email && given.email !== account.email) {
    throw new AuthProblem(422, 'validation_failed', 'The address of an account cannot be changed')
  }
  if (given.password !== undefined) {
    checkNewPassword(given.password)
    if (hasAuthenticator(account) && session.aal !== 'aal2') {
      throw new AuthProblem(403, 'insufficient_aal', 'Enter the code of your authenticator first')
    }
  }
  const hash = given.password === undefined ? null : await hashPassword(given.password)
  const changed = await backend.database.transaction(service, async (sql) => {
    await sql.query(
      `update auth.users set encrypted_password = coalesce($2, encrypted_password),
         email_change = case when $2 is null then email_change end,
         raw_app_meta_data = case when $2 is null then raw_app_meta_data else raw_app_meta_data - 'needs_password' end,
         raw_user_meta_data = raw_user_meta_data || $3, updated_at = now()
       where id = $1`,
      [account.id, hash, given.data],
    )
    // Whoever knew the old password is out, and so is every link that would have set another one.
    if (hash) {
      await endSessions(sql, session, 'others')
      await sql.query(`update auth.mailed_tokens set used_at = now() where email = $1 and used_at is null`, [
        account.email,
      ])
    }
    return accountById(sql, account.id)
  })
  return userOfSession(session, changed ?? account, backend)
}

const scopes = ['global', 'local', 'others'] as const

export const signOut: AuthHandler = async ({ request, url, backend }) => {
  const { session } = await currentSession(request, backend)
  const scope = scopes.find((name) => name === url.searchParams.get('scope')) ?? 'global'
  await endSessions(backend.database, session, scope)
  return new Response(null, { status: 204 })
}
