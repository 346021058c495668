/*
 * Maps the state of a site to a coloured badge, one early return per state. Whatever is not
 * published, changed or offline ends at the draft badge, which gets no label or variant here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { SiteState } from './sitesData'

/** Whether visitors see a site, and whether they see all of it. */
export function SiteBadge({ state }: { state: SiteState }) {
  const { t } = useTranslation('sites')
  if (state === 'published')
    return <StatusBadge status="published" variant="green" label={t('state.published', 'Published')} />
  if (state === 'changed')
    return <StatusBadge status="changed" variant="amber" label={t('state.changed', 'Changes not published')} />
  if (state === 'offline')
    return <StatusBadge status="offline" variant="neutral" label={t('state.offline', 'Offline')} />
  return <StatusBadge status="draft" />
}
