import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { SendAgain } from '~/modules/auth/services/links/SendAgain'
import { WelcomeLinkForm } from '~/modules/auth/services/links/WelcomeLinkForm'
import { ProviderButtons } from '~/modules/auth/services/signIn/ProviderButtons'
import { offerReturnPath } from '~/modules/auth/services/signIn/providerSignIn'
import { keepOnboardingBrand } from '~/modules/auth/services/signIn/signupBrand'
import { sendWelcomeMagicLink } from '~/modules/auth/services/links/welcomeLink'
import { resolveBrandPresentation } from '~/packages/core/hosts/brandPresentation'
import { backendClient } from '~/packages/db/backendClient'

/** What the brand says to newcomers, where operators have written something. */
const welcomeQuery = (brand: string) => ({
  queryKey: ['brand-welcome', brand],
  queryFn: async () => {
    const brands = backendClient.from('brand_registry').select('welcome_headline, welcome_subtitle, welcome_bullets')
    return (await brands.eq('slug', brand).eq('is_active', true).maybeSingle().throwOnError()).data
  },
})

/** The first page of a brand for people without an account: an address is enough. */
export function WelcomeScreen() {
  const { t } = useTranslation('onboarding')
  const [query] = useSearchParams()
  const [sentTo, setSentTo] = useState<string>()
  const brand = query.get('brand') ?? 'zorvex'
  const wanted = query.get('redirect')
  const { data: words } = useQuery(welcomeQuery(brand))
  const { name } = resolveBrandPresentation(brand)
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
  const here = query.get('brand') ? `/auth/onboarding?brand=${encodeURIComponent(brand)}` : '/auth/onboarding'
  return (
    <BrandedAuthCard
      title={words?.welcome_headline || t('welcome.title', 'Begin with {{brand}}', { brand: name })}
      text={
        words?.welcome_subtitle || t('welcome.text', 'Just your email address. We send you a link that signs you in.')
      }
    >
      <ProviderButtons onLeave={() => offerReturnPath(wanted ?? here)} />
      <WelcomeLinkForm brand={brand} wanted={wanted} onSent={waitForLink} />
      <p className="text-center text-sm">
        <RoadLink to="/auth/login">{t('login:link.usePassword', 'Sign in with a password')}</RoadLink>
      </p>
    </BrandedAuthCard>
  )
}
