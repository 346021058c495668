import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { pickedCompanyId } from '~/shared/customers/pickedCompany'
import { backendClient } from '~/packages/db/backendClient'
import { dueColumns } from '~/shared/flow/tasks/dueTime'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { newTask } from '~/shared/flow/tasks/tasks'
import { whileWriting } from '~/shared/live/ownChanges'
import { hideRecords, showChanges } from '~/shared/records/cachedRows'
import { storeRecord } from '~/shared/records/storeRecords'
import { useCaller } from '~/shared/records/useCaller'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { linkColumns } from './linkedContent'
import { reopenTask } from './reopenTask'
import type { TaskDraft } from './taskDraft'
import { projectTaskLists, tellOfApproval } from './useProjectTaskChanges'

export type SavedDraft = {
  draft: TaskDraft
  /** What the column in which it begins says of it. */
  step: Partial<ProjectTask>
}

export const newTaskKey = ['new-task']

/** What is stored of a draft, but for a company that may have to be made first. */
const rowOf = ({ draft, step }: SavedDraft, workspace_id: string) => ({
  id: draft.id,
  workspace_id,
  title: draft.title.trim(),
  description: draft.description.trim() || null,
  approver_id: draft.approver,
  assigned_to: draft.people[0] ?? null,
  project_id: draft.project,
  custom_fields: Object.keys(draft.fields).length > 0 ? draft.fields : null,
  related_contact_id: draft.contact?.value ?? null,
  related_deal_id: draft.deal?.value ?? null,
  priority: draft.priority,
  tags: draft.tags,
  reminders_enabled: draft.reminders_enabled,
  notify_email_enabled: draft.notify_email_enabled,
  is_private: draft.is_private,
  ...linkColumns(draft.content?.value),
  ...dueColumns(draft),
  ...step,
})

/** As it stands last in its column until it is stored. */
export function provisional(save: SavedDraft, workspaceId: string): ProjectTask {
  const now = new Date().toISOString()
  const { people, groups } = save.draft
  return {
    ...newTask(save.draft.id, {}),
    start_date: null,
    end_date: null,
    workflow_id: null,
    task_number: null,
    sort_order: Number.MAX_SAFE_INTEGER,
    created_at: now,
    updated_at: now,
    helpers: people.slice(1).map((user_id) => ({ user_id })),
    groups: groups.map((group_id) => ({ group_id })),
    ...rowOf(save, workspaceId),
  }
}

/**
 * Makes a task that shows at once, from a dialog that is closed by then or the last line of a column. What could not be
 * stored can be opened again, and stays one task.
 */
export function useSaveTaskDraft(onSaved?: () => void) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const caller = useCaller()

  async function draw(save: SavedDraft) {
    const task = provisional(save, caller().workspaceId)
    const queryKey = ['project-tasks', task.workspace_id]
    await queryClient.cancelQueries({ queryKey })
    for (const scope of ['all', task.project_id]) {
      queryClient.setQueryData<ProjectTask[]>(
        [...queryKey, scope],
        (tasks) => tasks && [...tasks.filter(({ id }) => id !== task.id), task],
      )
    }
  }

  async function store(save: SavedDraft) {
    const { workspaceId: workspace_id, userId } = caller()
    const { draft } = save
    const { id, people, groups, blockers } = draft
    const row = {
      ...rowOf(save, workspace_id),
      related_company_id: await pickedCompanyId(draft.company, { workspaceId: workspace_id, userId }),
      ...draft.owner,
    }
    const stored = await storeRecord<ProjectTask>({ table: 'hub_tasks', nameOf: ({ title }) => title }, row)
    await showChanges(queryClient, ['project-tasks'], [stored])
    if (stored.requested_status_id) tellOfApproval(t)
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
      const { error } = await whileWriting(backendClient.rpc('escalate_request', request))
      // Without an answer it is tried again with the task. A refusal stays one, and the task is stored.
      if (error && !error.code) throw error
      const number = draft.request.label
      if (error) {
        const title = t('requests.notLinked', 'The task was made, but could not be linked to {{number}}', { number })
        showToast({ kind: 'error', title, text: failureText(error) })
      } else
        showToast({ title: t('requests.linked', 'Task linked to {{number}} — status set to Escalated', { number }) })
    }
  }

  return useMutation({
    mutationKey: newTaskKey,
    // One after another, so that they get their numbers and places as they were typed.
    scope: { id: 'new-task' },
    mutationFn: store,
    onMutate: draw,
    onSuccess: () => onSaved?.(),
    onError: (_error, { draft }) => {
      void hideRecords(queryClient, ['project-tasks'], [draft.id])
      showToast({
        kind: 'error',
        isBackground: true,
        title: t('notSaved', '“{{title}}” was not saved', { title: draft.title }),
        text: t('notSavedKept', 'What you typed is still here'),
        action: { label: t('openAgain', 'Open again'), onClick: () => reopenTask(draft) },
        duration: Infinity,
      })
    },
    onSettled: () => {
      // The lists do not know of those that are still to be stored.
      if (queryClient.isMutating({ mutationKey: newTaskKey }) > 1) return
      for (const list of [...projectTaskLists, 'work-requests', 'request-details', 'project-requests'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { tellsFailure: true },
  })
}
