import { useTranslation } from 'react-i18next'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { SecondFactorForm } from './SecondFactorForm'

export function SecondFactorScreen() {
  const { t } = useTranslation('login')
  return (
    <BrandedAuthCard
      title={t('secondFactor.title', 'Enter your code')}
      text={t('secondFactor.text', 'Your authenticator app shows six digits for Zorvex.')}
    >
      <SecondFactorForm />
    </BrandedAuthCard>
  )
}
