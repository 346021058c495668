import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { signOut } from '~/packages/core/identity/signOut'
import { Button } from '~/shared/ui/Button'

/** For whoever is signed in with an account that cannot join: signs out and comes back to this page. */
export function OtherAccount({ email }: { email: string | undefined }) {
  const { t } = useTranslation('invite')
  const [isLeaving, setLeaving] = useState(false)
  const leave = () => {
    setLeaving(true)
    void signOut(location.pathname + location.search)
  }
  return (
    <>
      <Button variant="primary" size="lg" autoFocus loading={isLeaving} onClick={leave}>
        {t('switchAccount', 'Use another account')}
      </Button>
      <p className="text-center text-sm">
        <RoadLink to="/home">{t('stay', 'Continue as {{email}}', { email })}</RoadLink>
      </p>
    </>
  )
}
