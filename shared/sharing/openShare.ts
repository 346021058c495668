import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { WorkspaceFont } from '~/shared/fonts/fontLoading'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

/** A design as its link shows it. */
export type SharedDesign = {
  id: string
  name: string
  kind: string
  /** Of a document whose text lies in its row. */
  text: string
  /** What its row holds until its first save, in the form of its kind. */
  stored?: unknown
  /** The paper and margins of a document. */
  page_settings: unknown
  /** Empty where the pages lie in a file. */
  pages_json: DesignPage[]
  /** What it knows beside its pages, such as the movements of older ones. */
  designMetadata: DesignMetadata
  canvas_width: number
  canvas_height: number
  thumbnail_url: string | null
  content_storage_key: string | null
  owner_name: string | null
  /** Of the owner's public profile, where the design stands on it. */
  owner_address: string | null
  workspace: WorkspaceSigns & { name: string }
  /** The workspace's own typefaces. */
  fonts: WorkspaceFont[]
}

/** What opens a link in every request: its secret, and the proof that the password was right. */
export type ShareAccess = { share_token: string; share_grant?: string | null }

/** A link to a project that is open to its visitor. */
export type OpenShare = {
  state: 'open'
  design: SharedDesign
  access: ShareAccess
  shareLinkId: string
  allowDownload: boolean
  mayComment: boolean
  isDiscoverable: boolean
}
