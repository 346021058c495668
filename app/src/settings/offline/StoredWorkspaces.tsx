/*
 * Lists the workspaces with data in this browser, each with its counts, its size and a button to
 * remove it. The summaries know a workspace only by id, so the names come from the user's
 * memberships.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { TenantOfflineSummary } from '~/packages/core/offline/offlineStatus'
import { myMembershipsQuery } from '~/packages/core/workspace/workspacesData'
import { Button } from '~/shared/ui/Button'
import { formatBytes } from './formatBytes'

/**
 * onRemove hands over the name along with the id, so the parent can ask for confirmation without a
 * lookup of its own. Nothing is deleted here.
 */
type Props = { tenants: TenantOfflineSummary[]; isBusy: boolean; onRemove: (id: string, name: string) => void }

/** The workspaces that have something in this browser, each with what it is. */
export function StoredWorkspaces({ tenants, isBusy, onRemove }: Props) {
  const { t, i18n } = useTranslation('ui-settings')
  const { data: memberships = [] } = useQuery(myMembershipsQuery(useUserId()))
  // Data can outlast a membership. An id that no membership has gets the general wording, so its
  // row can still be shown and removed.
  const nameOf = (id: string) =>
    memberships.find(({ workspace }) => workspace.id === id)?.workspace.name ??
    t('offline.formerWorkspace', 'A workspace you have left')

  return (
    <ul>
      {tenants.map(({ tenantId, totalBytes, entries, ...counts }) => {
        // Worked out once, so the row and the question that follows the button use the same name.
        const name = nameOf(tenantId)
        // Zero counts are kept, so each row has the same four parts. One write, two files and no
        // lists read "1 change · 2 files · 0 lists", followed by the size.
        const parts = [
          t('offline.changes', {
            count: counts.pendingMutations,
            defaultValue_one: '{{count}} change',
            defaultValue_other: '{{count}} changes',
          }),
          t('offline.files', {
            count: counts.pendingUploads,
            defaultValue_one: '{{count}} file',
            defaultValue_other: '{{count}} files',
          }),
          t('offline.copies', {
            count: entries.length,
            defaultValue_one: '{{count}} list',
            defaultValue_other: '{{count}} lists',
          }),
          formatBytes(totalBytes, i18n.language),
        ]
        return (
          <li
            key={tenantId}
            className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b py-2.5 text-sm last:border-0"
          >
            <span className="min-w-0 flex-1 basis-52">
              <span className="block truncate font-medium">{name}</span>
              <span className="tnum block text-xs text-muted-foreground">{parts.join(' · ')}</span>
            </span>
            <Button size="sm" disabled={isBusy} onClick={() => onRemove(tenantId, name)}>
              {t('offline.remove', 'Remove')}
            </Button>
          </li>
        )
      })}
    </ul>
  )
}
