import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { backendClient } from '~/packages/db/backendClient'
import { dueColumns } from '~/shared/flow/tasks/dueTime'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { whileWriting } from '~/shared/live/ownChanges'
import { storeRecord } from '~/shared/records/storeRecords'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import { linkColumns } from './linkedContent'
import type { TaskDraft } from './taskDraft'
import { projectTaskLists } from './useProjectTaskChanges'

type Save = { draft: TaskDraft; values: Partial<ProjectTask> }
type Options = {
  onSaved?: () => void
  /** Opens the dialog again with what was typed. */
  onReopen: (draft: TaskDraft) => void
}

/** Makes the task of a dialog that is closed by then. What could not be stored can be opened again, and stays one task. */
export function useSaveTaskDraft({ onSaved, onReopen }: Options) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const caller = useCaller()

  async function store({ draft, values }: Save) {
    const { workspaceId: workspace_id, userId } = caller()
    const { id, people, groups, blockers } = draft
    const row = {
      id,
      workspace_id,
      title: draft.title.trim(),
      description: draft.description.trim() || null,
      approver_id: draft.approver,
      assigned_to: people[0] ?? null,
      project_id: draft.project,
      custom_fields: Object.keys(draft.fields).length > 0 ? draft.fields : null,
      related_contact_id: draft.contact?.value ?? null,
      related_company_id: await pickedCompanyId(draft.company, { workspaceId: workspace_id, userId }),
      related_deal_id: draft.deal?.value ?? null,
      priority: draft.priority,
      tags: draft.tags,
      requires_report: draft.requires_report,
      reminders_enabled: draft.reminders_enabled,
      notify_email_enabled: draft.notify_email_enabled,
      is_private: draft.is_private,
      ...linkColumns(draft.content?.value),
      ...dueColumns(draft),
      ...values,
    }
    await storeRecord<ProjectTask>({ table: 'hub_tasks', nameOf: ({ title }) => title }, row)
    if (people.length > 1 || groups.length > 0) {
      const request = { p_task_id: id, p_user_ids: people, p_group_ids: groups }
      await whileWriting(backendClient.rpc('set_task_assignees', request).throwOnError())
    }
    if (blockers.length > 0) {
      const links = blockers.map(({ value }) => ({
        workspace_id,
        successor_id: id,
        predecessor_id: value,
        dependency_type: 'blocked_by',
      }))
      const once = { onConflict: 'successor_id,predecessor_id,dependency_type', ignoreDuplicates: true }
      await backendClient.from('hub_task_dependencies').upsert(links, once).throwOnError()
    }
    if (draft.request) {
      const request = { p_request_id: draft.request.value, p_task_id: id }
      await whileWriting(backendClient.rpc('escalate_request', request).throwOnError())
      const number = draft.request.label
      showToast({ title: t('requests.linked', 'Task linked to {{number}} — status set to Escalated', { number }) })
    }
  }

  return useMutation({
    mutationFn: store,
    onSuccess: () => onSaved?.(),
    onError: (_error, { draft }) =>
      showToast({
        kind: 'error',
        title: t('notSaved', '“{{title}}” was not saved', { title: draft.title }),
        text: t('notSavedKept', 'What you typed is still here'),
        action: { label: t('openAgain', 'Open again'), onClick: () => onReopen(draft) },
        duration: Infinity,
      }),
    onSettled: () => {
      for (const list of [...projectTaskLists, 'work-requests', 'request-details', 'project-requests'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { tellsFailure: true },
  })
}
