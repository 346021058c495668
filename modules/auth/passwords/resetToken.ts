import { createRegionPinnedClient } from '~/modules/auth/services/regions/regionClients'
import { backendClient } from '~/packages/db/backendClient'

type Answer = { valid: true; email: string } | { valid: false; reason: 'unknown' | 'used' | 'expired' }

/** Asks whether a link to choose a password is still good, in the region that mailed it. */
export async function verifyResetToken(
  body: { token: string },
  region: string | null,
): Promise<{ data: Answer | null; error: Error | null }> {
  const client = region ? createRegionPinnedClient(region) : backendClient
  const query = region ? `?region=${encodeURIComponent(region)}` : ''
  return client.functions.invoke<Answer>(`verify-reset-token${query}`, { body })
}
