import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The projects that the person may see, by folder and name. */
export function projectsQuery(workspaceId: string) {
  return backendQuery(['task-projects', workspaceId], () =>
    backendClient
      .from('projects')
      .select(
        'id, workspace_id, updated_at, name, description, color, workflow_id, visibility, created_by, default_view, default_sort, deadline_sharing, folder_id, folder:project_folders(id, name), members:project_member_access(user_id, invited_email, role), groups:project_group_access(group_id)',
      )
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('name')
      .limit(1000),
  )
}

export type Project = AnswerOf<typeof projectsQuery>[number]

/** Where something happened last: a task was made or changed, or somebody wrote a comment. */
export function latestProjectQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['latest-project', workspaceId],
    queryFn: async ({ signal }) => {
      const request = { p_workspace_id: workspaceId }
      const { data } = await backendClient
        .rpc('latest_project', request, { get: true })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

export function projectFoldersQuery(workspaceId: string) {
  return backendQuery(['project-folders', workspaceId], () =>
    backendClient.from('project_folders').select('id, name').eq('workspace_id', workspaceId).order('name'),
  )
}
