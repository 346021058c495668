import * as v from 'valibot'
import { email } from '~/backend/server/auth/authCall'
import { pendingNewcomer } from '~/backend/server/auth/mailedSignIn'
import { mailLink } from '~/backend/server/auth/mailLink'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { pageLink, productOf } from './signIn/pageLink'

const wish = v.object({ email, brand: v.nullish(v.object({ platformName: v.nullish(v.string()) })) })

/** Mails the link that confirms a new account again. The answer is the same when there is nothing to confirm. */
export default edgeFunction(async (call) => {
  const given = await readBody(call.request, wish)
  const newcomer = await pendingNewcomer(given.email, call)
  const link = (token_hash: string, type: string) =>
    pageLink('/auth/confirm', { token_hash, type, email: given.email }, undefined, call.backend)
  const product = productOf(given.brand?.platformName)
  await mailLink({ kind: 'signup', email: given.email, newcomer, product, link }, call)
  return { sent: true }
})
