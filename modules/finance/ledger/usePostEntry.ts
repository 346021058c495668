/*
 * Gives a form the mutation that posts a journal entry. The entry is posted first, because its
 * files are stored under the id that comes back. A failure in posting ends in onError, while a
 * failure with the files still ends in onSuccess and carries a message.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ledgerQueries, postingProblem, postJournalEntry } from '~/modules/finance/services/postings'
import { useAddRate } from '~/modules/finance/services/useAddRate'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { showToast } from '~/shared/ui/showToast'
import { copyJournalAttachments, uploadJournalAttachments } from './attachments'
import { postedLines, type EntryForm } from './entryForm'

/**
 * The id is chosen by the caller, so sending the same wish again sends the same id.
 */
type Wish = { id: string; form: EntryForm; entityId: string | null; files: File[]; filesFrom?: string }

/** Posts an entry, then stores its files. What is posted stands, whatever happens to the files. */
export function usePostEntry(onPosted: (id: string) => void) {
  const { t, i18n } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const addRate = useAddRate()
  return useMutation({
    mutationFn: async ({ id, form, entityId, files, filesFrom }: Wish) => {
      const { date, reference, description } = form
      const entry = { id, workspaceId, entityId, date: date ?? '', reference, description, lines: postedLines(form) }
      const entryId = await postJournalEntry(entry)
      const place = { entryId, workspaceId, userId }
      // From here the entry exists. An error that escaped would be reported as a failed posting,
      // so it is returned as a message.
      try {
        // Copies come before uploads, so if copying fails, the new files are not uploaded either.
        if (filesFrom) await copyJournalAttachments(filesFrom, place)
        await uploadJournalAttachments(files, place)
      } catch (error) {
        return { entryId, message: errorMessageOf(error, 'unknown error') }
      }
      return { entryId, message: undefined }
    },
    meta: { tellsFailure: true },
    onSuccess: async ({ entryId, message }) => {
      showToast({ title: t('journals.entryCreatedAndPosted', 'Journal entry created and posted') })
      if (message !== undefined) {
        const title = t(
          'journals.attachmentUploadFailed',
          'Entry posted, but an attachment failed to upload: {{message}}',
          { message },
        )
        showToast({ kind: 'error', title })
      }
      // Each name is the first part of a query key, so all queries that begin with it are marked
      // stale. onPosted waits until the active ones have been fetched again.
      await Promise.all(ledgerQueries.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      onPosted(entryId)
    },
    onError: (error) => {
      const otherwise = t('journals.failedToCreate', 'Failed to create journal entry')
      // The addRate action is built from the same error as the message.
      showToast({ kind: 'error', title: postingProblem(error, t, i18n.language, otherwise), action: addRate(error) })
    },
  })
}
