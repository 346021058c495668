import * as v from 'valibot'
import { email } from '~/backend/server/auth/authCall'
import { findMailedToken } from '~/backend/server/auth/mailedTokens'
import { mailLink } from '~/backend/server/auth/mailLink'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { pageLink, productOf } from './signIn/pageLink'

const word = v.nullish(v.pipe(v.string(), v.maxLength(2000)))

const wish = v.object({
  email,
  redirectTo: word,
  intent: v.nullish(v.picklist(['signup', 'signin', 'invite'])),
  brand: word,
  region: word,
  userMetadata: v.nullish(v.record(v.string(), v.unknown())),
  /** The token of a link that has run out: the new one stands for the same. */
  token: word,
})

async function renewed({ email: address, token }: v.InferOutput<typeof wish>, { backend }: FunctionCall) {
  const old = token ? await findMailedToken(backend.database, token, backend.secrets.signingKey) : undefined
  if (old?.email !== address || (old.kind !== 'signup' && old.kind !== 'magiclink')) return undefined
  return { kind: old.kind, newcomer: old.newcomer }
}

/** Mails a link that signs in, once and for 15 minutes, and opens an account where the address has none. */
export default edgeFunction(async (call) => {
  const given = await readBody(call.request, wish)
  const { brand, region, redirectTo } = given
  const old = await renewed(given, call)
  const newcomer = old?.newcomer ?? { data: given.userMetadata ?? {} }
  const link = (token_hash: string, type: string) =>
    pageLink('/auth/confirm', { token_hash, type, email: given.email, brand, region }, redirectTo, call.backend)
  await mailLink(
    {
      kind: old?.kind ?? 'magiclink',
      email: given.email,
      newcomer: given.intent === 'signin' ? undefined : newcomer,
      product: productOf(brand),
      link,
    },
    call,
  )
  return { sent: true }
})
