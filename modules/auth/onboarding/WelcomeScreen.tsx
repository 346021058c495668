/*
 * Greets people who have no account yet and offers a sign-in link by mail, a provider or a
 * password. The address of the page carries `brand` and `redirect`, which are passed on to every
 * request for a link. Once a link is sent, `sentTo` is set and the same component shows the notice
 * with a way to send it again.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { SendAgain } from '~/modules/auth/services/links/SendAgain'
import { WelcomeLinkForm } from '~/modules/auth/services/links/WelcomeLinkForm'
import { ProviderButtons } from '~/modules/auth/services/signIn/ProviderButtons'
import { offerReturnPath } from '~/modules/auth/services/signIn/providerSignIn'
import { keepOnboardingBrand } from '~/modules/auth/services/signIn/signupBrand'
import { sendWelcomeMagicLink } from '~/modules/auth/services/links/welcomeLink'
import { useBrandConfig } from '~/packages/core/brand/useBrandConfig'

/** The first page of a brand for people without an account: an address is enough. */
export function WelcomeScreen() {
  const { t } = useTranslation('onboarding')
  const [query] = useSearchParams()
  // Undefined means that the form is shown. The address is kept because sending again needs it.
  const [sentTo, setSentTo] = useState<string>()
  // The fallback serves the texts and the links. Where it matters whether a brand was really
  // named, the query is asked again.
  const brand = query.get('brand') ?? 'zorvex'
  const wanted = query.get('redirect')
  const { name, welcome } = useBrandConfig(brand).config
  // Called after the link is sent. It hands on the brand as the address gives it, so null rather
  // than the fallback when none is named.
  const waitForLink = (email: string) => {
    keepOnboardingBrand(query.get('brand'))
    setSentTo(email)
  }

  if (sentTo) {
    return (
      <BrandedAuthCard
        title={t('login:link.sent', 'Check your email')}
        text={t('login:link.sentTo', 'We sent a link to {{email}}. It signs you in once, within 15 minutes.', {
          email: sentTo,
        })}
      >
        <SendAgain onAgain={() => sendWelcomeMagicLink(sentTo, brand, wanted)} />
      </BrandedAuthCard>
    )
  }
  // The way back for a provider sign-in that has no `redirect`. The brand is encoded because it
  // becomes part of a query: `a&b` gives `/auth/onboarding?brand=a%26b`, where a bare `&` would
  // cut it short.
  const here = query.get('brand') ? `/auth/onboarding?brand=${encodeURIComponent(brand)}` : '/auth/onboarding'
  return (
    <BrandedAuthCard
      title={welcome?.headline ?? t('welcome.title', 'Begin with {{brand}}', { brand: name })}
      text={welcome?.subtitle ?? t('welcome.text', 'Just your email address. We send you a link that signs you in.')}
    >
      {welcome && (
        <ul className="mx-auto grid gap-2 text-sm">
          {welcome.bullets.map((point) => (
            <li key={point} className="flex items-start gap-2">
              <Check size={16} aria-hidden className="mt-0.5 shrink-0 text-primary-text" />
              {point}
            </li>
          ))}
        </ul>
      )}
      <ProviderButtons onLeave={() => offerReturnPath(wanted ?? here)} />
      <WelcomeLinkForm brand={brand} wanted={wanted} action={welcome?.primaryCta} onSent={waitForLink} />
      <p className="text-center text-sm">
        <RoadLink to="/auth/login">
          {welcome?.secondaryCta || t('login:link.usePassword', 'Sign in with a password')}
        </RoadLink>
      </p>
    </BrandedAuthCard>
  )
}
