/*
 * Gives a screen two actions for job boards: sync asks the server to send the published ads, and
 * save stores the address of each board. Both find the workspace through the caller at the moment
 * they run. sync turns the counts in the answer into messages, while save splits its input into
 * rows to write and rows to delete, then refreshes the stored settings.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'

/** Where published ads are sent, and the sending itself. */
export function useJobBoards() {
  const { t, i18n } = useTranslation('recruitment')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const sync = useMutation({
    mutationFn: () => callFunction('send-job-ad', { to: 'boards', workspaceId: caller().workspaceId }),
    onSuccess: ({ boards, ads, sent, failed, failedBoards }) => {
      // Having no boards is told first and ends the matter, so a workspace that lacks both boards
      // and ads gets one message.
      if (boards === 0) {
        return showToast({
          kind: 'info',
          title: t(
            'boards.none',
            'No boards configured with webhook URLs. Click the settings icon to add webhook URLs.',
          ),
        })
      }
      if (ads === 0) return showToast({ kind: 'info', title: t('boards.noAds', 'No published job postings to sync.') })
      // Not an either-or with the failures below: if 3 went out and 1 did not, both messages
      // appear.
      if (sent > 0) {
        showToast({
          title: t('boards.synced', {
            defaultValue_one: 'Synced to {{count}} board',
            defaultValue_other: 'Synced to {{count}} boards',
            count: boards,
          }),
        })
      }
      if (failed > 0) {
        showToast({
          kind: 'error',
          title: t('boards.failed', {
            defaultValue_one: '{{count}} sync failed',
            defaultValue_other: '{{count}} syncs failed',
            count: failed,
          }),
          text: new Intl.ListFormat(i18n.language, { type: 'unit' }).format(failedBoards),
        })
      }
    },
    meta: { failureTitle: t('boards.notSynced', 'The ads could not be sent') },
  })
  /** An empty address takes the board away. */
  const save = useMutation({
    mutationFn: async (addresses: Record<string, string>) => {
      const { workspaceId: workspace_id } = caller()
      // Trimmed before the test, so an address of mere spaces counts as empty.
      const filled = Object.entries(addresses).flatMap(([board, address]) =>
        address.trim() ? [{ board, webhook_url: address.trim(), workspace_id }] : [],
      )
      // The opposite of the test above, so a board lands in exactly one of the two lists. Boards
      // that are not passed in stay as they are.
      const emptied = Object.keys(addresses).filter((board) => !addresses[board]?.trim())
      // Each request is skipped when its list is empty, so clearing a single board sends just the
      // delete.
      if (filled.length > 0) {
        await backendClient
          .from('job_board_settings')
          .upsert(filled, { onConflict: 'workspace_id,board' })
          .throwOnError()
      }
      // Narrowed to the workspace as well as the names, since other workspaces may use the same
      // boards.
      if (emptied.length > 0) {
        await backendClient
          .from('job_board_settings')
          .delete()
          .eq('workspace_id', workspace_id)
          .in('board', emptied)
          .throwOnError()
      }
    },
    onSuccess: async () => {
      showToast({ title: t('boards.saved', 'Board settings saved') })
      // Without a workspace id the key matches the settings of any workspace in the cache.
      await queryClient.invalidateQueries({ queryKey: ['job-board-settings'] })
    },
    meta: { failureTitle: t('boards.notSaved', 'Failed to save') },
  })
  return { sync, save }
}
