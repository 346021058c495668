import { KeyRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { Problem } from '~/shared/ui/Problem'
import type { SecondFactor } from './useSecondFactor'

/** The digits of an authenticator, a security key, or the choice between them. */
export function SecondFactorFields({ factor }: { factor: SecondFactor }) {
  const { t } = useTranslation('login')
  const { code, setCode, verifyCode, askKey, problem, hasAuthenticator, hasKey } = factor
  return (
    <>
      {hasAuthenticator && (
        <OneTimeCode
          label={t('secondFactor.code', 'Code from your authenticator app')}
          hideLabel
          autoFocus
          value={code}
          onChange={setCode}
          onComplete={verifyCode}
          problem={problem}
        />
      )}
      {hasKey && (
        <div className="grid gap-1.5">
          <Button
            icon={KeyRound}
            size="lg"
            variant={hasAuthenticator ? 'secondary' : 'primary'}
            autoFocus={!hasAuthenticator}
            loading={factor.isAskingKey}
            disabled={factor.isChecking}
            onClick={askKey}
          >
            {t('secondFactor.useKey', 'Use your security key')}
          </Button>
          {!hasAuthenticator && problem && <Problem size="sm">{problem}</Problem>}
        </div>
      )}
    </>
  )
}
