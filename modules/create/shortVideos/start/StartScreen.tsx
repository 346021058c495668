import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { PasswordForm } from '~/modules/auth/services/signIn/PasswordForm'
import { SignUpForm } from '~/modules/auth/services/signIn/SignUpForm'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { EmailField } from '~/modules/auth/services/frame/EmailField'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { useAuth } from '~/modules/auth/services/useAuth'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { shortVideosPath } from '~/modules/create/shortVideos/usePostInView'
import { finishAnswers, keepAnswers, keptAnswers } from './answers'
import { checkEmailExists } from './emailCheck'
import { Questions } from './Questions'

type View = 'questions' | 'email' | 'password' | 'forgotten' | 'check-email' | 'account'

/** Where campaigns lead: a few questions, then the way to an account that keeps the answers. */
export function StartScreen() {
  const { t } = useTranslation('glinto')
  const { isAuthenticated, loading } = useAuth()
  usePageTitle(t('nav:shortVideos', 'Short videos'))
  const [view, setView] = useState<View>('questions')
  const [email, setEmail] = useState('')
  const check = useMutation({
    mutationFn: () => checkEmailExists(email.trim()),
    // An open answer leads to the sign-in, from where an account can be made, too.
    onSuccess: ({ emailExists, preCheckSucceeded }) =>
      setView(preCheckSucceeded && !emailExists ? 'account' : 'password'),
  })
  if (loading) return null
  if (isAuthenticated) return <Onward wanted={shortVideosPath} />
  if (view === 'questions') {
    return (
      <main className="min-h-dvh bg-background px-4 pt-6">
        <h1 className="sr-only">{t('nav:shortVideos', 'Short videos')}</h1>
        <Questions
          begun={keptAnswers()}
          onChange={keepAnswers}
          onDone={(wishes) => {
            finishAnswers(wishes)
            setView('email')
          }}
        />
      </main>
    )
  }
  const back = (to: View, words: string) => (
    <p className="text-center text-sm">
      <Button variant="link" onClick={() => setView(to)}>
        {words}
      </Button>
    </p>
  )
  if (view === 'email') {
    return (
      <BrandedAuthCard
        title={t('start.email', 'Your ideas are ready')}
        text={t('start.emailText', 'Give us your email address, so that they stay yours')}
      >
        <RoadForm isReady={isEmail(email)} onSubmit={() => check.mutate()}>
          {(isTried) => (
            <>
              <EmailField value={email} onChange={setEmail} isTried={isTried} autoFocus />
              <Button type="submit" variant="primary" size="lg" loading={check.isPending}>
                {t('ask.next', 'Next')}
              </Button>
            </>
          )}
        </RoadForm>
        {back('questions', t('start.toQuestions', 'Back to the questions'))}
      </BrandedAuthCard>
    )
  }
  if (view === 'account') {
    return (
      <BrandedAuthCard
        title={t('start.account', 'Create your account')}
        text={t('start.accountText', 'We email you a link to confirm your address')}
      >
        <SignUpForm redirect="/email-confirmed" typedEmail={email} />
        {back('password', t('start.toPassword', 'I have an account'))}
      </BrandedAuthCard>
    )
  }
  if (view === 'forgotten' || view === 'check-email') {
    return <ForgottenPassword {...{ view, email, setEmail, setView }} />
  }
  return (
    <BrandedAuthCard
      title={t('start.password', 'Welcome back')}
      text={
        check.data?.emailExists
          ? t('start.passwordText', 'This address has an account already. Sign in to go on.')
          : t('start.signIn', 'Sign in to go on')
      }
    >
      <PasswordForm email={email} onEmail={setEmail} />
      {back('forgotten', t('start.forgotten', 'Forgot password?'))}
      {!check.data?.emailExists && back('account', t('start.toAccount', 'Create an account'))}
    </BrandedAuthCard>
  )
}

type Forgotten = { view: View; email: string; setEmail: (email: string) => void; setView: (view: View) => void }

function ForgottenPassword({ view, email, setEmail, setView }: Forgotten) {
  const { t } = useTranslation('glinto')
  const { resetPassword } = useAuth()
  const send = useMutation({
    mutationFn: async () => {
      const { error } = await resetPassword(email.trim())
      if (error) throw error
    },
    meta: { tellsFailure: true },
    onError: ({ message }) => showToast({ kind: 'error', title: message }),
    onSuccess: () => {
      showToast({ title: t('i18n.passwordResetEmailSent', 'Password reset email sent!') })
      showToast({ kind: 'info', title: t('i18n.tipOnlyTheNewestEmailLink', 'Tip: only the newest email link works.') })
      setView('check-email')
    },
  })
  const isSent = view === 'check-email'
  return (
    <BrandedAuthCard
      title={isSent ? t('start.checkEmail', 'Check your email') : t('start.newPassword', 'Choose a new password')}
      text={
        isSent
          ? t('start.checkEmailText', 'A link to choose a new password is on its way to {{email}}', { email })
          : t('start.newPasswordText', 'We email you a link to set one')
      }
    >
      <RoadForm isReady={isEmail(email)} onSubmit={() => send.mutate()}>
        {(isTried) => (
          <>
            {!isSent && <EmailField value={email} onChange={setEmail} isTried={isTried} autoFocus />}
            <Button type="submit" variant={isSent ? 'secondary' : 'primary'} size="lg" loading={send.isPending}>
              {isSent ? t('start.sendAgain', 'Send it again') : t('start.sendLink', 'Email me a link')}
            </Button>
          </>
        )}
      </RoadForm>
      <p className="text-center text-sm">
        <Button variant="link" onClick={() => setView('password')}>
          {t('start.toSignIn', 'Back to sign-in')}
        </Button>
      </p>
    </BrandedAuthCard>
  )
}
