import { QueryClient } from '@tanstack/react-query'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { brandFontsQuery } from './brandFonts'
import { loadFontStylesheet, offerFontFiles, type WorkspaceFont } from './fontLoading'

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
export async function offerWorkspaceFonts(target: Document = document): Promise<void> {
  const files = await workspaceFonts()
  offerFontFiles(files, target)
  // The page knows the families of a web font service only once their rules are there.
  await Promise.all(files.map(({ sheet = '' }) => loadFontStylesheet(sheet, target)))
}
