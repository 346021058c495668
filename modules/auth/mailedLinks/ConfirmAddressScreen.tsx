import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadButton } from '~/modules/auth/services/frame/RoadLink'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'

/** Where the mail to a new address leads. It confirms the address; signing in comes after, as always. */
export function ConfirmAddressScreen() {
  const { t } = useTranslation('login')
  const token = useSearchParams()[0].get('token') ?? ''
  const confirm = useMutation({
    mutationFn: () => callFunction('confirm-address', { token }),
    meta: { tellsFailure: true },
  })
  const answer = confirm.data
  const toLogin = <RoadButton to="/auth/login">{t('signIn.submit', 'Sign in')}</RoadButton>
  if (answer?.status === 'confirmed') {
    return (
      <BrandedAuthCard
        title={t('newAddress.done', 'Address confirmed')}
        text={t('newAddress.doneText', 'From now on you sign in with {{email}}. Your password stays the same.', {
          email: answer.email,
        })}
      >
        {toLogin}
      </BrandedAuthCard>
    )
  }
  if (answer) {
    return (
      <BrandedAuthCard
        title={t('confirm.useless', 'This link no longer works')}
        text={t('newAddress.useless', 'Ask the administrator who gave you the address for a new link.')}
      >
        {toLogin}
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('newAddress.title', 'Confirm your new address')}
      text={t('newAddress.text', 'You will sign in with the address that this link was sent to.')}
    >
      <Button variant="primary" size="lg" autoFocus loading={confirm.isPending} onClick={() => confirm.mutate()}>
        {t('newAddress.confirm', 'Confirm address')}
      </Button>
      <FormProblem text={confirm.isError ? t('common:failure.again', 'Try again in a moment') : undefined} />
    </BrandedAuthCard>
  )
}
