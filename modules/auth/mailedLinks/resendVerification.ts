import { createRegionLearningClient } from '~/modules/auth/services/regions/regionClients'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { errorMessageOf, readEdgeFunctionError } from '~/packages/db/backendError'

/** Mails the link that confirms a new account once more. */
export async function resendVerificationEmail(email: string, brand: string | null): Promise<void> {
  const body = { email, ...(brand === 'glimmora' && { brand: { platformName: 'Glimmora' } }) }
  const { error } = await createRegionLearningClient().functions.invoke('resend-email-verification', { body })
  if (!error) return
  const failure = isNetworkFailure(error) ? undefined : await readEdgeFunctionError(error)
  throw new Error(errorMessageOf(failure?.body, 'Failed to resend. Please try again later.'))
}
