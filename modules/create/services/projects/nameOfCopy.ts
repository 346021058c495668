import { fetchProjectName } from '~/modules/create/services/comments/commentsData'
import { backendClient } from '~/packages/db/backendClient'
import { freeCopyName, originalName } from '~/shared/records/copyNames'

/** What a copy of a project is called, so that it can be told from the others of its workspace. */
export async function nameOfCopy(name: string, workspaceId: string): Promise<string> {
  const alike = backendClient.from('studio_projects').select('name').eq('workspace_id', workspaceId)
  const beginning = originalName(name).replace(/[\\%_*]/g, '_')
  const { data } = await alike.like('name', `${beginning} %`).limit(500)
  return freeCopyName(name, data?.flatMap((project) => project.name ?? []) ?? [])
}

/** The same for a project to which an editor may have given another name since it was opened. */
export const nameOfCopyNow = async ({ id, name }: { id: string; name: string }, workspaceId: string) =>
  nameOfCopy((await fetchProjectName(id)) ?? name, workspaceId)
