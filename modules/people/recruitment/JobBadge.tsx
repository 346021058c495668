/*
 * Shows the status of a job ad after jobStatus has read it: "published" gets a green badge with a
 * label of its own, anything else the general badge.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { jobStatus } from './recruitment'

export function JobBadge({ status }: { status: string }) {
  const { t } = useTranslation('recruitment')
  const known = jobStatus(status)
  return known === 'published' ? (
    <StatusBadge status="published" variant="green" label={t('job.published', 'Published')} />
  ) : (
    <StatusBadge status={known} />
  )
}
