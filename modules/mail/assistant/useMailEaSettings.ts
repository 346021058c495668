import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { eaKeys, saveSettings, settingsQuery } from './assistantData'

/** What the assistant of a mailbox may do. */
export function useMailEaSettings(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = useQuery(settingsQuery(mailboxId))
  const update = useMutation({
    mutationFn: async (changes: Parameters<typeof saveSettings>[2]) => {
      if (!workspaceId || !mailboxId) throw new Error('No mailbox selected')
      await saveSettings(workspaceId, mailboxId, changes)
    },
    onSettled: () => {
      // The number beside the folder goes with it.
      void queryClient.invalidateQueries({ queryKey: ['mail-counts', mailboxId] })
      return queryClient.invalidateQueries({ queryKey: [eaKeys.settings, mailboxId] })
    },
    meta: { failureTitle: t('ea.saveFailed', "Couldn't update assistant settings") },
  })
  return { query, settings: query.data?.[0] ?? null, isLoading: query.isLoading, update }
}
