import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { tellRestriction } from './tellRestriction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { AssetSource } from '~/shared/drawing/permissions/designPermissions'
import { ownRules } from '~/packages/core/templates/rules/decidingRule'
import { parseReplacementSource, type ReplacementSource } from '~/shared/drawing/permissions/replacementSource'

const free = parseReplacementSource(undefined)

/** Where the picture of an element may come from, as the author of its template has chosen. */
export function pictureSourcesOf(design: OpenDesign, element: CanvasElement): ReplacementSource {
  if ((design.viewMode.get() ?? design.projectType) === 'template') return free
  const { element_permissions, defaultElementPermissions } = design.metadata.get()
  return parseReplacementSource((ownRules(element, element_permissions) ?? defaultElementPermissions)?.source)
}

/** Whether pictures may come from there at all; says why where not. */
export function opensSource(design: OpenDesign, source: AssetSource): boolean {
  const isOpen = design.permissions.get().canUse(source)
  if (!isOpen) tellRestriction({ source })
  return isOpen
}

/** Where the background of a page may come from. */
export function backgroundSourcesOf(design: OpenDesign, { background }: DesignPage): ReplacementSource {
  if ((design.viewMode.get() ?? design.projectType) === 'template') return free
  return parseReplacementSource(design.metadata.get().element_permissions?.[background?.id ?? '']?.source)
}
