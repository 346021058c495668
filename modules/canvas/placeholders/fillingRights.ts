import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { hasRestrictedReplaceSource, isPicture } from '~/modules/canvas/editor/permissions/replacing'
import type { DesignPermissions } from '~/shared/drawing/permissions/designPermissions'

/** What may be filled in a design. Where its template says from where pictures and films come, none comes from elsewhere. */
export function fillingRights(design: OpenDesign): Pick<DesignPermissions, 'canOnElement'> {
  const permissions = design.permissions.get()
  const takesFiles = permissions.canUse('upload')
  return {
    canOnElement(element, operation, page) {
      if (!permissions.canOnElement(element, operation, page)) return false
      const isFile = operation === 'editContent' && (isPicture(element) || element.type === 'video')
      return !isFile || (takesFiles && !hasRestrictedReplaceSource(design, element))
    },
  }
}
