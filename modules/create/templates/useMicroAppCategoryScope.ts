import { placesInScope, useMicroAppTemplateScope } from '~/packages/core/templates/useMicroAppTemplateScope'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'

/** What is named, with all that stands below it, and what stands above it. */
export function narrowedTree(tree: TemplateCategory[], ids: ReadonlySet<string>): TemplateCategory[] {
  return tree.flatMap((place) => {
    if (ids.has(place.id)) return [place]
    const below = narrowedTree(place.below, ids)
    return below.length > 0 ? [{ ...place, below }] : []
  })
}

/** The categories that the phone application offers that hosts the page; all of them in a browser. */
export function useMicroAppCategoryScope(tree: TemplateCategory[]): TemplateCategory[] {
  const ids = placesInScope(useMicroAppTemplateScope())
  if (ids.length === 0) return tree
  const narrowed = narrowedTree(tree, new Set(ids))
  // What it names may belong to another workspace.
  return narrowed.length > 0 ? narrowed : tree
}
