/*
 * Shows the source of a page or folder, the time of its last run and, for those who may
 * contribute, a button that runs it again. The run comes from sourceQuery, which looks again by
 * itself while the run is under way, so the button's state follows without help from here.
 */
import { useQuery } from '@tanstack/react-query'
import { RotateCw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { safeLink } from '~/shared/ui/safeLink'
import { isRunning, nameOf } from './runs'
import { sourceQuery } from './runsData'
import { useIngestAgain } from './useIngestAgain'

type Props = {
  /** As pages and folders keep it. */
  source: string
  /** Where a page stands there. */
  url?: string | null
}

/** Where pages of the wiki were brought over from, and when last. */
export function Origin({ source, url }: Props) {
  const { t } = useTranslation('kb')
  const { data: run } = useQuery(sourceQuery(useWorkspaceId(), source))
  const again = useIngestAgain()
  const canRefresh = useModuleAccess().canAccess('knowledge', 'contribute')
  // Covers both loading and a source without any run.
  if (!run) return null
  // isPending bridges the time until the new run is read; isRunning also covers a run that was
  // begun elsewhere.
  const isUnderWay = again.isPending || isRunning(run)
  // The page's own url wins. Without one only a website run has a link, since its source is the
  // address itself; for other kinds the name stands as plain text.
  const address = safeLink(url ?? (run.kind === 'website' ? source : undefined))
  const name = nameOf(run)
  return (
    <p className="flex min-h-7 flex-wrap items-center gap-x-2 text-xs text-muted-foreground">
      <span>{t('origin.from', 'Imported from')}</span>
      {address ? (
        <a href={address} target="_blank" rel="noreferrer" className="font-medium text-primary-text hover:underline">
          {name}
        </a>
      ) : (
        <span className="font-medium">{name}</span>
      )}
      <Moment value={run.created_at} />
      {canRefresh && (
        <Button size="xs" variant="ghost" icon={RotateCw} loading={isUnderWay} onClick={() => again.begin(run)}>
          {t('origin.refresh', 'Refresh')}
        </Button>
      )}
    </p>
  )
}
