import { LogIn } from 'lucide-react'
import { startSignIn } from '~/packages/core/identity/startSignIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

/** In the place of what only members see. Whoever signs in comes back to the open page. */
export function AssetSignInGate({ assetLabel }: { assetLabel?: string }) {
  const { t } = useTranslation('editor')
  const what = assetLabel ?? t('signInGate.brandAssets', 'brand assets')
  return (
    <EmptyState
      size="panel"
      icon={LogIn}
      title={t('signInGate.signInRequired', 'Sign in required')}
      text={t('signInGate.signInToAccess', 'Sign in to access {{assetLabel}}', { assetLabel: what })}
      actions={
        <Button size="sm" variant="primary" onClick={() => startSignIn()}>
          {t('signInGate.signIn', 'Sign in')}
        </Button>
      }
    />
  )
}
