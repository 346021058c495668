import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import { email } from '~/backend/server/auth/authCall'
import { mailLink } from '~/backend/server/auth/mailLink'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { pageLink } from './signIn/pageLink'

const wish = v.object({ email, is_oauth_setup: v.nullish(v.boolean()) })

/** The provider by which the caller signs in, when that is their own address and it has no password to forget. */
async function providerOfCaller(address: string, { userId, backend }: FunctionCall): Promise<string | undefined> {
  const account = userId ? await accountById(backend.database, userId) : undefined
  if (account?.email !== address || account.encrypted_password) return undefined
  return account.raw_app_meta_data.providers?.find((provider) => provider !== 'email')
}

/** Mails a link to choose a password. The answer says nothing about the account, except to its owner. */
export default edgeFunction(async (call) => {
  const given = await readBody(call.request, wish)
  const provider = given.is_oauth_setup ? undefined : await providerOfCaller(given.email, call)
  if (provider) return { error: 'oauth_only', provider }
  const link = (token: string) => pageLink('/auth/reset-password', { token }, undefined, call.backend)
  await mailLink({ kind: 'recovery', email: given.email, hasCode: false, link }, call)
  return { sent: true }
})
