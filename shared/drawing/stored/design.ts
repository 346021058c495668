import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { PermissionMap, ProjectType } from '~/shared/drawing/permissions/atomicPermission'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'

/** A page as it may be stored: older ones hold only a drawing. */
export type StoredPage = DesignPage & { svg?: string }

/** The drawing of a page that another program made. Pages count from 1. */
export type LegacySvgPage = { page_num: number; svg_content?: string; svg?: string }

type PageAnimation = {
  elementAnimations?: Record<string, string>
  groupAnimations?: { elements: string[]; [field: string]: unknown }[]
  inOutDuration?: number
  pageDuration?: number
}

/** What a design knows beside its pages, by the ids of pages and elements. */
export type DesignMetadata = DesignRules & {
  animation?: { pages?: Record<string, PageAnimation> }
  text_overflow?: Record<string, Record<string, unknown>>
  table_of_contents?: Record<string, { element_id: string; [field: string]: unknown }[]>
  /** From the ids of the drawing that a design was made from to those of its elements. */
  svgElementIdMap?: Record<string, string>
  source_px_per_inch?: number
  /** What the team notes down about the design and its elements. */
  details?: unknown
  /** The file that it was made from. */
  source_file?: { type?: string; kind?: string }
  /** The template that it follows. */
  source_template_id?: string
  source_template_name?: string
  /** In which its texts were taken over, unless as they were written. */
  source_template_language?: string
  [member: string]: unknown
}

export type DesignContent = {
  version?: number
  pages?: StoredPage[]
  designMetadata?: DesignMetadata
  metadata?: DesignMetadata
  legacy_svg_pages?: LegacySvgPage[]
  legacy_source?: unknown
  fonts_unresolved?: string[]
}

/** A design as `projects-api` answers it. */
export type Design = {
  id: string
  name: string
  workspace_id: string
  updated_at: string
  created_at?: string
  created_by?: string | null
  kind?: string
  project_type?: string | null
  product_mode?: string | null
  /** A design of its own, a template, or a design made from one. */
  book_type?: ProjectType | null
  folder_id?: string | null
  thumbnail_url?: string | null
  animated_thumbnail_url?: string | null
  canvas_width?: number | null
  canvas_height?: number | null
  /** Older rows have these in their place. */
  width?: number | null
  height?: number | null
  content?: DesignContent | null
  pages_json?: DesignContent | StoredPage[] | string | null
  content_storage_key?: string | null
  /** The newest version; a save names the one it is based on. */
  current_version?: number | null
  is_pdf_import?: boolean | null
  legacy_design_id?: string | null
  trashed_at?: string | null
  /** Whether this person may change its pages; the rest of it is for those who work in its workspace. */
  can_edit?: boolean
  /** Whether they may take it away as a file; for guests the access settings of the design say so. */
  can_export?: boolean
  /** What its template says of taking it away as a whole. */
  template_rules?: PermissionMap | null
}

export type DesignLoadResult = { design: Design; pages: DesignPage[] }

type RowContent = Pick<Design, 'content' | 'pages_json'>

function readPagesJson(stored: Design['pages_json']): DesignContent {
  try {
    const read: DesignContent | StoredPage[] | null = typeof stored === 'string' ? JSON.parse(stored) : stored
    return Array.isArray(read) ? { pages: read } : (read ?? {})
  } catch {
    return {}
  }
}

/** The content of a design in one form, wherever older rows keep it. */
export const contentOf = ({ content, pages_json }: RowContent): DesignContent => content ?? readPagesJson(pages_json)

/** What is known beside the pages; of a member that stands twice the later place counts. */
export const metadataOf = ({ designMetadata, metadata }: DesignContent): DesignMetadata => ({
  ...designMetadata,
  ...metadata,
})
