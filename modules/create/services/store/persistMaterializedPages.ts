import type { DesignPage } from '~/shared/drawing/page/designPage'
import { omnarFetch } from '~/packages/db/omnarFetch'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

/**
 * Keeps elements that were made of a drawing when a design was opened, so that they have the same ids the next time: the rules
 * of a template name them by these. Nobody waits for it, and a save that comes first wins.
 */
export function persistMaterializedPages(id: string, pages: DesignPage[], designMetadata: DesignMetadata): void {
  const [first] = pages
  if (!id || !first) return
  const body = { id, pages, canvas_width: first.width, canvas_height: first.height, designMetadata }
  omnarFetch('projects-api', { method: 'PUT', body }).catch((error: unknown) =>
    console.warn('[persistMaterializedPages] failed:', error),
  )
}
