import * as v from 'valibot'
import { email } from '~/backend/server/auth/authCall'
import { pendingNewcomer } from '~/backend/server/auth/mailedSignIn'
import { mailLink } from '~/backend/server/auth/mailLink'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { pageLink, productOf } from './signIn/pageLink'

const wish = v.object({ email, brand: v.nullish(v.object({ platformName: v.nullish(v.string()) })) })

/** Mails the link that confirms a new account again. The answer is the same when there is nothing to confirm. */
export default edgeFunction(async ({ request, backend }) => {
  const given = await readBody(request, wish)
  const newcomer = await pendingNewcomer(given.email, { backend })
  const link = (token_hash: string, type: string) =>
    pageLink('/auth/confirm', { token_hash, type, email: given.email }, undefined, backend)
  const product = productOf(given.brand?.platformName)
  await mailLink({ kind: 'signup', email: given.email, newcomer, product, link }, backend)
  return { sent: true }
})
