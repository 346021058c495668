/*
 * Renders the foot of the sign-in pages: language choice, help, policies and, depending on the
 * brand's config, a website link and a credit line. The language choice loads on its own inside a
 * Suspense with no fallback, so the other links show without waiting for it.
 */
import { Suspense } from 'react'
import offered from '~/locales/offered.json'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { languageOfTag } from '~/packages/core/languages/formats'
import { availableLanguages } from '~/packages/core/languages/loadLanguage'
import { PolicyLinks } from './PolicyLinks'
import { RoadLink } from './RoadLink'
import { useSignInBrand } from './useSignInBrand'

const LanguageChoice = lazyPart(() => import('~/shared/languages/LanguageChoice').then((file) => file.LanguageChoice))

/**
 * A language that the website does not list leads to the English pages: with only 'en' and 'de'
 * listed, 'de' gives '/de' and 'fr' gives '/en'.
 */
const websiteIn = (language: string) => (offered.website.includes(language) ? `/${language}` : '/en')

export function AuthFoot() {
  const { t, i18n } = useTranslation('login')
  // The website link depends on the brand's name and the credit line on a flag, so either can show
  // without the other.
  const { name, showPoweredBy } = useSignInBrand().config
  return (
    <footer className="flex min-h-14 flex-wrap items-center justify-center gap-x-4 gap-y-2 pb-4 text-sm pointer-coarse:gap-y-5">
      {availableLanguages().length > 0 && (
        <Suspense fallback={null}>
          <LanguageChoice />
        </Suspense>
      )}
      <RoadLink to="/auth/help" isQuiet>
        {t('help.link', 'Help')}
      </RoadLink>
      <PolicyLinks />
      {name === 'Zorvex' && (
        // The website has a document of its own.
        <a
          href={websiteIn(languageOfTag(i18n.language))}
          className="touch-target relative text-muted-foreground hover:text-foreground hover:underline"
        >
          {t('aboutProduct', 'About Zorvex')}
        </a>
      )}
      {showPoweredBy && <span className="text-muted-foreground">{t('poweredBy', 'Powered by Zorvex')}</span>}
    </footer>
  )
}
