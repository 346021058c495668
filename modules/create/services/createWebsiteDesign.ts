import type { Design } from '~/shared/drawing/stored/design'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { createDesignProject } from './createDesignProject'

/** An empty website, in the workspace that the person works in if none is named; null when it could not be made. */
export async function createWebsiteDesign(
  name: string,
  workspace_id = getCurrentWorkspaceId(),
  /** What it began from. */
  source_template_id?: string,
): Promise<Design | null> {
  const website = { id: crypto.randomUUID(), name, workspace_id, project_type: 'website', source_template_id }
  try {
    return await createDesignProject(website)
  } catch (error) {
    console.warn('[createWebsiteDesign] The website could not be made:', error)
    return null
  }
}
