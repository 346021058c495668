/*
 * Provides the four ways to change a policy: saving its text, changing its status, having it
 * rewritten and deleting it. Each is a mutation with its own title for failures, and all end in
 * the same refresh, because one change can touch policies, versions and acknowledgments alike.
 * Saving and rewriting also show a toast before they refresh.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import type { Json } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import type { Policy } from './policiesData'

type Edited = Omit<Policy, 'id' | 'workspace_id' | 'created_at' | 'updated_at' | 'created_by' | 'version'>
/**
 * What a form may send: the fields that the database fills in itself are gone, and so are the
 * notes on what changed.
 */
export type PolicyValues = Omit<Edited, 'change_summary' | 'change_type'>

/** Writing policies. Each saved text is a version of its own, which the database keeps together with the one before. */
export function usePolicyChanges() {
  const { t } = useTranslation('policies')
  const refresh = useTableRefresh()
  const caller = useCaller()
  const onSuccess = () => refresh('compliance_policies', 'policy_versions', 'policy_acknowledgments')
  const save = useMutation({
    // Of one that is there already only what was changed: what a colleague has written meanwhile stays.
    mutationFn: async ({ id, values }: { id: string; values: Partial<PolicyValues> }) => {
      // The caller is asked at the moment of saving, so the workspace is the one that holds then.
      const sent = { p_workspace_id: caller().workspaceId, p_id: id, p_values: values as unknown as Json }
      return (await backendClient.rpc('save_policy', sent).throwOnError()).data
    },
    onSuccess: async (version) => {
      // The database answers with the version number. A new policy is version 1 and gets no toast;
      // the first change shows "Policy updated to v2".
      if (version > 1) showToast({ title: t('updated', 'Policy updated to v{{version}}', { version }) })
      await onSuccess()
    },
    meta: { failureTitle: t('notSaved', 'The policy could not be saved') },
  })
  /** Whether it holds is no new version of its text. */
  const publish = useMutation({
    // Goes straight to the row instead of through save_policy, which counts versions.
    mutationFn: ({ id, status }: { id: string; status: string }) => changeRow('compliance_policies', id, { status }),
    onSuccess,
    meta: { failureTitle: t('notSaved', 'The policy could not be saved') },
  })
  const rewrite = useMutation({
    mutationFn: async ({ policy, wish }: { policy: Policy; wish: string }) => {
      // The title and text go along as the caller last read them, together with the wish.
      const { error } = await callFunction('generate-policies', {
        mode: 'update_single',
        workspace_id: policy.workspace_id,
        policy_id: policy.id,
        current_title: policy.title,
        current_content: policy.content,
        update_instructions: wish,
      })
      // The function hands its error back instead of throwing it. Without this line a refused
      // rewrite would count as a success and show the toast.
      if (error) throw refusal(error)
    },
    onSuccess: async () => {
      showToast({ title: t('ai.updated', 'Policy updated by AI') })
      await onSuccess()
    },
    meta: { failureTitle: t('ai.notUpdated', 'The policy stays as it was') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('compliance_policies', id),
    onSuccess,
    meta: { failureTitle: t('notDeleted', 'The policy could not be deleted') },
  })
  return { save, publish, rewrite, remove }
}
