import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { ownRules } from '~/shared/drawing/permissions/atomicPermission'
import { parseReplacementSource, type ReplacementSource } from '~/shared/drawing/permissions/replacementSource'

const free = parseReplacementSource(undefined)

/** Where the picture of an element may come from, as the author of its template has chosen. */
export function pictureSourcesOf(design: OpenDesign, element: CanvasElement): ReplacementSource {
  if ((design.viewMode.get() ?? design.projectType) === 'template') return free
  const { element_permissions, defaultElementPermissions } = design.metadata.get()
  return parseReplacementSource((ownRules(element, element_permissions) ?? defaultElementPermissions)?.source)
}
