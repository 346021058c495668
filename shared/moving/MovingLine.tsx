import { useQueryClient } from '@tanstack/react-query'
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useEffect } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import { Progress } from '~/shared/ui/Progress'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { isUnderWay } from './migration'
import { forgetLegacyWorkspaces, migrationStatusQuery } from './migrationData'
import { useActiveMigrationId } from './useActiveMigrationId'

/** How far an old workspace is on its way here, on every page. A click tells more. */
export function MovingLine({ running }: { running: string | undefined }) {
  const { t } = useTranslation('migration')
  const { formatNumber } = useLocaleFormat()
  const queryClient = useQueryClient()
  const userId = useUserId()
  const watched = useActiveMigrationId()
  const id = watched ?? running ?? ''
  const { data: move } = useSharedQuery(migrationStatusQuery(id), id !== '')
  const hasArrived = move?.status === 'completed'
  useEffect(() => {
    // It opens from the switcher now, and is no longer locked there.
    if (!hasArrived) return
    forgetLegacyWorkspaces(userId)
    for (const list of ['workspaces', 'legacy-workspaces']) void queryClient.invalidateQueries({ queryKey: [list] })
  }, [hasArrived, queryClient, userId])

  if (!move || (!watched && !isUnderWay(move.status)) || move.status === 'cancelled') return null
  const { workspaceName: name = 'Glimmora', importedAssets, failedAssets, totalAssets } = move
  const done = importedAssets + failedAssets
  const words = () => {
    if (hasArrived) return t('line.arrived', '{{name}} has arrived', { name })
    if (move.status === 'failed') return t('line.failed', '{{name}} could not be brought over', { name })
    if (totalAssets === 0) return t('line.begins', '{{name}} is on its way', { name })
    const count = { done: formatNumber(done), total: formatNumber(totalAssets) }
    return t('line.files', '{{name}}: {{done}} of {{total}} files', { name, ...count })
  }
  const Sign = hasArrived ? CircleCheck : TriangleAlert
  return (
    <Link
      to={`/auth/migrate?migrationId=${id}`}
      title={words()}
      className="touch-target relative flex h-6 min-w-0 items-center gap-1.5 rounded-full px-2 text-xs font-medium hover:bg-hover"
    >
      {isUnderWay(move.status) ? (
        <Progress variant="ring" label={name} value={totalAssets > 0 ? done / totalAssets : undefined} />
      ) : (
        <Sign size={14} aria-hidden className="shrink-0" />
      )}
      <span className="tnum max-w-72 truncate max-md:sr-only">{words()}</span>
    </Link>
  )
}
