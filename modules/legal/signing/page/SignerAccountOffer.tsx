import { useMutation } from '@tanstack/react-query'
import { MailCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NewPasswordField } from '~/modules/auth/services/passwords/NewPasswordField'
import { shortestPassword } from '~/modules/auth/services/passwords/passwordStrength'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { showToast } from '~/shared/ui/showToast'
import { mailSignInLink, signUpWithPassword } from './signerAccount'

type Props = { signer: { name: string; email: string }; agreementId: string; onBack: () => void }

/** An account for somebody who has signed: by password or by mail. */
export function SignerAccountOffer({ signer, agreementId, onBack }: Props) {
  const { t } = useTranslation('signing')
  const { email } = signer
  const { values, field, check, isTried } = useForm({ password: '' }, ({ password }) => ({
    password: password.length < shortestPassword && 'short',
  }))
  const [done, setDone] = useState<{ title: string; text: string }>()
  const again = t('tryAgain', 'Please try again.')
  const refuse = (title: string, text: string) => showToast({ kind: 'error', title, text })

  const signUp = useMutation({
    mutationFn: () => signUpWithPassword(signer, agreementId, values.password),
    onSuccess: () =>
      setDone({
        title: t('accountCreated', 'Account created!'),
        text: t('accountCreatedText', 'Please check your email to verify your account.'),
      }),
    onError: (error) => {
      if (error.message.includes('already registered')) {
        return refuse(
          t('accountExists', 'Account exists'),
          t('accountExistsText', 'An account with this email already exists. Please sign in instead.'),
        )
      }
      console.error('Signup error:', error)
      refuse(t('signupFailed', 'Signup failed'), reasonOf(error, again))
    },
    meta: { tellsFailure: true },
  })
  const mail = useMutation({
    mutationFn: (intent: 'signup' | 'signin') =>
      mailSignInLink(signer, { intent, agreementId }, t('linkFailed', 'Failed to send sign-in link.')),
    onSuccess: (_, intent) =>
      setDone(
        intent === 'signup'
          ? {
              title: t('magicLinkSent', 'Magic link sent!'),
              text: t('magicLinkSentText', 'Check your email for a sign-in link.'),
            }
          : {
              title: t('signInLinkSent', 'Sign-in link sent'),
              text: t('signInLinkSentText', 'Check {{email}} for a one-tap sign-in link.', { email }),
            },
      ),
    onError: (error, intent) => {
      console.error(intent === 'signup' ? 'Magic link error:' : 'Sign-in error:', error)
      refuse(t('linkNotSent', 'Failed to send link'), reasonOf(error, again))
    },
    meta: { tellsFailure: true },
  })
  if (done) {
    return (
      <EmptyState icon={MailCheck} {...done} actions={<Button onClick={onBack}>{t('common:back', 'Back')}</Button>} />
    )
  }
  const isBusy = signUp.isPending || mail.isPending
  return (
    <>
      <div className="text-center">
        <h1 className="heading text-2xl">{t('accountTitle', 'Create your account')}</h1>
        <p className="mt-1 text-sm text-muted-foreground wrap-anywhere">{email}</p>
      </div>
      <form
        action={() => {
          if (check()) signUp.mutate()
        }}
        className="grid gap-4"
      >
        <NewPasswordField value={values.password} onChange={field('password').onChange} isTried={isTried} />
        <Button type="submit" size="lg" variant="primary" loading={signUp.isPending} disabled={isBusy}>
          {t('createAccount', 'Create account')}
        </Button>
        <Button
          size="lg"
          icon={MailCheck}
          loading={mail.isPending}
          disabled={isBusy}
          onClick={() => mail.mutate('signup')}
        >
          {t('withoutPassword', 'Without a password: email me a link')}
        </Button>
      </form>
      <p className="flex flex-wrap items-center justify-center gap-x-3 text-sm text-muted-foreground">
        {t('haveAccount', 'You have an account?')}
        <Button variant="link" loading={false} disabled={isBusy} onClick={() => mail.mutate('signin')}>
          {t('signInInstead', 'Sign in by email')}
        </Button>
        <Button variant="link" onClick={onBack}>
          {t('common:back', 'Back')}
        </Button>
      </p>
    </>
  )
}
