/*
 * Takes an email address and has a link for a new password mailed to it. The form and the
 * confirmation share one component: as soon as the mutation succeeds, the confirmation takes the
 * place of the form. The typed address lives above both views, so it also goes along on the way
 * back to sign-in.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { EmailField } from '~/modules/auth/services/frame/EmailField'
import { isEmail } from '~/packages/core/people/isEmail'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { RoadLink, useTypedEmail } from '~/modules/auth/services/frame/RoadLink'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { SendAgain } from '~/modules/auth/services/links/SendAgain'
import { useAuth } from '~/modules/auth/services/useAuth'
import { linkProblem } from '~/modules/auth/services/links/welcomeLink'
import { Button } from '~/shared/ui/Button'

export function ForgotPasswordScreen() {
  const { t } = useTranslation('login')
  const { resetPassword } = useAuth()
  // What useTypedEmail gives is only the starting value; later typing changes this state alone.
  const [email, setEmail] = useState(useTypedEmail())
  const address = email.trim()
  // Serves the first send and SendAgain alike. The second calls it directly, past the mutation, so
  // a repeat leaves send.isSuccess as it is and the confirmation stays in view.
  const mailLink = async () => {
    const { error } = await resetPassword(address)
    // resetPassword hands its error back as a value. Without this throw the mutation would count
    // as a success and the confirmation would appear though nothing was sent.
    if (error) throw error
  }
  const send = useMutation({ mutationFn: mailLink, meta: { tellsFailure: true } })
  const back = (
    <p className="text-center text-sm">
      <RoadLink to="/auth/login" email={email}>
        {t('forgotten.back', 'Back to sign-in')}
      </RoadLink>
    </p>
  )
  // The text says "if" on purpose of wording: it does not tell whether the address has an account.
  if (send.isSuccess) {
    return (
      <BrandedAuthCard
        title={t('link.sent', 'Check your email')}
        text={t('forgotten.sentTo', 'If {{email}} has an account, a link to choose a new password is on its way.', {
          email: address,
        })}
      >
        <SendAgain onAgain={mailLink} />
        {back}
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('forgotten.title', 'Choose a new password')}
      text={t('forgotten.text', 'We email you a link to set one.')}
    >
      <RoadForm isReady={isEmail(email)} onSubmit={() => send.mutate()}>
        {(isTried) => (
          <>
            <EmailField value={email} onChange={setEmail} isTried={isTried} autoFocus />
            <Button type="submit" variant="primary" size="lg" loading={send.isPending}>
              {t('link.send', 'Email me a link')}
            </Button>
            <FormProblem text={send.error ? wordsOf(t, linkProblem(send.error)) : undefined} />
          </>
        )}
      </RoadForm>
      {back}
    </BrandedAuthCard>
  )
}
