import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Bot } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'
import { catchUpKey } from '~/shared/catchUp/catchUpData'
import { whileWriting } from '~/shared/live/ownChanges'
import { changeRow } from '~/shared/records/changeRow'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { projectTaskLists } from './useProjectTaskChanges'

/** There also in a workspace that has made no bots, and for those who may not see them. */
const ownBot = 'Zorvex Social'

const botsQuery = (workspaceId: string) =>
  backendQuery(
    ['task-bots', workspaceId],
    () =>
      backendClient
        .from('ai_bots')
        .select('id, name')
        .eq('workspace_id', workspaceId)
        .not('is_active', 'is', false)
        .order('name'),
    { staleTime: 5 * 60_000 },
  )

const pendingKey = 'task-drafts'

/** What bots have prepared, or could not, newest first. Nobody needs that of a task that is done. */
export const pendingDelegationsQuery = (workspaceId: string) =>
  backendQuery([pendingKey, workspaceId], () =>
    backendClient
      .from('task_delegations')
      .select('id, task_id, bot, status, created_by, updated_at, task:hub_tasks!inner(title, assigned_to)')
      .eq('workspace_id', workspaceId)
      .in('status', ['needs_approval', 'failed'])
      .is('task.deleted_at', null)
      .is('task.completed_at', null)
      .order('created_at', { ascending: false })
      .limit(20),
  )

export type PendingDelegation = AnswerOf<typeof pendingDelegationsQuery>[number]

/** Whoever handed the task over decides on the draft, or whose task it is. */
export const isDraftFor = ({ created_by, task }: PendingDelegation, userId: string): boolean =>
  created_by === userId || task.assigned_to === userId

function useRefresh() {
  const queryClient = useQueryClient()
  return () => {
    for (const list of [...projectTaskLists, pendingKey, catchUpKey]) {
      void queryClient.invalidateQueries({ queryKey: [list] })
    }
  }
}

type Delegation = { taskId: string; bot: string; mode?: string; input?: Json }

/** Hands a task to a bot. */
export function useDelegateTask() {
  const { t } = useTranslation('work')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: async ({ taskId, bot, mode = 'draft', input = {} }: Delegation) => {
      const asked = { p_task_id: taskId, p_bot: bot, p_mode: mode, p_input: input }
      await whileWriting(backendClient.rpc('delegate_task', asked).throwOnError())
    },
    onSuccess: (_answer, { bot }) => showToast({ title: t('delegation.done', 'Delegated to {{bot}}', { bot }) }),
    onSettled: refresh,
    meta: { failureTitle: t('delegation.failed', "Couldn't delegate") },
  })
}

type Resolution = { id: string; action: 'approve' | 'discard'; text?: string }

/** Answers a draft: what is approved, as it stands by then, becomes a comment on the task. */
export function useResolveDelegation() {
  const { t } = useTranslation('work')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: async ({ id, action, text }: Resolution) => {
      const answer = { p_id: id, p_action: action, p_text: text }
      await whileWriting(backendClient.rpc('resolve_delegation', answer).throwOnError())
    },
    onSuccess: (_answer, { action }) =>
      showToast({
        title: action === 'approve' ? t('delegation.approved', 'Approved') : t('delegation.discarded', 'Discarded'),
      }),
    onSettled: refresh,
    meta: { failureTitle: t('delegation.notUpdated', "Couldn't update") },
  })
}

/** Lets a bot try again what went wrong. */
export function useRetryDelegation() {
  const { t } = useTranslation('work')
  const refresh = useRefresh()
  return useMutation({
    mutationFn: (id: string) => changeRow('task_delegations', id, { status: 'queued', draft: null }),
    onSettled: refresh,
    meta: { failureTitle: t('delegation.notUpdated', "Couldn't update") },
  })
}

/** The entry of a task's menu that hands it to one of the bots. */
export function useBotEntry(isWanted: boolean) {
  const { t } = useTranslation('work')
  const { data: bots = [] } = useQuery({ ...botsQuery(useWorkspaceId()), enabled: isWanted })
  const { mutate: delegate } = useDelegateTask()
  return ({ id: taskId, delegated_to }: { id: string; delegated_to?: string | null }): MenuEntry => ({
    label: t('delegation.hand', 'Hand to a bot'),
    icon: Bot,
    entries: [{ id: undefined, name: ownBot }, ...bots.filter(({ name }) => name !== ownBot)].map(({ id, name }) => ({
      label: name,
      checked: name === delegated_to || undefined,
      onSelect: () => delegate({ taskId, bot: name, input: id ? { bot_id: id } : {} }),
    })),
  })
}
