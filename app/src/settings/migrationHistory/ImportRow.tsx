/*
 * Shows one import of designs or files as a `HistoryRow` and lets the person continue it. The
 * row's nullable counts become numbers here, and `kind` picks the wording, the function that is
 * called and the list that is fetched again. A click goes through `goOn`, which checks the old
 * user's id before the mutation starts. The button is left out while the status is `completed` or
 * `running`.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { HistoryRow } from './HistoryRow'
import { lists, retryLegacyImport, type ImportKind } from './migrationHistory'

type Props = {
  kind: ImportKind
  /**
   * The shape that both kinds of import are brought into. The screen fills `total` from a
   * differently named column for each kind.
   */
  row: {
    workspace_id: string | null
    legacy_user_id: string | null
    status: string | null
    total: number | null
    imported_count: number | null
    skipped_count: number | null
    failed_count: number | null
    started_at: string | null
    created_at: string
    error_message: string | null
  }
}

/** An import of designs or files, which goes on where it stopped. */
export function ImportRow({ kind, row }: Props) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const resume = useMutation({
    // The id comes in as the mutation's variable, already trimmed by `goOn`, so this function need
    // not deal with null.
    mutationFn: (person: string) => retryLegacyImport(kind, row.workspace_id, person),
    meta: { failureTitle: t('migrationHistory.subImportRetryFailed', 'Could not resume import') },
    onSuccess: () =>
      showToast({
        title:
          kind === 'design'
            ? t('migrationHistory.designRetryQueued', 'Resuming design import')
            : t('migrationHistory.assetRetryQueued', 'Resuming asset import'),
      }),
    // Runs after success and failure alike. The returned promise keeps the mutation pending until
    // the list has been fetched again, so the button goes on loading until the row shows its new
    // status. The key is only the first part of the query's key, which matches the list for any
    // user id.
    onSettled: () => queryClient.invalidateQueries({ queryKey: [lists[kind]] }),
  })
  const goOn = () => {
    // Null, an empty string and plain spaces all end up falsy here, so "  " leads to the error
    // toast and no request is sent.
    const person = row.legacy_user_id?.trim()
    if (person) resume.mutate(person)
    else {
      const title = t('migrationHistory.subImportRetryMissingId', 'Cannot retry — missing legacy user identifier')
      showToast({ kind: 'error', title })
    }
  }
  return (
    <HistoryRow
      title={
        kind === 'design'
          ? t('migrationHistory.designsFrom', 'Designs from Glimmora')
          : t('migrationHistory.filesFrom', 'Files from Glimmora')
      }
      status={row.status}
      done={(row.imported_count ?? 0) + (row.skipped_count ?? 0)}
      total={row.total ?? 0}
      failed={row.failed_count ?? 0}
      startedAt={row.started_at ?? row.created_at}
      problem={row.error_message}
      action={
        row.status !== 'completed' &&
        row.status !== 'running' && (
          <Button size="sm" loading={resume.isPending} onClick={goOn}>
            {t('migrationHistory.resume', 'Continue')}
          </Button>
        )
      }
    />
  )
}
