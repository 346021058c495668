import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'

/** How a workspace wants its finance inbox. */
export function useFinanceInboxConfig() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: config, isLoading } = useQuery({
    queryKey: ['finance-inbox-config', workspaceId],
    queryFn: async ({ signal }) => {
      const ours = backendClient.from('finance_inbox_config').select('mailbox_id').eq('workspace_id', workspaceId)
      return (await ours.abortSignal(signal).maybeSingle().throwOnError()).data
    },
    enabled: workspaceId !== '',
  })
  const save = useMutation({
    mutationFn: async (fields: { mailbox_id: string | null }) => {
      if (!workspaceId) throw new Error('No workspace')
      const row = { ...fields, workspace_id: workspaceId, updated_at: new Date().toISOString() }
      const stored = backendClient.from('finance_inbox_config').upsert(row, { onConflict: 'workspace_id' })
      return (await stored.select().single().throwOnError()).data
    },
    meta: { tellsFailure: true },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['finance-inbox-config'] })
      showToast({ title: t('financeInbox.settingsSaved', 'Finance inbox settings saved') })
    },
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error, t('inbox.notSaved', 'This could not be saved')) }),
  })
  return { config, isLoading, isSaving: save.isPending, upsertConfig: save.mutateAsync }
}
