import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { ProjectType } from '~/shared/drawing/permissions/atomicPermission'
import type { Design, DesignMetadata } from '~/shared/drawing/stored/design'
import { askProjects } from './projectChanges'
import { trackStudioEvent } from './projects/trackStudioEvent'

export type NewDesign = {
  /** Made by the page: sent again, the request finds what it has made. */
  id?: string
  name: string
  workspace_id: string
  /** Of kinds that are drawn on pages, as their size is. */
  pages?: DesignPage[]
  designMetadata?: DesignMetadata
  width?: number
  height?: number
  project_type?: string
  product_mode?: string
  book_type?: ProjectType
  folder_id?: string | null
  /** What it was begun from. */
  source_template_id?: string
  /** A JPEG data URL. */
  thumbnail_data?: string | null
}

export async function createDesignProject(design: NewDesign): Promise<Design> {
  const made = await askProjects<Design>('POST', design)
  const { workspace_id: workspaceId, source_template_id: templateId } = design
  if (templateId) trackStudioEvent({ workspaceId, action: 'created', projectIds: [made.id], templateId })
  return made
}
