import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { Button } from '~/shared/ui/Button'
import { resendConfirmLink, resendProblem, type ConfirmLink } from './confirmLink'

type Props = {
  link: ConfirmLink
  /** Why it cannot be used, in a sentence. */
  reason: string
}

/** For a link that was used or has run out: mails a new one. */
export function UselessLink({ link, reason }: Props) {
  const { t } = useTranslation('login')
  const resend = useMutation({ mutationFn: () => resendConfirmLink(link), meta: { tellsFailure: true } })
  if (resend.isSuccess) {
    return (
      <BrandedAuthCard
        title={t('link.sent', 'Check your email')}
        text={t('confirm.resent', 'A new link is on its way to {{email}}.', { email: link.email })}
      />
    )
  }
  return (
    <BrandedAuthCard title={t('confirm.useless', 'This link no longer works')} text={reason}>
      {link.email && (
        <Button variant="primary" size="lg" autoFocus loading={resend.isPending} onClick={() => resend.mutate()}>
          {t('confirm.resend', 'Send me a new link')}
        </Button>
      )}
      <FormProblem text={resend.error ? wordsOf(t, resendProblem(resend.error)) : undefined} />
      <p className="text-center text-sm">
        <RoadLink to="/auth/login" email={link.email}>
          {t('link.usePassword', 'Sign in with a password')}
        </RoadLink>
      </p>
    </BrandedAuthCard>
  )
}
