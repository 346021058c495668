import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { verifyCopyKeys } from '~/modules/auth/services/flows/flowCopyKeys'
import { useActiveFlow } from '~/modules/auth/services/flows/FlowProvider'
import { useFlowCopy } from '~/modules/auth/services/flows/useFlowCopy'
import { Button } from '~/shared/ui/Button'
import { resendVerificationEmail } from './resendVerification'
import { MailedCode } from '~/modules/auth/services/links/MailedCode'
import { SendAgain } from '~/modules/auth/services/links/SendAgain'

type Props = { email: string; invitationPath?: string }

export function CheckEmailScreen({ email, invitationPath }: Props) {
  const { t } = useTranslation('signup')
  const navigate = useNavigate()
  const brand = useSearchParams()[0].get('brand')
  const copy = useFlowCopy()
  const keys = verifyCopyKeys(useActiveFlow().variant ?? 'signup')
  return (
    <BrandedAuthCard
      title={copy(keys.headline, t('checkEmailVerify', 'Check your email to verify your account'))}
      text={copy(
        keys.subcopy,
        t('verificationSent', 'We sent a link to {{email}}. Open it, and this page continues by itself.', { email }),
        { email },
      )}
    >
      <MailedCode email={email} />
      <SendAgain
        label={copy(keys.resend, t('login:link.again', 'Send it again'))}
        onAgain={() => resendVerificationEmail(email, brand)}
        sentAgain={t('verificationSentAgain', 'A new verification email has been sent. Please check your inbox.')}
      />
      {invitationPath && (
        <Button size="lg" onClick={() => void navigate(invitationPath)}>
          {t('backToInvitation', 'Back to Invitation')}
        </Button>
      )}
      <p className="text-center text-sm">
        <RoadLink to="/auth/signup">{t('otherAddress', 'Use another address')}</RoadLink>
      </p>
    </BrandedAuthCard>
  )
}
