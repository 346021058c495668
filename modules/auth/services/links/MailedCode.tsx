import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { backendClient } from '~/packages/db/backendClient'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'

/** For whoever reads their mail on another device. The page around it follows the session by itself. */
export function MailedCode({ email }: { email: string }) {
  const { t } = useTranslation('login')
  const [code, setCode] = useState('')
  const verify = useMutation({
    mutationFn: async (token: string) => {
      const { error } = await backendClient.auth.verifyOtp({ email, token, type: 'email' })
      if (error) throw error
    },
    onError: () => setCode(''),
    meta: { tellsFailure: true },
  })
  const problem = isNetworkFailure(verify.error)
    ? t('offline', 'You are offline. What you typed is still here. Try again in a moment.')
    : t('link.wrongCode', 'That is not the latest code, or it has expired')
  return (
    <div className="grid justify-center">
      <OneTimeCode
        label={t('link.code', 'Or enter the code from the email')}
        value={code}
        onChange={setCode}
        onComplete={(whole) => verify.mutate(whole)}
        disabled={verify.isPending}
        problem={verify.error && !code ? problem : undefined}
      />
    </div>
  )
}
