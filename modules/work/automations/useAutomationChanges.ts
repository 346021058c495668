import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import {
  automationAddress,
  automationColumns,
  automationOf,
  storedSteps,
  type Automation,
  type AutomationDraft,
} from './automationsData'
import { linkToAppProject } from './linkToAppProject'

export type Save = {
  id: string
  draft: AutomationDraft
  /** Missing where it stays as it is. */
  isActive?: boolean
  /** When it was saved last, as the person has it; null for a new one, or to save over what a colleague did. */
  seen: string | null
  isNew: boolean
}

/** A colleague has saved something else meanwhile. */
export class SavedMeanwhile extends Error {}

async function store(workspaceId: string, { id, draft, isActive, seen, isNew }: Save): Promise<Automation> {
  const { name, nodes, template_id } = draft
  const linked = isNew && template_id ? await linkToAppProject(workspaceId, template_id, nodes) : nodes
  const values = { name: name.trim(), steps: storedSteps(linked), is_active: isActive }
  const table = backendClient.from('flow_automations')
  if (isNew) {
    const row = { id, workspace_id: workspaceId, template_id, is_system_template: Boolean(template_id), ...values }
    // Sent again after a lost answer it is still the same one.
    return automationOf((await table.upsert(row).select(automationColumns).single().throwOnError()).data)
  }
  const change = table.update(values).eq('id', id)
  const { data } = await (seen ? change.eq('updated_at', seen) : change).select(automationColumns).throwOnError()
  if (data.length === 0 && seen) {
    const { data: now } = await backendClient.from('flow_automations').select('updated_at').eq('id', id).throwOnError()
    if (now[0] && now[0].updated_at !== seen) throw new SavedMeanwhile()
  }
  return automationOf(requireChanged(data)[0])
}

/** Saves, switches and deletes automations. */
export function useAutomationChanges() {
  const { t } = useTranslation('automations')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const refresh = () =>
    Promise.all(
      ['flow-automations', 'flow-automation', 'flow-automation-runs', 'task-projects'].map((list) =>
        queryClient.invalidateQueries({ queryKey: [list] }),
      ),
    )
  const save = useMutation({
    mutationFn: (wanted: Save) => store(workspaceId, wanted),
    async onSuccess(_, { id, isNew }) {
      await refresh()
      if (isNew) await navigate(automationAddress(id), { replace: true })
    },
    // What a colleague has saved is there once the person wants to see it.
    onError: refresh,
    meta: { tellsFailure: true },
  })
  const change = useMutation({
    mutationFn: async ({ id, is_active }: Pick<Automation, 'id' | 'is_active'>) => {
      const changed = backendClient.from('flow_automations').update({ is_active }).eq('id', id)
      return requireChanged((await changed.select('is_active, updated_at').throwOnError()).data)[0]
    },
    onSettled: refresh,
    meta: { failureTitle: t('notSwitched', 'It could not be switched') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('flow_automations', id),
    onSettled: refresh,
    meta: { failureTitle: t('notDeleted', 'The automation could not be deleted') },
  })
  return { save, change, remove }
}
