import { startSignIn } from '~/packages/core/identity/startSignIn'
import { translations } from '~/packages/core/translations'
import { getOmnarSession, onSessionChange } from '~/packages/db/sessionStore'
import { showToast } from '~/shared/ui/showToast'

/** Says why a sign-in is needed and offers it. Whoever signs in on another tab goes on here at once. */
export function promptSignIn(onSignedIn: () => void, message: string): void {
  const stop = onSessionChange(() => {
    if (!getOmnarSession()) return
    stop()
    onSignedIn()
  })
  const action = { label: translations.t('common:signIn', 'Sign in'), onClick: () => void startSignIn() }
  showToast({ kind: 'info', title: message, action })
}
