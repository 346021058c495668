import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { ProjectKind } from '~/modules/create/services/projectKinds'

/** A project as lists show it. */
export type ListedProject = {
  id: string
  name: string
  kind: ProjectKind
  thumbnail_url: string | null
  /** Drawn in place of the picture, until the first save has made one. */
  first_page: DesignPage | null
  canvas_width: number | null
  canvas_height: number | null
  /** Of a document. */
  word_count: number | null
  /** Its template keeps it to the workspace. */
  is_sharing_denied: boolean
  created_by: string | null
  created_at: string
  updated_at: string
}
