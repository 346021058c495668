import { useTranslation } from '~/packages/core/languages/useTranslation'

/** The main button of a page. The one in the header stands back while it is in view. */
export function StartFree() {
  const { t } = useTranslation('site')
  return (
    <a href="/auth/signup" data-main-action className="site-action max-sm:w-full">
      {t('nav.startFree', 'Start free')}
    </a>
  )
}
