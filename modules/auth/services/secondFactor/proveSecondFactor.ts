import type { Session } from '@supabase/supabase-js'
import { establishedSession } from '~/modules/auth/services/signIn/establishedSession'
import { backendClient } from '~/packages/db/backendClient'
import { readTokenClaims } from '~/packages/db/tokenClaims'
import { answerWithSecurityKey } from './securityKey'

/** The browser has lost the session that the proof belongs to: the person signs in anew. */
export class LostSession extends Error {}

type FactorType = 'totp' | 'webauthn'

/** What the person has set up to prove who they are. */
export const factorsOf = (session: Session | null, type: FactorType) =>
  session?.user.factors?.filter(({ status, factor_type }) => status === 'verified' && factor_type === type) ?? []

/** The digits may come from any of the person's authenticators. */
async function verifyCode(session: Session | null, code: string): Promise<void> {
  const { mfa } = backendClient.auth
  let problem: Error = new LostSession()
  for (const { id: factorId } of factorsOf(session, 'totp')) {
    const { error } = await mfa.challengeAndVerify({ factorId, code })
    if (!error) return
    problem = error
  }
  throw problem
}

/** Raises the session with the digits of an authenticator, or without any with a security key. */
export async function proveSecondFactor(code: string | undefined): Promise<void> {
  const session = await establishedSession()
  if (!session) throw new LostSession()
  await (code === undefined ? answerWithSecurityKey() : verifyCode(session, code))
  const raised = await establishedSession()
  if (raised && readTokenClaims(raised.access_token)?.is_super_admin === true) {
    // The log of operators is no condition for their sign-in.
    await backendClient.rpc('mark_super_admin_2fa_verified', { p_user_id: raised.user.id })
  }
}
