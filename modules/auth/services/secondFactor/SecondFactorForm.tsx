import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { LostFactor } from './LostFactor'
import { SecondFactorFields } from './SecondFactorFields'
import { useSecondFactor } from './useSecondFactor'

/** Stands between the password and the application. The page around it follows the session by itself. */
export function SecondFactorForm({ onVerified }: { onVerified?: () => void }) {
  const { t } = useTranslation('login')
  const signOut = useSignOut()
  const factor = useSecondFactor(() => {
    showToast({ title: t('errors:verified', 'Verified'), text: t('errors:twoFAComplete', '2FA complete.') })
    onVerified?.()
  })
  return (
    <form action={() => void factor.verifyCode(factor.code)} className="grid justify-items-center gap-6">
      <SecondFactorFields factor={factor} />
      <div className="grid w-full gap-3">
        {factor.hasAuthenticator && (
          <Button
            type="submit"
            variant="primary"
            size="lg"
            disabled={factor.code.length !== 6}
            loading={factor.isChecking && !factor.isAskingKey}
          >
            {t('secondFactor.submit', 'Verify')}
          </Button>
        )}
        <Button variant="ghost" size="lg" loading={false} onClick={() => signOut()}>
          {t('secondFactor.leave', 'Sign in as someone else')}
        </Button>
        <p className="text-center text-sm text-muted-foreground">
          <LostFactor />
        </p>
      </div>
    </form>
  )
}
