import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { LostFactor } from './LostFactor'
import { SecondFactorFields } from './SecondFactorFields'
import { useSecondFactor } from './useSecondFactor'

type Props = {
  /** What the proof is for: "Then your password changes". */
  text: string
  onVerified: () => void
  onClose: () => void
}

/** Asks before something that whoever sits at an open page must not do. Closing it changes nothing. */
export function SecondFactorDialog({ text, onVerified, onClose }: Props) {
  const { t } = useTranslation('login')
  const factor = useSecondFactor(onVerified)
  return (
    <Dialog
      size="sm"
      title={
        factor.hasAuthenticator
          ? t('secondFactor.title', 'Enter your code')
          : t('secondFactor.keyTitle', 'Use your security key')
      }
      text={text}
      onClose={onClose}
      action={
        factor.hasAuthenticator
          ? {
              label: t('secondFactor.submit', 'Verify'),
              onClick: () => void factor.verifyCode(factor.code),
              disabled: factor.code.length !== 6,
              loading: factor.isChecking,
            }
          : undefined
      }
    >
      <div className="grid justify-items-start gap-4">
        <SecondFactorFields factor={factor} />
        <p className="text-sm text-muted-foreground">
          <LostFactor />
        </p>
      </div>
    </Dialog>
  )
}
