/*
 * Frames a site from this application's own sites path, passing on the domain, the remaining path
 * and the query of the current route. The sandbox grants neither scripts nor the same origin, so
 * scripts on the page do not run and it cannot reach into the application around it.
 */
import { useParams, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** A published website within the application. Nothing on it reaches us. */
export function ShownSite() {
  const { t } = useTranslation('sites')
  const { domain = '', '*': path = '' } = useParams()
  const [search] = useSearchParams()
  // A question mark is added just when there are parameters: page=2 becomes ?page=2.
  const query = search.size > 0 ? `?${search}` : ''
  return (
    <iframe
      title={t('site.title', 'Website')}
      sandbox="allow-forms allow-popups allow-popups-to-escape-sandbox allow-top-navigation-by-user-activation"
      src={`/sites/${encodeURIComponent(domain)}/${path}${query}`}
      className="h-dvh w-full border-0 bg-white"
    />
  )
}
