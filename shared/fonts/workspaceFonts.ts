import { QueryClient } from '@tanstack/react-query'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { brandFontsQuery } from './brandFonts'
import { ensureFontLoaded, loadFontStylesheet, offerFontFiles, type WorkspaceFont } from './fontLoading'
import { visitorFonts } from './visitorFonts'

const queryClient = new QueryClient()

/** The typefaces of the workspace, for text that is drawn away from every editor. Without a connection there are none. */
async function typefaces() {
  const workspaceId = getCurrentWorkspaceId()
  if (!workspaceId) return undefined
  const query = { ...brandFontsQuery(workspaceId), staleTime: 60_000 }
  return queryClient.fetchQuery(query).catch(() => undefined)
}

/** Its own files; for visitors those that came with what they see. */
export const workspaceFonts = async (): Promise<WorkspaceFont[]> => visitorFonts() ?? (await typefaces())?.files ?? []

/** The typeface that the brand has for headings, ready to be drawn with. */
export async function loadBrandHeading(weight: number): Promise<string | undefined> {
  const { roles, files } = (await typefaces()) ?? {}
  const family = roles?.heading ?? roles?.body
  if (!family) return undefined
  await ensureFontLoaded(family, files, [weight])
  await document.fonts.load(`${weight} 48px "${family.replace(/["\\]/g, '')}"`).catch(() => [])
  return family
}

/** Makes them known to a page. */
export async function offerWorkspaceFonts(target: Document = document): Promise<void> {
  const files = await workspaceFonts()
  offerFontFiles(files, target)
  // The page knows the families of a web font service only once their rules are there.
  await Promise.all(files.map(({ sheet = '' }) => loadFontStylesheet(sheet, target)))
}
