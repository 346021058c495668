import { useMutation } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/frame/FormProblem'
import { wordsOf } from '~/modules/auth/frame/wordsOf'
import { Onward } from '~/modules/auth/signIn/Onward'
import { offlineText } from '~/modules/auth/signIn/signInFailure'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { Button } from '~/shared/ui/Button'
import { confirmLinkIn, spendConfirmLink } from './confirmLink'
import { UselessLink } from './UselessLink'

/** Where mailed links lead. Only the button uses the link up: mail programs open links by themselves. */
export function ConfirmScreen() {
  const { t } = useTranslation('login')
  const link = confirmLinkIn(useSearchParams()[0])
  const { mutate, error, isPending, isSuccess } = useMutation({
    mutationFn: () => spendConfirmLink(link),
    meta: { tellsFailure: true },
  })
  const isOffline = isNetworkFailure(error)

  if (isSuccess) return <Onward wanted={link.destination} />
  if (error && !isOffline) return <UselessLink link={link} reason={error.message} />
  return (
    <BrandedAuthCard
      title={link.isNewcomer ? t('confirm.address', 'Confirm your address') : t('signIn.title', 'Sign in to Zorvex')}
      text={link.email}
    >
      <Button variant="primary" size="lg" autoFocus loading={isPending} onClick={() => mutate()}>
        {link.isNewcomer ? t('confirm.confirm', 'Confirm and go on') : t('signIn.submit', 'Sign in')}
      </Button>
      <FormProblem text={isOffline ? wordsOf(t, offlineText) : undefined} />
    </BrandedAuthCard>
  )
}
