import { useTranslation } from '~/packages/core/languages/useTranslation'

const look = 'touch-target relative text-muted-foreground hover:text-foreground hover:underline'

/** What everybody can read before they have an account. The website has a document of its own. */
export function PolicyLinks() {
  const { t } = useTranslation('signup')
  return (
    <>
      <a href="/terms" className={look}>
        {t('terms', 'Terms')}
      </a>
      <a href="/privacy" className={look}>
        {t('privacyPolicy', 'Privacy policy')}
      </a>
    </>
  )
}
