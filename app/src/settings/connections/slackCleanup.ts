import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

type BroughtFile = { name: string; type: string | null; folder_id: string | null }
type Folder = { id: string; name: string; parent_id: string | null }

export const fileKinds = ['pictures', 'films', 'documents'] as const
export type FileKind = (typeof fileKinds)[number]

const kindOf = ({ type }: BroughtFile): FileKind =>
  /^(image|logo|element)/.test(type ?? '') ? 'pictures' : type?.startsWith('video') ? 'films' : 'documents'

/** The paths of files by their kind, as people find them in the library. */
export function pathsByKind(files: BroughtFile[], folders: Folder[]): Record<FileKind, string[]> {
  const known = new Map(folders.map((folder) => [folder.id, folder]))
  const pathOf = (id: string | null, passed: string[] = []): string => {
    const folder = id && !passed.includes(id) ? known.get(id) : undefined
    return folder && id ? `${pathOf(folder.parent_id, [...passed, id])}${folder.name}/` : ''
  }
  const paths: Record<FileKind, string[]> = { pictures: [], films: [], documents: [] }
  for (const file of files) paths[kindOf(file)].push(pathOf(file.folder_id) + file.name)
  return paths
}

/** What the workspace has from Slack, and what went when Slack was disconnected. */
export function slackCleanupQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['slack-cleanup', workspaceId],
    queryFn: async () => {
      const [files, folders, { data: removals }] = await Promise.all([
        fetchAllRows(() =>
          backendClient
            .from('assets')
            .select('name, type, folder_id')
            .eq('workspace_id', workspaceId)
            .eq('source_integration', 'slack')
            .neq('state', 'deleted')
            .order('name')
            .order('id'),
        ),
        fetchAllRows(() =>
          backendClient.from('folders').select('id, name, parent_id').eq('workspace_id', workspaceId).order('id'),
        ),
        backendClient
          .from('activity_log')
          .select('id, created_at, account:details->>account')
          .eq('workspace_id', workspaceId)
          .eq('action', 'connection_removed')
          .eq('details->>entity_id', 'slack')
          .order('created_at', { ascending: false })
          .limit(50)
          .throwOnError(),
      ])
      return {
        files: pathsByKind(files, folders),
        removed: (removals ?? []).map(({ id, created_at, account }) => ({
          id,
          at: created_at,
          account: account ?? 'Slack',
        })),
      }
    },
  })
}
