/*
 * Stands where openPage finds no page for an address, and offers ways to go on: the search from
 * SitePlace, the home page, the application or its sign-in, and the product pages. Links within
 * the website are SiteLinks, which keep the language and do not load the document again. The
 * addresses /home and /auth/login are plain anchors, so the browser loads a new document for them.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MODULE_CATEGORY_SLUGS, MODULE_LANDINGS } from './data/products'
import { useHasSession } from './frame/useHasSession'
import { SiteLink, useSitePlace } from './SitePlace'

export function UnknownSitePage() {
  const { t } = useTranslation('site')
  const { openSearch } = useSitePlace()
  // Decides address and words of the last link together, so that they agree: with a session it
  // leads to /home, without one to /auth/login with the words 'Sign in'.
  const hasSession = useHasSession()
  return (
    <section className="site-edge py-24">
      <h1 className="site-title">{t('errors.notFound', 'Page not found')}</h1>
      <p className="site-text mt-6 text-muted-foreground">
        {t('errors.notFoundText', 'It has moved, or the address is incomplete.')}
      </p>
      <p className="mt-8 flex flex-wrap items-center gap-6">
        <button type="button" data-main-action className="site-action" onClick={openSearch}>
          {t('errors.search', 'Search the website')}
        </button>
        <SiteLink to="/" className="site-link">
          {t('errors.home', 'Go to the home page')}
        </SiteLink>
        <a href={hasSession ? '/home' : '/auth/login'} className="site-link">
          {hasSession ? t('nav.open', 'Open Zorvex') : t('errors.signIn', 'Sign in')}
        </a>
      </p>
      <nav
        aria-label={t('aria.productModules', 'Product modules')}
        className="mt-16 flex flex-wrap gap-x-8 gap-y-3 border-t pt-8"
      >
        {MODULE_LANDINGS.map(({ slug, label }) => (
          <SiteLink key={slug} to={`/products/${MODULE_CATEGORY_SLUGS[slug]}`} className="site-name hover:underline">
            {label}
          </SiteLink>
        ))}
      </nav>
    </section>
  )
}
