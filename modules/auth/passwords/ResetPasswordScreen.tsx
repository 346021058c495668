/*
 * Checks the token of a mailed link and, if it is good, lets the person choose a new password and
 * signs them in. The outer screen turns the check into one of four views: retry, waiting, a link
 * that no longer works, or the form. The form hands the password to useChoosePassword, whose
 * outcome decides between asking for a second-factor code and moving on. After the code, the same
 * password is submitted again, so it has to be kept until then.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { RoadButton } from '~/modules/auth/services/frame/RoadLink'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { SecondFactorForm } from '~/modules/auth/services/secondFactor/SecondFactorForm'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { signInFailure } from '~/modules/auth/services/signIn/signInFailure'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { NewPasswordFields } from '~/modules/auth/services/passwords/NewPasswordFields'
import { newPasswordProblem } from '~/modules/auth/services/passwords/passwordStrength'
import { verifyResetToken } from './resetToken'
import { useChoosePassword } from './useChoosePassword'

export function ResetPasswordScreen() {
  const { t } = useTranslation('login')
  const [query] = useSearchParams()
  // A link without a token is checked too, as an empty one, so it goes through the same views as
  // the rest.
  const token = query.get('token') ?? ''
  const link = useQuery({
    queryKey: ['reset-token', token],
    // The answer is kept with an infinite staleTime, so returning to the tab does not ask again. A
    // different answer halfway would swap the form for another view and lose the typed password.
    queryFn: async () => {
      const { data, error } = await verifyResetToken({ token }, query.get('region'))
      // A reply with neither error nor data becomes an error as well. Whatever reaches link.data
      // is therefore a real answer.
      if (error || !data) throw error ?? new Error('No answer')
      return data
    },
    staleTime: Infinity,
  })
  const title = t('forgotten.title', 'Choose a new password')

  // This means the check itself failed, not that the link is bad. A bad link is a successful
  // answer with valid set to false, handled further down.
  if (link.isError) {
    return (
      <BrandedAuthCard title={title}>
        <ErrorState
          title={t('reset.unchecked', 'Your link could not be checked')}
          text={t('reset.uncheckedText', 'The link still works. Try again in a moment.')}
          onRetry={() => void link.refetch()}
        />
      </BrandedAuthCard>
    )
  }
  // Below this line link.data is certain to be there, since failure and waiting have both
  // returned.
  if (link.isPending) return <BrandedAuthCard title={title} />
  if (!link.data.valid) {
    // One text for each reason the answer can carry; a new reason in that type needs an entry
    // here.
    const reasons = {
      unknown: t('reset.unknown', 'It is incomplete. Copy it from the email again, or ask for a new one.'),
      used: t('reset.used', 'It has already been used. If that was not you, ask for a new one now.'),
      expired: t('reset.expired', 'It was valid for an hour. Ask for a new one.'),
    }
    return (
      <BrandedAuthCard title={t('confirm.useless', 'This link no longer works')} text={reasons[link.data.reason]}>
        <RoadButton to="/auth/forgot-password">{t('confirm.resend', 'Send me a new link')}</RoadButton>
      </BrandedAuthCard>
    )
  }
  return <NewPassword token={token} email={link.data.email} title={title} />
}

/**
 * Holds both entries above the views, so the password outlives the switch to the code form.
 */
function NewPassword({ token, email, title }: { token: string; email: string; title: string }) {
  const { t } = useTranslation('login')
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  // A new attempt clears the last outcome and error. After the code is verified, the password form
  // is thus back with its button loading until the second attempt ends, and an error would show
  // there.
  const { choosePassword, data: outcome, error, isPending } = useChoosePassword(token)

  if (outcome === 'done') return <Onward />
  // By now the link has been spent. The second choosePassword skips it, finds a session that no
  // longer awaits a code and saves the password.
  if (outcome === 'needs code') {
    return (
      <BrandedAuthCard
        title={t('secondFactor.title', 'Enter your code')}
        text={t('secondFactor.beforePassword', 'It proves that it is really you.')}
      >
        <SecondFactorForm onVerified={() => choosePassword(password)} />
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard title={title} text={email}>
      <RoadForm isReady={!newPasswordProblem(password, repeated)} onSubmit={() => choosePassword(password)}>
        {(isTried) => (
          <>
            {/* Password managers file the new password under this address. */}
            <input type="email" autoComplete="username" value={email} readOnly hidden />
            <NewPasswordFields
              {...{ password, repeated, isTried }}
              onPassword={setPassword}
              onRepeated={setRepeated}
              autoFocus
            />
            <Button type="submit" variant="primary" size="lg" loading={isPending}>
              {t('reset.submit', 'Save and sign in')}
            </Button>
            <FormProblem text={error ? wordsOf(t, signInFailure(error).text) : undefined} />
          </>
        )}
      </RoadForm>
    </BrandedAuthCard>
  )
}
