/*
 * Picks the one line of text that stands on the sign-in page during a wait. The flags are read in
 * a fixed order and the first that applies decides, so several may be set at once; undefined means
 * that there is nothing to say.
 */
import { text, type Text } from '~/packages/core/text'

export type LoginFlags = Partial<
  Record<
    | 'accessDenied'
    | 'isLoggingOut'
    | 'loading'
    | 'ssoProcessing'
    | 'redirecting'
    | 'isAuthenticated'
    | 'mfaRequired'
    | 'isCrossAppSSO'
    | 'isSimpleRedirectSSO'
    | 'ssoError'
    | 'isSubmitting',
    boolean
  >
>

const handingOver = text('login:gearingUp', 'Gearing up...')
const opening = text('login:revvingUp', 'Revving up your dashboard...')

/** What the sign-in page says while the person can only wait. */
export function loginStatusMessage(flags: LoginFlags): Text | undefined {
  if (flags.accessDenied) return undefined
  if (flags.isLoggingOut) return text('common:buttons.signingOut', 'Signing out...')
  if (flags.loading) return undefined
  if (flags.ssoProcessing) return handingOver
  if (flags.redirecting) return opening
  // Someone who still owes a second factor falls through to the last line, as does a hand-over
  // with ssoError: isAuthenticated, isCrossAppSSO and ssoError without isSubmitting give
  // undefined.
  if (flags.isAuthenticated && !flags.mfaRequired) {
    const isForApp = flags.isCrossAppSSO || flags.isSimpleRedirectSSO
    if (!isForApp) return opening
    if (!flags.ssoError) return handingOver
  }
  return flags.isSubmitting ? text('login:firingUp', 'Firing up the engine...') : undefined
}
