import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { ProjectType } from '~/shared/drawing/permissions/atomicPermission'
import type { Design, DesignMetadata } from '~/shared/drawing/stored/design'
import { askProjects } from './projectChanges'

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
  /** Of what was not begun here, so that it does not count as that. */
  begins?: 'copied' | 'imported'
  /** A JPEG data URL. */
  thumbnail_data?: string | null
}

export const createDesignProject = (design: NewDesign): Promise<Design> => askProjects('POST', design)
