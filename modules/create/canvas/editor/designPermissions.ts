import type { CanvasElement } from '~/modules/create/canvas/document/element'

/** What this person may do with this design. */
export type DesignPermissions = {
  canOnElement: (element: CanvasElement, operation: string) => boolean
  canOnDesign: (operation: string) => boolean
  canExport: boolean
  canShare: boolean
  canPrint: boolean
  canChangeCanvasSize: boolean
  canAnimate: boolean
  canAddPage: boolean
  canDeletePage: boolean
  canReorderPages: boolean
}

/** Who may edit may do everything; who may only look may do nothing that changes the design. */
export function designPermissionsFor(canEdit: boolean): DesignPermissions {
  return {
    canOnElement: () => canEdit,
    canOnDesign: () => canEdit,
    canExport: true,
    canShare: canEdit,
    canPrint: true,
    canChangeCanvasSize: canEdit,
    canAnimate: canEdit,
    canAddPage: canEdit,
    canDeletePage: canEdit,
    canReorderPages: canEdit,
  }
}
