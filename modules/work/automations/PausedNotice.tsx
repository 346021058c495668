/*
 * Looks up the pauses that concern the current workspace and shows a notice while there is at
 * least one.
 */
import { useQuery } from '@tanstack/react-query'
import { CirclePause } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/**
 * A row without a `workspace_id` applies to every workspace, so it is fetched beside the
 * workspace's own.
 */
const pauseQuery = (workspaceId: string) =>
  backendQuery(['flow-pauses', workspaceId], () =>
    backendClient
      .from('flow_pauses')
      .select('id, reason, workspace_id')
      .or(`workspace_id.is.null,workspace_id.eq.${workspaceId}`)
      .limit(2),
  )

/** Says that the platform has paused automations, and why. */
export function PausedNotice() {
  const { t } = useTranslation('automations')
  // While loading, or after a failure without data, the list is empty and no notice appears.
  const { data: pauses = [] } = useQuery(pauseQuery(useWorkspaceId()))
  if (pauses.length === 0) return null
  // Rows without a reason are passed over, so a second row can still supply the text.
  const reason = pauses.find((pause) => pause.reason)?.reason
  return (
    <output className="mb-4 flex gap-2.5 rounded-md bg-amber-soft px-3 py-2.5 text-sm text-amber-text">
      <CirclePause size={16} className="mt-0.5 shrink-0" aria-hidden />
      <span>
        {t('paused', 'Automations are paused for now. What is due is done afterwards.')} {reason}
      </span>
    </output>
  )
}
