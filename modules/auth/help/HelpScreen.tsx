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
import { signInFailure } from '~/modules/auth/services/signIn/signInFailure'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Textarea } from '~/shared/ui/Textarea'

function askSupport(email: string, question: string) {
  return callFunction('submit-support-ticket', {
    subject: `Cannot sign in: ${email}`,
    comment: `${question}\n\n${email}`,
    type: 'sign_in',
    user_locale: navigator.language,
    session_info: { page_url: location.origin + location.pathname, user_agent: navigator.userAgent },
  })
}

/** For whoever does not get in: a word to the people who run the platform. */
export function HelpScreen() {
  const { t } = useTranslation('login')
  const [email, setEmail] = useState(useTypedEmail())
  const [question, setQuestion] = useState('')
  const ask = useMutation({ mutationFn: () => askSupport(email.trim(), question.trim()), meta: { tellsFailure: true } })
  const back = (
    <p className="text-center text-sm">
      <RoadLink to="/auth/login" email={email}>
        {t('forgotten.back', 'Back to sign-in')}
      </RoadLink>
    </p>
  )
  if (ask.isSuccess) {
    return (
      <BrandedAuthCard
        title={t('help.sent', 'Your question has arrived')}
        text={t('help.answer', 'We will answer at {{email}}.', { email })}
      >
        {back}
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('help.title', 'Help with signing in')}
      text={t('help.text', 'Tell us what happens when you try.')}
    >
      <RoadForm isReady={isEmail(email) && question.trim() !== ''} onSubmit={() => ask.mutate()}>
        {(isTried) => (
          <>
            <EmailField value={email} onChange={setEmail} isTried={isTried} autoFocus />
            <Textarea
              size="lg"
              label={t('help.question', 'What goes wrong?')}
              value={question}
              onChange={setQuestion}
              problem={isTried && !question.trim() ? t('help.missing', 'A sentence is enough') : undefined}
            />
            <Button type="submit" variant="primary" size="lg" loading={ask.isPending}>
              {t('help.submit', 'Ask for help')}
            </Button>
            <FormProblem text={ask.error ? wordsOf(t, signInFailure(ask.error).text) : undefined} />
          </>
        )}
      </RoadForm>
      {back}
    </BrandedAuthCard>
  )
}
