import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { confirmCopyKeys } from '~/modules/auth/services/flows/flowCopyKeys'
import { confirmPreviewVariant } from '~/modules/auth/services/flows/flowDecision'
import { FlowProvider, useActiveFlow } from '~/modules/auth/services/flows/FlowProvider'
import { useFlowCopy } from '~/modules/auth/services/flows/useFlowCopy'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { useSignInBrand } from '~/modules/auth/services/frame/useSignInBrand'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { offlineText } from '~/modules/auth/services/signIn/signInFailure'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { Button } from '~/shared/ui/Button'
import { confirmLinkIn, spendConfirmLink } from './confirmLink'
import { UselessLink } from './UselessLink'

/** Where mailed links lead. Only the button uses the link up: mail programs open links by themselves. */
export function ConfirmScreen() {
  return (
    <FlowProvider>
      <Confirmation isPreview={confirmPreviewVariant(location.href) !== undefined} />
    </FlowProvider>
  )
}

/** A preview shows the texts of a flow, and spends no link. */
function Confirmation({ isPreview }: { isPreview: boolean }) {
  const { t } = useTranslation('login')
  const copy = useFlowCopy()
  const link = confirmLinkIn(useSearchParams()[0])
  const keys = confirmCopyKeys(useActiveFlow().variant ?? (link.isNewcomer ? 'signup' : 'login'))
  const { mutate, error, isPending, isSuccess } = useMutation({
    mutationFn: async () => {
      if (!isPreview) await spendConfirmLink(link)
    },
    meta: { tellsFailure: true },
  })
  const brand = useSignInBrand().config.name
  const isOffline = isNetworkFailure(error)
  const welcome = copy(keys.successHeadline, '')

  if (isSuccess && isPreview) {
    return <BrandedAuthCard title={welcome || t('confirm.done', 'You are in')} text={copy(keys.successSubcopy, '')} />
  }
  if (isSuccess) return <Onward wanted={link.destination} message={welcome} />
  if (error && !isOffline) return <UselessLink link={link} reason={error.message} />
  return (
    <BrandedAuthCard
      title={copy(
        keys.loadingHeadline,
        link.isNewcomer
          ? t('confirm.address', 'Confirm your address')
          : t('signIn.title', 'Sign in to {{brand}}', { brand }),
      )}
      text={copy(keys.loadingSubcopy, link.email)}
    >
      <Button variant="primary" size="lg" autoFocus loading={isPending} onClick={() => mutate()}>
        {link.isNewcomer ? t('confirm.confirm', 'Confirm and continue') : t('signIn.submit', 'Sign in')}
      </Button>
      <FormProblem text={isOffline ? wordsOf(t, offlineText) : undefined} />
    </BrandedAuthCard>
  )
}
