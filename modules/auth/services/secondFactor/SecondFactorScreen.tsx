import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { useBackendAuth } from '~/packages/core/identity/useBackendAuth'
import { factorsOf } from './proveSecondFactor'
import { SecondFactorForm } from './SecondFactorForm'

export function SecondFactorScreen() {
  const { t } = useTranslation('login')
  const { session } = useBackendAuth()
  const hasAuthenticator = factorsOf(session, 'totp').length > 0
  return (
    <BrandedAuthCard
      title={
        hasAuthenticator
          ? t('secondFactor.title', 'Enter your code')
          : t('secondFactor.keyTitle', 'Use your security key')
      }
      text={
        hasAuthenticator
          ? t('secondFactor.text', 'Your authenticator app shows six digits for Zorvex.')
          : t('secondFactor.keyText', 'Your account asks for a security key after the password.')
      }
    >
      <SecondFactorForm />
    </BrandedAuthCard>
  )
}
