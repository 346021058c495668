import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { refusal } from '~/packages/db/backendError'
import { dataRegions, getRoutingRegion } from '~/packages/db/routingRegion'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { Database } from '~/packages/db/database.types'
import { dataTypes, nextRunOf, scheduleProblem, type ScheduleForm } from './contactMigration'

export type SyncSchedule = Database['public']['Tables']['migration_sync_schedules']['Row']

export const schedulesQuery = backendQuery(['migration-sync-schedules'], () =>
  backendClient.from('migration_sync_schedules').select().order('workspace_name'),
)

/** Some of the workspaces that came over. All that this backend holds lie in its own region. */
export async function findMigratedWorkspaces(p_search: string, signal: AbortSignal) {
  const { data } = await backendClient.rpc('migrated_workspaces', { p_search }).abortSignal(signal).throwOnError()
  const region = getRoutingRegion() || dataRegions[0]?.id
  return data.map((workspace) => ({ ...workspace, region }))
}
export type MigratedWorkspace = Awaited<ReturnType<typeof findMigratedWorkspaces>>[number]

/** Switched on it runs at once. The rules of the database skip what they protect without a word, so the row has to come back. */
export async function setSyncScheduleEnabled(schedule: SyncSchedule, enabled: boolean): Promise<void> {
  const next = enabled ? { next_run_at: new Date().toISOString() } : { next_run_at: null }
  const { data } = await backendClient
    .from('migration_sync_schedules')
    .update({ enabled, ...(enabled && schedule.enabled ? {} : next) })
    .eq('workspace_id', schedule.workspace_id)
    .select('workspace_id')
    .throwOnError()
  if (data.length === 0) throw refusal('Update silently dropped — RLS may deny this action')
}

export async function saveSyncSchedule(form: ScheduleForm): Promise<void> {
  const problem = scheduleProblem(form)
  if (problem || !form.region) throw refusal(problem ?? '')
  const workspace_id = form.workspaceId.trim()
  const schedules = () => backendClient.from('migration_sync_schedules')
  const { data: before } = await schedules()
    .select('enabled, next_run_at')
    .eq('workspace_id', workspace_id)
    .maybeSingle()
    .throwOnError()
  const { data } = await schedules()
    .upsert(
      {
        workspace_id,
        region: form.region,
        workspace_name: form.name.trim() || null,
        legacy_workspace_id: form.legacyWorkspaceId || null,
        enabled: form.enabled,
        interval_hours: form.intervalHours,
        phases: [...new Set(form.selectedTypes.flatMap((type) => dataTypes[type]?.phases ?? []))],
        conflict_policy: form.conflictPolicy,
        updated_by: getOmnarSession()?.user_id ?? null,
        next_run_at: nextRunOf(form.enabled, before, new Date()),
      },
      { onConflict: 'workspace_id' },
    )
    .select('workspace_id')
    .throwOnError()
  if (data.length === 0) throw refusal('Save silently dropped — RLS may deny this action')
}
