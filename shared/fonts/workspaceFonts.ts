import { QueryClient } from '@tanstack/react-query'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { brandFontsQuery } from './brandFonts'
import { offerFontFiles, type WorkspaceFont } from './fontLoading'

const queryClient = new QueryClient()

/** The workspace's own typefaces, for text that is drawn away from every editor. Without a connection there are none. */
export async function workspaceFonts(): Promise<WorkspaceFont[]> {
  const workspaceId = getCurrentWorkspaceId()
  if (!workspaceId) return []
  const query = { ...brandFontsQuery(workspaceId), staleTime: 60_000 }
  return queryClient.fetchQuery(query).then(
    ({ files }) => files,
    () => [],
  )
}

/** Makes them known to a page. Visitors belong to no workspace: their pages hand over what they show. */
export const offerWorkspaceFonts = async (target: Document = document): Promise<void> =>
  offerFontFiles(await workspaceFonts(), target)
