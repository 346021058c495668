import { isAuthError } from '@supabase/supabase-js'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { text, type Text } from '~/packages/core/text'
import { errorMessageOf } from '~/packages/db/backendError'

export const offlineText = text(
  'login:offline',
  'You are offline. What you typed is still here. Try again in a moment.',
)

/** The browser did not keep what the sign-in had brought. */
export class NoSession extends Error {}

export type SignInFailure = {
  /** Wrong words are told at the field, all else beside the button. */
  place: 'password' | 'button'
  text: Text | string
}

export const isAddressUnconfirmed = (error: unknown): boolean =>
  isAuthError(error) && error.code === 'email_not_confirmed'

/** The password may be right, but so many were tried that the person has to enter a code from their mail, too. */
export const needsMailedCode = (error: unknown): boolean => isAuthError(error) && error.code === 'mailed_code_needed'

export function signInFailure(error: unknown): SignInFailure {
  if (isNetworkFailure(error)) return { place: 'button', text: offlineText }
  if (error instanceof NoSession) {
    return { place: 'button', text: text('errors:sessionErrorDesc', 'Could not establish session. Please try again.') }
  }
  if (!isAuthError(error) || error.code !== 'invalid_credentials') {
    return { place: 'button', text: errorMessageOf(error, '') || text('errors:loginFailed', 'Login failed') }
  }
  return {
    place: 'password',
    text: text(
      'errors:invalidCredentialsDetailed',
      'Invalid credentials. If you signed up with Google or Microsoft, use those buttons above — or click "Forgot password?" to set one.',
    ),
  }
}
