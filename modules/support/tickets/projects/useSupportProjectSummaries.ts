import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { queryInBatches } from '~/packages/db/queryInBatches'

async function readSummaries(workspaceId: string, signal: AbortSignal) {
  const { data: links } = await backendClient
    .from('support_ticket_links')
    .select('entity_id, ticket:hub_support_tickets!inner(id, ticket_number, subject, status, priority)')
    .eq('workspace_id', workspaceId)
    .eq('entity_type', 'project')
    .abortSignal(signal)
    .throwOnError()
  const { data: projects } = await queryInBatches(
    links.map(({ entity_id }) => entity_id),
    (ids) =>
      backendClient
        .from('projects')
        .select('id, name, color, status, due_date, tasks:hub_tasks(count), done:hub_tasks(count)')
        .in('id', ids)
        .is('deleted_at', null)
        .is('tasks.deleted_at', null)
        .is('done.deleted_at', null)
        .eq('done.status', 'done')
        .order('name')
        .abortSignal(signal),
  )
  return projects.map(({ tasks, done, ...project }) => {
    const linkedTickets = links.filter(({ entity_id }) => entity_id === project.id).map(({ ticket }) => ticket)
    const [totalTasks, doneTasks] = [tasks[0]?.count ?? 0, done[0]?.count ?? 0]
    const taskProgress = totalTasks > 0 ? Math.round((doneTasks / totalTasks) * 100) : 0
    return { project, linkedTickets, ticketCount: linkedTickets.length, totalTasks, doneTasks, taskProgress }
  })
}

/** The projects that tickets belong to, and how far they are. */
export function useSupportProjectSummaries() {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['support-project-summaries', workspaceId],
    queryFn: ({ signal }) => readSummaries(workspaceId, signal),
    enabled: workspaceId !== '',
  })
}
