import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { sendWelcomeMagicLink } from '~/modules/auth/services/links/welcomeLink'
import { MailedCode } from '~/modules/auth/services/links/MailedCode'
import { Onward } from '~/modules/auth/services/signIn/Onward'
import { useAuth } from '~/modules/auth/services/useAuth'
import { SendAgain } from '~/modules/auth/services/links/SendAgain'
import { WelcomeLinkForm } from '~/modules/auth/services/links/WelcomeLinkForm'

export function SignInLinkScreen() {
  const { t } = useTranslation('login')
  const [query] = useSearchParams()
  const { user } = useAuth()
  const [sentTo, setSentTo] = useState<string>()
  const brand = query.get('brand') ?? 'zorvex'
  const wanted = query.get('redirect')
  const back = (
    <p className="text-center text-sm">
      <RoadLink to="/auth/login" email={sentTo}>
        {t('link.usePassword', 'Sign in with a password')}
      </RoadLink>
    </p>
  )
  // By the code from the mail.
  if (sentTo && user) return <Onward wanted={wanted} />
  if (sentTo) {
    return (
      <BrandedAuthCard
        title={t('link.sent', 'Check your email')}
        text={t('link.sentTo', 'We sent a link to {{email}}. It signs you in once, within 15 minutes.', {
          email: sentTo,
        })}
      >
        <MailedCode email={sentTo} />
        <SendAgain onAgain={() => sendWelcomeMagicLink(sentTo, brand, wanted)} />
        {back}
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('link.title', 'Sign in by email')}
      text={t('link.text', 'We email you a link that signs you in without a password.')}
    >
      <WelcomeLinkForm brand={brand} wanted={wanted} onSent={setSentTo} />
      {back}
    </BrandedAuthCard>
  )
}
