import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { signOut } from '~/packages/core/identity/signOut'

/** Where other applications send people to sign them out. By itself it is no page for anybody. */
export function GatewayScreen() {
  const isLeaving = useSearchParams()[0].get('action') === 'logout'
  useEffect(() => {
    if (isLeaving) void signOut()
  }, [isLeaving])
  return isLeaving ? <SigningOutScreen /> : <SsoGatewayNotice />
}

function SsoGatewayNotice() {
  const { t } = useTranslation('login')
  return (
    <BrandedAuthCard
      title={t('ssoGateway', 'Single Sign-On Gateway')}
      text={t('ssoGatewayDesc', 'This is a single sign-on gateway. Please sign in through your connected application.')}
    />
  )
}
