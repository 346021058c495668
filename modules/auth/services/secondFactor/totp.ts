import { backendClient } from '~/packages/db/backendClient'
import { readTokenClaims } from '~/packages/db/tokenClaims'
import { establishedSession } from '~/modules/auth/services/signIn/establishedSession'

/** The browser has lost the session that the code belongs to: the person signs in anew. */
export class LostSession extends Error {}

/** Raises the session with the digits that the person's authenticator shows. */
export async function verifyTotpCode(code: string): Promise<void> {
  const session = await establishedSession()
  const factor = session?.user.factors?.find(
    ({ status, factor_type }) => status === 'verified' && factor_type === 'totp',
  )
  if (!factor) throw new LostSession()
  const { mfa } = backendClient.auth
  const challenge = await mfa.challenge({ factorId: factor.id })
  if (challenge.error) throw challenge.error
  const { data, error } = await mfa.verify({ factorId: factor.id, challengeId: challenge.data.id, code })
  if (error) throw error
  if (readTokenClaims(data.access_token)?.is_super_admin === true) {
    // The log of operators is no condition for their sign-in.
    await backendClient.rpc('mark_super_admin_2fa_verified', { p_user_id: data.user.id })
  }
}
