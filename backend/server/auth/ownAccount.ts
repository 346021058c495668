import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { userOf, type Account } from './accounts'
import { readBody, type AuthHandler } from './authCall'
import { checkNewPassword } from './passwordSignIn'
import { hashPassword } from './passwords'
import { currentSession, endSessions } from './sessions'

const changes = v.object({
  password: v.optional(v.pipe(v.string(), v.maxLength(1000))),
  data: v.optional(v.record(v.string(), v.unknown()), {}),
})

export const readOwnAccount: AuthHandler = async ({ request, backend }) => {
  const { account } = await currentSession(request, backend)
  return userOf(account)
}

export const changeOwnAccount: AuthHandler = async ({ request, backend }) => {
  const { account } = await currentSession(request, backend)
  const { password, data } = await readBody(request, changes)
  if (password !== undefined) checkNewPassword(password)
  const hash = password === undefined ? null : await hashPassword(password)
  const [changed] = await backend.database.transaction(service, (sql) =>
    sql.query<Account>(
      `update auth.users set encrypted_password = coalesce($2, encrypted_password),
         raw_user_meta_data = raw_user_meta_data || $3, updated_at = now()
       where id = $1 returning *`,
      [account.id, hash, data],
    ),
  )
  return userOf(changed ?? account)
}

const scopes = ['global', 'local', 'others'] as const

export const signOut: AuthHandler = async ({ request, url, backend }) => {
  const { session } = await currentSession(request, backend)
  const scope = scopes.find((name) => name === url.searchParams.get('scope')) ?? 'global'
  await endSessions(session, scope, backend)
  return new Response(null, { status: 204 })
}
