import type { DesignPage } from '~/shared/drawing/page/designPage'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { callFunction } from '~/packages/db/callFunction'

export type NewTemplate = {
  /** Made by the page: sent again, the request finds what it has made. */
  id: string
  name: string
  workspaceId: string
  pages: DesignPage[]
  designMetadata?: DesignMetadata
  /** The kind of file that it was made of. */
  imported_from?: string
  /** What is said of it beside its name. */
  said?: { description?: string | null; category?: string | null; tags?: string[] }
}

/** Makes a template with its pages, a draft for now: all of it or nothing. */
export async function createTemplate({
  id,
  name,
  workspaceId,
  pages,
  designMetadata,
  imported_from,
  said,
}: NewTemplate) {
  const [page] = pages
  // Lists show it before anybody has saved the template.
  const thumbnail_data = page && (await drawPagePicture(page).catch(() => undefined))
  await callFunction('templates-api', {
    id,
    name,
    workspace_id: workspaceId,
    project_type: 'design',
    ...said,
    pages,
    designMetadata,
    thumbnail_data,
    imported_from,
  })
}
