import { mailMagicLink } from '~/modules/auth/services/links/magicLink'
import { signupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { text, type Text } from '~/packages/core/text'
import { errorMessageOf } from '~/packages/db/backendError'
import { offlineText } from '~/modules/auth/services/signIn/signInFailure'

/** Mails the invited address a link that signs in and comes back to the invitation. */
export function sendInviteSignInLink(email: string, path: string): Promise<void> {
  return mailMagicLink({
    email,
    redirectTo: getAppOrigin() + path,
    intent: 'invite',
    brand: signupBrand() || undefined,
  })
}

export function inviteLinkProblem(error: unknown): Text | string {
  if (isNetworkFailure(error)) return offlineText
  return errorMessageOf(error, '') || text('invite:failedToSendSignInLink', 'Failed to send sign-in link.')
}
