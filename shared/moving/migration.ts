import { readJson } from '~/packages/db/textStore'

/** How far a workspace is on its way here. */
export type MigrationStatus = {
  id: string
  workspaceId: string
  /** "pending", "approved", "in_progress", "completed", "failed" or "cancelled". */
  status: string
  phase?: string
  currentAssetClass?: string
  createdFolders: number
  totalFolders: number
  importedAssets: number
  totalAssets: number
  failedAssets: number
  errorMessage?: string
  lastProgressAt?: string
  completedAt?: string
  notes?: object
  workspaceName?: string
}

const numberOf = (value: unknown): number => Number(value) || 0
const textOf = (value: unknown): string | undefined =>
  (typeof value === 'string' && value) || typeof value === 'number' ? String(value) : undefined
const objectOf = (value: unknown): object | undefined => {
  const found = typeof value === 'string' ? readJson<unknown>(value) : value
  return typeof found === 'object' && found !== null ? found : undefined
}

/** A stored row, or what a function answers, where numbers may come as text. */
export const normalizeMigrationStatus = (row: Record<string, unknown>): MigrationStatus => ({
  id: textOf(row.id) ?? '',
  workspaceId: textOf(row.workspace_id) ?? '',
  status: textOf(row.status) ?? 'pending',
  phase: textOf(row.phase),
  currentAssetClass: textOf(row.current_asset_class),
  createdFolders: numberOf(row.created_folders),
  totalFolders: numberOf(row.total_folders),
  importedAssets: numberOf(row.imported_assets),
  totalAssets: numberOf(row.total_assets),
  failedAssets: numberOf(row.failed_assets),
  errorMessage: textOf(row.error_message),
  lastProgressAt: textOf(row.last_progress_at),
  completedAt: textOf(row.completed_at),
  notes: objectOf(row.notes),
  workspaceName: textOf(row.workspace_name),
})

/** Goes on by itself, whether or not anybody watches. */
export const isUnderWay = (status: string): boolean => ['pending', 'approved', 'in_progress'].includes(status)

type MigrationRequest = {
  id: string
  legacy_workspace_id: string | null
  legacy_email: string | null
  legacy_plan: string | null
  legacy_is_paid: boolean | null
  completed_at: string | null
  workspace_id: string | null
  workspace: { slug: string | null } | null
}

/** What support has to know of a move. The person adds what is wrong. */
export function migrationSupportReportText(request: MigrationRequest): string {
  const known = (value: string | null | undefined) => value || '—'
  return [
    `Migration request: ${known(request.id)}`,
    `Orvane workspace id: ${known(request.legacy_workspace_id)}`,
    `Orvane email on file: ${known(request.legacy_email)}`,
    `Legacy plan: ${known(request.legacy_plan)} (paid: ${request.legacy_is_paid ?? false})`,
    `Migration completed at: ${known(request.completed_at)}`,
    `Target Zorvex workspace: ${known(request.workspace?.slug)} (id: ${known(request.workspace_id)})`,
    '',
    "What's wrong? (please add detail below)",
    '—',
    '',
  ].join('\n')
}
