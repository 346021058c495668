import { Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { awaitsCode } from '~/packages/core/identity/awaitsCode'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { storedBackendSession } from '~/packages/core/identity/storedBackendSession'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { ClosedLink } from '~/shared/sharing/ClosedLink'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

export function InvitedOnly() {
  const { t } = useTranslation('sharing')
  // Until the code of their authenticator is entered, nobody is told what they were invited to.
  const isHalfSignedIn = awaitsCode(storedBackendSession())
  const email = isHalfSignedIn ? undefined : getOmnarSession()?.email
  return (
    <ClosedLink>
      <EmptyState
        icon={Lock}
        title={t('sharedDesignViewer.accessRestricted', 'Access Restricted')}
        text={[
          t('sharedDesignViewer.noPermission', "You don't have permission to view this design."),
          email
            ? t('viewer.askForInvitation', 'Ask the person who sent you the link to invite {{email}}.', { email })
            : isHalfSignedIn
              ? t('viewer.codeFirst', 'Finish signing in with the code from your authenticator app.')
              : t('viewer.signInFirst', 'Sign in with the address the invitation was sent to.'),
        ].join(' ')}
        actions={
          !email && (
            <Button variant="primary" onClick={() => location.assign(signInAddress(location))}>
              {t('sharedDesignViewer.signInToContinue', 'Sign in to continue')}
            </Button>
          )
        }
      />
    </ClosedLink>
  )
}
