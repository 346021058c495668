import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { Button } from '~/shared/ui/Button'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { showToast } from '~/shared/ui/showToast'
import { LostSession, verifyTotpCode } from './totp'

/** Asks for the digits of the person's authenticator. The page around it follows the session by itself. */
export function SecondFactorForm({ onVerified }: { onVerified?: () => void }) {
  const { t } = useTranslation('login')
  const signOut = useSignOut()
  const [code, setCode] = useState('')
  const verify = useMutation({
    mutationFn: verifyTotpCode,
    meta: { tellsFailure: true },
    onSuccess: () => {
      showToast({ title: t('errors:verified', 'Verified'), text: t('errors:twoFAComplete', '2FA complete.') })
      onVerified?.()
    },
    onError: async (error) => {
      setCode('')
      if (!(error instanceof LostSession)) return
      showToast({
        kind: 'error',
        title: t('errors:verificationFailed', 'Verification failed'),
        text: t('errors:sessionErrorDesc', 'Could not establish session. Please try again.'),
      })
      await signOut()
    },
  })
  const problem = !verify.error
    ? undefined
    : isNetworkFailure(verify.error)
      ? t('offline', 'You are offline. What you typed is still here. Try again in a moment.')
      : verify.error.message || t('errors:invalidCode', 'Invalid code. Try again.')

  return (
    <form action={() => verify.mutate(code)} className="grid justify-items-center gap-6">
      <OneTimeCode
        label={t('secondFactor.code', 'Code from your authenticator app')}
        hideLabel
        autoFocus
        value={code}
        onChange={setCode}
        onComplete={(whole) => verify.mutate(whole)}
        problem={code ? undefined : problem}
      />
      <div className="grid w-full gap-3">
        <Button type="submit" variant="primary" size="lg" disabled={code.length !== 6} loading={verify.isPending}>
          {t('secondFactor.submit', 'Verify')}
        </Button>
        <Button variant="ghost" size="lg" onClick={() => void signOut()}>
          {t('secondFactor.leave', 'Sign in as someone else')}
        </Button>
      </div>
    </form>
  )
}
