import * as v from 'valibot'
import { accountByEmail, accountById } from '~/backend/server/auth/accounts'
import { findMailedToken, linkProblem } from '~/backend/server/auth/mailedTokens'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'

/** Takes the new address of an account as confirmed. Nobody is signed in by this. */
export default edgeFunction(async ({ request, asService, backend }) => {
  const { token } = await readBody(request, v.object({ token: v.string() }))
  return asService(async (sql) => {
    const found = await findMailedToken(sql, token, backend.secrets.signingKey)
    const mailed = found?.kind === 'address' ? found : undefined
    const account = mailed && (await accountById(sql, String(mailed.newcomer.data?.account)))
    const problem = linkProblem(account ? mailed : undefined, new Date())
    if (problem || !mailed || !account) return { status: problem ?? 'unknown' }
    const { email } = mailed
    const [wanted] = await sql.query('select from auth.users where id = $1 and email_change = $2 for update', [
      account.id,
      email,
    ])
    // Another address was asked for since, or somebody opened an account with this one.
    if (!wanted || (await accountByEmail(sql, email))) return { status: 'unknown' }
    await sql.query(
      'update auth.users set email = $2, email_change = null, email_confirmed_at = now(), updated_at = now() where id = $1',
      [account.id, email],
    )
    await sql.query('update employees set email = $2 where user_id = $1 and lower(email) = lower($3)', [
      account.id,
      email,
      account.email,
    ])
    // What was mailed to the old address opens nothing any more.
    await sql.query('update auth.mailed_tokens set used_at = now() where email in ($1, $2) and used_at is null', [
      account.email,
      email,
    ])
    return { status: 'confirmed', email }
  })
})
