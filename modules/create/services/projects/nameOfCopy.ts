import { backendClient } from '~/packages/db/backendClient'
import { freeCopyName, originalName } from '~/shared/records/copyNames'

/** What a copy of a project is called, so that it can be told from the others of its workspace. */
export async function nameOfCopy(name: string, workspaceId: string): Promise<string> {
  const alike = backendClient.from('studio_projects').select('name').eq('workspace_id', workspaceId)
  const beginning = originalName(name).replace(/[\\%_*]/g, '_')
  const { data } = await alike.like('name', `${beginning} %`).limit(500)
  return freeCopyName(name, data?.flatMap((project) => project.name ?? []) ?? [])
}
