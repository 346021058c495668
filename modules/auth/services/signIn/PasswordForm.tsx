import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { EmailField } from '~/modules/auth/services/frame/EmailField'
import { isEmail } from '~/packages/core/people/isEmail'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { useAuth } from '~/modules/auth/services/useAuth'
import { Button } from '~/shared/ui/Button'
import { MailedCode } from '~/modules/auth/services/links/MailedCode'
import { PasswordField } from '~/shared/ui/PasswordField'
import { establishedSession } from '~/modules/auth/services/signIn/establishedSession'
import { LoginLoadingScreen } from '~/modules/auth/services/signIn/LoginLoadingScreen'
import { loginStatusMessage } from '~/modules/auth/services/signIn/loginStatus'
import {
  isAddressUnconfirmed,
  needsMailedCode,
  NoSession,
  signInFailure,
} from '~/modules/auth/services/signIn/signInFailure'
import { verifyEmailPath } from '~/modules/auth/services/signIn/unconfirmed'

const selectPassword = () => document.querySelector<HTMLInputElement>('input[name="password"]')?.select()

export function PasswordForm({ email, onEmail }: { email: string; onEmail: (email: string) => void }) {
  const { t } = useTranslation('login')
  const { signIn } = useAuth()
  const navigate = useNavigate()
  const [password, setPassword] = useState('')
  const [isAddressKnown] = useState(email !== '')

  const enter = useMutation({
    mutationFn: async () => {
      const { error } = await signIn(email.trim(), password)
      if (error) throw error
      if (!(await establishedSession())) throw new NoSession()
    },
    meta: { tellsFailure: true },
    onError: (error) => {
      if (isAddressUnconfirmed(error)) return navigate(verifyEmailPath(email.trim()))
      if (signInFailure(error).place === 'password') selectPassword()
    },
  })
  const failure = enter.error && !isAddressUnconfirmed(enter.error) ? signInFailure(enter.error) : undefined
  const told = failure && wordsOf(t, failure.text)
  const status = loginStatusMessage({ isSubmitting: enter.isPending })

  return (
    <RoadForm isReady={isEmail(email) && password !== ''} onSubmit={() => enter.mutate()}>
      {(isTried) => (
        <>
          <EmailField value={email} onChange={onEmail} isTried={isTried} autoFocus={!isAddressKnown} />
          <PasswordField
            size="lg"
            label={t('password', 'Password')}
            name="password"
            autoComplete="current-password"
            autoFocus={isAddressKnown}
            value={password}
            onChange={setPassword}
            problem={
              isTried && !password
                ? t('passwordMissing', 'Type your password')
                : failure?.place === 'password'
                  ? told
                  : undefined
            }
          />
          <Button type="submit" variant="primary" size="lg" loading={enter.isPending}>
            {t('signIn.submit', 'Sign in')}
          </Button>
          <FormProblem text={failure?.place === 'button' ? told : undefined} />
          {needsMailedCode(enter.error) && <MailedCode email={email.trim()} />}
          {status && <LoginLoadingScreen message={wordsOf(t, status)} />}
        </>
      )}
    </RoadForm>
  )
}
