/*
 * Shows one workspace migration as a `HistoryRow` and offers to take it back. The button only
 * opens the dialog; confirming there closes it and starts the mutation, which calls the rollback
 * for this migration's id. After success a toast tells what was removed and two lists are
 * invalidated, so this row gets its new status from the server and not from a local change.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { showToast } from '~/shared/ui/showToast'
import { HistoryRow } from './HistoryRow'
import { rollbackMigration, type Migration } from './migrationHistory'

export function MigrationRow({ migration }: { migration: Migration }) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const [isAsking, setAsking] = useState(false)
  // `workspace` is the joined row and can be null. The row's title then falls back to the
  // migration's own `name`, and after that to a general word.
  const { id, workspace, name, workspace_id, status, imported_assets, total_assets, failed_assets } = migration
  const undo = useMutation({
    mutationFn: () => rollbackMigration(id),
    meta: { failureTitle: t('migrationHistory.deleteError', 'Could not delete imported content') },
    // The callback is awaited by the mutation, so the button keeps loading until both
    // invalidations have finished. The toast comes first and does not wait for them.
    onSuccess: async ({ deleted }) => {
      // A count of 0 is falsy and gets the general sentence, so nobody reads "0 templates
      // removed"; with 4 the text says "4 templates removed".
      const text = deleted.templates
        ? t('migrationHistory.templatesRemoved', '{{count}} templates removed', { count: deleted.templates })
        : t('migrationHistory.importedContentRemoved', 'Imported content removed')
      showToast({ title: t('migrationHistory.migrationCancelled', 'Migration cancelled'), text })
      // What was taken back may come over again.
      await Promise.all(
        ['migration-history', 'legacy-workspaces'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
      )
    },
  })
  // Taking back needs a workspace that was reached and a migration that has come to an end. One
  // that is `running`, or that has no `workspace_id`, gets no button.
  const canUndo = workspace_id !== null && (status === 'completed' || status === 'failed')
  return (
    <>
      <HistoryRow
        title={workspace?.name ?? name ?? t('migrationHistory.unnamed', 'Workspace')}
        status={status}
        done={imported_assets ?? 0}
        total={total_assets ?? 0}
        failed={failed_assets ?? 0}
        failedNames={migration.failed_names}
        href={`/auth/migrate?migrationId=${id}`}
        startedAt={migration.started_at ?? migration.requested_at}
        notes={migration.notes}
        problem={migration.error_message}
        action={
          canUndo && (
            <Button size="sm" loading={undo.isPending} onClick={() => setAsking(true)}>
              {t('migrationHistory.undo', 'Take back')}
            </Button>
          )
        }
      />
      <ConfirmDialog
        isOpen={isAsking}
        title={t('migrationHistory.undoTitle', 'Delete imported content for "{{name}}"?', {
          name: workspace?.name ?? t('migrationHistory.thisWorkspace', 'this workspace'),
        })}
        text={t(
          'migrationHistory.undoText',
          "This removes the imported templates, designs, and folders from the workspace and cancels the migration. Anything you've created or edited yourself stays. This cannot be undone.",
        )}
        action={t('migrationHistory.delete', 'Delete')}
        onConfirm={() => {
          // The dialog closes before the request starts, which leaves the progress visible on the
          // row's button behind it.
          setAsking(false)
          undo.mutate()
        }}
        onClose={() => setAsking(false)}
      />
    </>
  )
}
