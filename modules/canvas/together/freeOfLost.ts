import { containerMatrix, outsideOf } from '~/shared/drawing/page/elementGeometry'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/**
 * Members whose container is gone, since its making was taken back while somebody else moved them in it: they lie where they were
 * seen. The very same pages where there are none.
 */
export function freeOfLost(before: DesignPage[], after: DesignPage[]): DesignPage[] {
  const former = new Map(before.map((page) => [page.id, page]))
  const pages = after.map((page) => {
    const old = former.get(page.id)
    if (!old || old === page) return page
    const ids = new Set(page.elements.map(({ id }) => id))
    if (page.elements.every(({ parentId }) => !parentId || ids.has(parentId))) return page
    const known = new Map(old.elements.map((element) => [element.id, element]))
    const elements = page.elements.map((element) => {
      if (!element.parentId || ids.has(element.parentId)) return element
      return outsideOf(
        containerMatrix(element, (id) => known.get(id)),
        element,
      )
    })
    return { ...page, elements }
  })
  return pages.some((page, place) => page !== after[place]) ? pages : after
}
