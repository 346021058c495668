import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'

/** A project as lists show it. */
export type ListedProject = {
  id: string
  name: string
  kind: ProjectKind
  thumbnail_url: string | null
  /** It was changed since without being drawn. */
  has_old_picture?: boolean | null
  /** Drawn in place of the picture, until the first save has made one. */
  first_page: DesignPage | null
  canvas_width: number | null
  canvas_height: number | null
  /** Of a document. */
  word_count: number | null
  /** What its template says about handing it out. */
  template_rules: PermissionMap | null
  /** What is changed in a template changes for all who use it. */
  is_template: boolean | null
  folder_id: string | null
  /** Outside of folders all who work in Create open it, else its author alone. */
  is_for_team: boolean | null
  created_by: string | null
  /** Since when it lies in the bin. */
  trashed_at: string | null
  created_at: string
  updated_at: string
}

/** What has to be known of a project to move it. */
export type MovedProject = Pick<ListedProject, 'id' | 'name' | 'kind'> &
  Partial<Pick<ListedProject, 'folder_id' | 'created_by' | 'is_for_team'>>
