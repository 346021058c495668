import { isAuthApiError } from '@supabase/supabase-js'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useBackendAuth } from '~/packages/core/identity/useBackendAuth'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { showToast } from '~/shared/ui/showToast'
import { factorsOf, LostSession, proveSecondFactor } from './proveSecondFactor'

/** Asks for whatever second factor the signed-in person has. */
export function useSecondFactor(onVerified?: () => void) {
  const { t } = useTranslation('login')
  // What is said once the code is checked has to be here by then: nothing draws those words before.
  useTextsReady('errors')
  const signOut = useSignOut()
  const { session } = useBackendAuth()
  const [code, setCode] = useState('')
  const proof = useMutation({
    mutationFn: (digits: string | undefined) => proveSecondFactor(digits),
    meta: { tellsFailure: true },
    onSuccess: onVerified,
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
  const problem = !proof.error
    ? undefined
    : isNetworkFailure(proof.error)
      ? t('offline', 'You are offline. What you typed is still here. Try again in a moment.')
      : isAuthApiError(proof.error) && proof.error.code === 'mfa_verification_failed'
        ? t('errors:invalidCode', 'Invalid code. Try again.')
        : proof.error.message
  return {
    code,
    setCode,
    hasKey: factorsOf(session, 'webauthn').length > 0,
    hasAuthenticator: factorsOf(session, 'totp').length > 0,
    problem: code ? undefined : problem,
    isChecking: proof.isPending,
    isAskingKey: proof.isPending && proof.variables === undefined,
    verifyCode: (digits: string) => digits.length === 6 && proof.mutate(digits),
    askKey: () => proof.mutate(undefined),
  }
}

export type SecondFactor = ReturnType<typeof useSecondFactor>
