import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import { restoreMail } from '~/modules/mail/services/restoreMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { applyMailRule, mailRulesQuery, saveMailRule, type WantedRule } from './mailRulesData'

/** The rules, and all that is done with them. */
export function useMailRules() {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const rules = useQuery({ ...mailRulesQuery(workspaceId), enabled: workspaceId !== '' })
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['mail-rules'] })
  const refreshAll = () => {
    void queryClient.invalidateQueries({ queryKey: ['mail-rule-preview'] })
    return refreshMail(queryClient)
  }
  const undo = useMutation({
    mutationFn: restoreMail,
    meta: { failureTitle: t('notUndone', 'This could not be undone') },
    onSettled: refreshAll,
  })
  const apply = useMutation({
    mutationFn: applyMailRule,
    meta: { failureTitle: t('mail.rules.notApplied', 'The rule could not be applied') },
    onSuccess: ({ states, isWhole }) => {
      const count = states.length
      showToast({
        kind: isWhole ? 'done' : 'error',
        title: t('mail.rules.applied', {
          count,
          defaultValue_one: 'Applied to 1 message',
          defaultValue_other: 'Applied to {{count}} messages',
        }),
        text: isWhole ? undefined : t('mail.rules.notAllApplied', 'Not all could be changed. Apply it again to go on.'),
        action: count > 0 ? { label: t('common:undo', 'Undo'), onClick: () => undo.mutate(states) } : undefined,
      })
    },
    onSettled: refreshAll,
  })
  const save = useMutation({
    mutationFn: ({ id, rule }: { id: string; rule: WantedRule }) => saveMailRule(workspaceId, id, rule),
    meta: { failureTitle: t('mail.rules.notSaved', 'The rule could not be saved') },
    onSettled: refresh,
  })
  const addFolder = useMutation({
    mutationFn: async ({ id, mailboxId, name }: { id: string; mailboxId: string; name: string }) => {
      const folder = { id, workspace_id: workspaceId, mailbox_id: mailboxId, kind: 'folder', name }
      await backendClient.from('mail_folders').upsert(folder).throwOnError()
    },
    meta: { failureTitle: t('mail.rules.noNewFolder', 'The folder could not be made') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['mail-folders'] }),
  })
  const enable = useMutation({
    mutationFn: ({ id, enabled }: { id: string; enabled: boolean }) => changeRow('mail_action_rules', id, { enabled }),
    meta: { failureTitle: t('mail.rules.notSaved', 'The rule could not be saved') },
    onSettled: refresh,
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('mail_action_rules', id),
    meta: { failureTitle: t('mail.rules.notDeleted', 'The rule could not be deleted') },
    onSettled: refresh,
  })
  return { rules, save, apply, addFolder, enable, remove }
}
