import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { tellRestriction } from './tellRestriction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { groundOf, type RuledElement } from '~/packages/core/templates/rules/designParts'
import type { AssetSource } from '~/shared/drawing/permissions/designPermissions'
import { parseReplacementSource, type ReplacementSource } from '~/packages/core/templates/rules/replacementSource'

/** Where the picture of an element may come from, as the author of its template has chosen. */
export function pictureSourcesOf(design: OpenDesign, element: RuledElement): ReplacementSource {
  return parseReplacementSource(design.permissions.get().rulesOf(element)?.source)
}

/** Whether pictures may come from there at all; says why where not. */
export function opensSource(design: OpenDesign, source: AssetSource): boolean {
  const isOpen = design.permissions.get().canUse(source)
  if (!isOpen) tellRestriction({ source })
  return isOpen
}

/** Where the background of a page may come from. */
export const backgroundSourcesOf = (design: OpenDesign, page: DesignPage): ReplacementSource =>
  pictureSourcesOf(design, { ...groundOf(page), type: 'background' })
