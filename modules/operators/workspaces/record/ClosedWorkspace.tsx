/*
 * Offers the ways back for a closed workspace: a strip that explains a suspension and can end it,
 * and a button that restores a deleted one. Both hand the whole workspace record to a mutation
 * from a shared hook and show its pending state, so the calls, logs and refreshes stay in those
 * hooks.
 */
import { CirclePause, RotateCcw } from 'lucide-react'
import { useDeletedActions } from '~/modules/operators/workspaces/deleted/useDeletedActions'
import { useWorkspaceActions } from '~/modules/operators/workspaces/useWorkspaceActions'
import type { WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'

type Props = { workspace: WorkspaceRecord }

/** Why a workspace is closed for its members, since when, and the way to open it again. */
export function SuspendedStrip({ workspace }: Props) {
  const { t } = useTranslation('admin')
  const { reactivate } = useWorkspaceActions()
  // Without the 'workspaces' area an operator still reads the reason and the date, but gets no
  // button.
  const mayChange = opensArea(useOperatorAreas(), 'workspaces')
  // Both fields may be missing: an empty reason gives way to a standard text, and without a date
  // the dot and the time are left out together.
  const { suspension_reason: reason, suspended_at: since } = workspace
  return (
    <div className="mb-4 flex min-h-11 flex-wrap items-center gap-x-2.5 gap-y-1 rounded-md bg-amber-soft py-1.5 ps-3 pe-1.5 text-sm text-amber-text">
      <CirclePause size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1 wrap-anywhere">
        {reason || t('workspaces.noReason', 'Suspended without a reason')}
        {since && (
          <>
            {' · '}
            <Moment value={since} />
          </>
        )}
      </span>
      {mayChange && (
        <Button size="sm" loading={reactivate.isPending} onClick={() => reactivate.mutate(workspace)}>
          {t('workspaces.reactivate', 'Reactivate')}
        </Button>
      )}
    </div>
  )
}

/**
 * Restoring goes by the id of the record, and its name ends up in the log entries.
 */
export function RestoreButton({ workspace }: Props) {
  const { t } = useTranslation('admin')
  // The hook asks for a callback that runs after a purge. Only restore is taken from it here, so
  // the empty function is never called.
  const { restore } = useDeletedActions(() => {})
  return (
    <Button icon={RotateCcw} loading={restore.isPending} onClick={() => restore.mutate(workspace)}>
      {t('deletedWorkspaces.restore', 'Restore')}
    </Button>
  )
}
