import { useEffect, useRef } from 'react'
import { buildSettings } from '~/packages/core/buildSettings'
import { awaitsCode } from '~/packages/core/identity/awaitsCode'
import { storedBackendSession } from '~/packages/core/identity/storedBackendSession'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { runAt, warningMoment } from './sessionEnd'

const toast = 'session ends'

/** Warns before a session ends that cannot renew itself. It draws nothing. */
export function SessionExpiryWarning() {
  const { t } = useTranslation('ops')
  const signedInAt = useOmnarSession().session?.authenticated_at
  const signIn = useRef<Window>(null)
  useEffect(() => {
    // Somebody has signed in again, in the window that was opened for it or anywhere else. It may still ask for a code.
    if (!awaitsCode(storedBackendSession())) signIn.current?.close()
    closeToast(toast)
    const moment = warningMoment(signedInAt, buildSettings.sessionHours)
    if (moment === undefined) return
    return runAt(moment, () =>
      showToast({
        id: toast,
        kind: 'info',
        title: t('session.ends', 'Your session expires in 30 minutes'),
        text: t('session.endsText', 'Refresh to stay signed in.'),
        duration: Infinity,
        action: {
          label: t('session.refresh', 'Refresh Session'),
          // In a window of its own, so that everything typed here stays.
          onClick: () => {
            signIn.current = window.open('/auth/login?renew', '_blank', 'popup,width=480,height=680')
          },
        },
      }),
    )
  }, [signedInAt, t])
  return null
}
