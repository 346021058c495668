import { confirmCopyKeys } from '~/modules/auth/services/flows/flowCopyKeys'
import { useActiveFlow } from '~/modules/auth/services/flows/FlowProvider'
import { useFlowCopy } from '~/modules/auth/services/flows/useFlowCopy'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { useSignInBrand } from '~/modules/auth/services/frame/useSignInBrand'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

type Link = { isNewcomer: boolean; email: string }

/** The words of a flow for the page where mailed links lead. */
export function useConfirmCopy({ isNewcomer, email }: Link) {
  const copy = useFlowCopy()
  const keys = confirmCopyKeys(useActiveFlow().variant ?? (isNewcomer ? 'signup' : 'login'))
  const brand = useSignInBrand().config.name
  const say = (key: keyof typeof keys, usual: string) => copy(keys[key], usual, { email, brand })
  return { say, brand }
}

type Props = { link: Link; isPending?: boolean; problem?: string; onConfirm?: () => void }

/** Asks before a link is used up. */
export function ConfirmQuestion({ link, isPending = false, problem, onConfirm }: Props) {
  const { t } = useTranslation('login')
  const { say, brand } = useConfirmCopy(link)
  const usual = link.isNewcomer
    ? t('confirm.address', 'Confirm your address')
    : t('signIn.title', 'Sign in to {{brand}}', { brand })
  return (
    <BrandedAuthCard title={say('loadingHeadline', usual)} text={say('loadingSubcopy', link.email)}>
      <Button variant="primary" size="lg" autoFocus loading={isPending} onClick={onConfirm}>
        {link.isNewcomer ? t('confirm.confirm', 'Confirm and continue') : t('signIn.submit', 'Sign in')}
      </Button>
      <FormProblem text={problem} />
    </BrandedAuthCard>
  )
}

/** What a preview says once the link worked. */
export function ConfirmDone({ link }: { link: Link }) {
  const { t } = useTranslation('login')
  const { say } = useConfirmCopy(link)
  return (
    <BrandedAuthCard
      title={say('successHeadline', '') || t('confirm.done', 'You are signed in')}
      text={say('successSubcopy', '')}
    />
  )
}
