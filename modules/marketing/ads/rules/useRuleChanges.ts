import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { adRulesAddress } from '~/modules/marketing/ads/ads'
import { ruleChanges, toRuleRow, type RuleForm } from './rules'

const useRefresh = () => {
  const queryClient = useQueryClient()
  return () => queryClient.invalidateQueries({ queryKey: ['ad-rules'] })
}

/** Stores a rule. One that somebody has deleted meanwhile does not come back by a change. */
export function useSaveRule() {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const refresh = useRefresh()
  return useMutation({
    mutationFn: async ({ id, form, before }: { id: string; form: RuleForm; before?: RuleForm }) => {
      if (before) return changeRow('hub_ad_automation_rules', id, ruleChanges(form, before))
      await backendClient
        .from('hub_ad_automation_rules')
        .upsert({ id, workspace_id, ...toRuleRow(form) })
        .throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('rules.notSaved', 'The rule could not be saved') },
  })
}

/** Makes a rule at once, and leads to it. */
export function useCreateRule() {
  const { t } = useTranslation('ads')
  const navigate = useNavigate()
  const save = useSaveRule()
  const create = async (form: RuleForm) => {
    const id = crypto.randomUUID()
    const isSaved = await save.mutateAsync({ id, form }).then(
      () => true,
      () => false,
    )
    if (!isSaved) return
    showToast({
      title: t('rules.created', 'Rule “{{name}}” created', { name: form.name }),
      text: t('rules.createdText', 'The rule is active and ready to run.'),
      action: { label: t('edit', 'Edit'), onClick: () => void navigate(`${adRulesAddress}?rule=${id}`) },
    })
  }
  return { create, isPending: save.isPending }
}

/** Switches a rule on and off, or lets it act for real. */
export function useChangeRule() {
  const { t } = useTranslation('ads')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: ({ id, ...changes }: { id: string; is_active?: boolean; is_simulation?: boolean }) =>
      changeRow('hub_ad_automation_rules', id, changes),
    onSettled: refresh,
    meta: { failureTitle: t('rules.notSaved', 'The rule could not be saved') },
  })
}

export function useDeleteRule() {
  const { t } = useTranslation('ads')
  const refresh = useRefresh()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('hub_ad_automation_rules', id),
    onSettled: refresh,
    meta: { failureTitle: t('rules.notDeleted', 'The rule could not be deleted') },
  })
  return async ({ id, name }: { id: string; name: string }) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name }),
      text: t(
        'rules.deleteText',
        'What it has changed stays. Its history, and its changes that still wait for a confirmation, are deleted.',
      ),
      action: t('delete', 'Delete'),
    })
    if (isSure) remove.mutate(id)
  }
}
