import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useHasSession } from './useHasSession'

/** The main button of a page. The one in the header stands back while it is in view. */
export function StartFree() {
  const { t } = useTranslation('site')
  const hasSession = useHasSession()
  return (
    <a href={hasSession ? '/home' : '/auth/signup'} data-main-action className="site-action max-sm:w-full">
      {hasSession ? t('nav.open', 'Open Zorvex') : t('nav.startFree', 'Start free')}
    </a>
  )
}
