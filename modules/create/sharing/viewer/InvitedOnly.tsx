import { Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { ClosedLink } from '~/shared/sharing/ClosedLink'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

export function InvitedOnly() {
  const { t } = useTranslation('sharing')
  const email = getOmnarSession()?.email
  return (
    <ClosedLink>
      <EmptyState
        icon={Lock}
        title={t('viewer.invitedOnly', 'Only invited people can open this design')}
        text={
          email
            ? t('viewer.askForInvitation', 'Ask the person who sent you the link to invite {{email}}.', { email })
            : t('viewer.signInFirst', 'Sign in with the address the invitation was sent to.')
        }
        actions={
          !email && (
            <Button variant="primary" onClick={() => location.assign(signInAddress(location))}>
              {t('viewer.signIn', 'Sign in')}
            </Button>
          )
        }
      />
    </ClosedLink>
  )
}
