import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { portalQuery } from '~/modules/brand/portals/portalsData'
import { useObservable } from '~/shared/editor/observable'
import { usePortalEditor } from './portalEditor'

/** Below a value that visitors meet as it was until the portal is published anew. */
export function AtPublishing({ name }: { name: 'slug' | 'audience_mode' }) {
  const { t } = useTranslation('portals')
  const { id, content } = usePortalEditor()
  const { data: stored } = useQuery(portalQuery(id))
  const value = useObservable(content)[name]
  if (stored?.status !== 'published' || value === stored.present[name]) return null
  return (
    <p aria-live="polite" className="mt-1 text-xs text-amber-text">
      {t('builder.atPublishing', 'Visitors see this after “Publish changes”')}
    </p>
  )
}
