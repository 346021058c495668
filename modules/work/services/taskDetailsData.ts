import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { taskReference, type TaskWorkflow } from '~/shared/flow/tasks/projectTask'

const linked = 'id, title, status, completed_at, task_number, workflow_id'

/** Everything about one task, in one request. */
export function taskDetailsQuery(id: string) {
  return queryOptions({
    queryKey: ['task-details', id],
    queryFn: async ({ signal }) => {
      const found = backendClient.from('hub_tasks').select(
        `*, helpers:hub_task_assignees(user_id), groups:hub_task_groups(group_id, group:user_groups(name)),
          asked_group:user_groups!hub_tasks_assigned_group_id_fkey(id, name),
          project:projects(id, name, color, workflow_id,
            fields:project_custom_fields(id, field_key, field_label, field_type, options, is_required)),
          contact:hub_contacts!hub_tasks_related_contact_id_fkey(id, first_name, last_name, email, phone, avatar_url),
          company:hub_companies!hub_tasks_related_company_id_fkey(id, name, logo_url),
          deal:hub_deals!hub_tasks_related_deal_id_fkey(id, name),
          linked_asset:assets(name, type, thumbnail_url, web_edit_url, metadata),
          linked_page:pages(title, icon, cover_image_url),
          linked_campaign:hub_email_campaigns(name),
          blockers:hub_task_dependencies!hub_task_dependencies_successor_id_fkey(id, dependency_type, predecessor_id,
            task:hub_tasks!hub_task_dependencies_predecessor_id_fkey(${linked}, deleted_at)),
          comments:hub_task_comments(id, content, created_by, created_at, attachments,
            reactions:hub_task_comment_reactions(id, emoji, user_id)),
          delegations:task_delegations(id, bot, status, draft, created_at),
          reminders:hub_task_reminders(remind_at, is_triggered),
          changes:hub_task_changelog(id, actor_id, action, field_name, new_value, created_at)`,
      )
      const { data } = await rememberShown(['task-details'], found)
        .eq('id', id)
        .is('deleted_at', null)
        .in('delegations.status', ['queued', 'needs_approval', 'failed'])
        .order('created_at', { referencedTable: 'comments' })
        .order('created_at', { referencedTable: 'changes' })
        .order('sort_order', { referencedTable: 'project.fields' })
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
  })
}

export type TaskDetails = AnswerOf<typeof taskDetailsQuery>

type Search = { workspaceId: string; text: string; without: string; workflows: TaskWorkflow[]; signal: AbortSignal }

/** Tasks by a part of their title or by their number, as "lau-12"; without a text those changed last. */
export async function searchLinkableTasks({
  workspaceId,
  text,
  without,
  workflows,
  signal,
}: Search): Promise<Option[]> {
  const digits = Number(text.replace(/\D/g, '').slice(0, 9))
  const found = backendClient
    .from('hub_tasks')
    .select(linked)
    .eq('workspace_id', workspaceId)
    .neq('id', without)
    .is('deleted_at', null)
  const title = `title.ilike."%${literal(text.trim()).replace(/[\\"]/g, '\\$&')}%"`
  const { data } = await (text.trim() ? found.or(digits ? `${title},task_number.eq.${digits}` : title) : found)
    .order('updated_at', { ascending: false })
    .limit(10)
    .abortSignal(signal)
    .throwOnError()
  return data.map((task) => ({ value: task.id, label: task.title, note: taskReference(task, workflows) }))
}
