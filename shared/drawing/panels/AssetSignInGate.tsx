import { LogIn } from 'lucide-react'
import { startSignIn } from '~/packages/core/identity/startSignIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

type Props = {
  assetLabel?: string
  /** Where the work goes on after signing in, in a tab of its own: for pages that stand within those of others. */
  href?: string
}

/** In the place of what only members see. Whoever signs in comes back to the open page. */
export function AssetSignInGate({ assetLabel, href }: Props) {
  const { t } = useTranslation('editor')
  const what = assetLabel ?? t('signInGate.brandAssets', 'brand assets')
  const signIn = () => {
    if (!href) return startSignIn()
    return window.open(href, 'zorvex-sign-in') ?? location.assign(href)
  }
  return (
    <EmptyState
      size="panel"
      icon={LogIn}
      title={t('signInGate.signInRequired', 'Sign in required')}
      text={t('signInGate.signInToAccess', 'Sign in to access {{assetLabel}}', { assetLabel: what })}
      actions={
        <Button size="sm" variant="primary" loading={false} onClick={() => signIn()}>
          {t('signInGate.signIn', 'Sign in')}
        </Button>
      }
    />
  )
}
