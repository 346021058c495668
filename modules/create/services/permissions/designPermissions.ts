import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { CanvasElement } from '~/modules/create/services/page/element'
import {
  elementKey,
  type Operation,
  type PermissionMap,
  type ProjectType,
  resolveAtomicPermission,
} from './atomicPermission'

/** What this person may do with this design. */
export type DesignPermissions = {
  /** An element of the open page, unless another one is named. */
  canOnElement: (element: CanvasElement, operation: Operation, page?: DesignPage) => boolean
  canOnBackground: (page: DesignPage | undefined) => boolean
  canOnDesign: (key: string) => boolean
  canExport: boolean
  canShare: boolean
  canPrint: boolean
  canChangeCanvasSize: boolean
  canAnimate: boolean
  canAddPage: boolean
  canDeletePage: boolean
  canReorderPages: boolean
}

/** The rules that a template gives to the designs made from it, by the names under which they are stored. */
export type DesignRules = {
  template_permission?: PermissionMap
  /** By the id of an element, or of a page's background. */
  element_permissions?: Record<string, PermissionMap | undefined>
  /** For all elements that have no rules of their own; a key may be a bare operation, for every kind. */
  defaultElementPermissions?: PermissionMap
  template_export_settings?: { allowedFormats?: string[]; [setting: string]: unknown }
}

const isSet = (rules: object | undefined) => Object.keys(rules ?? {}).length > 0

/** Whether there is anything that holds those who use the template. */
export const hasRules = (rules: DesignRules): boolean =>
  isSet(rules.template_permission) ||
  isSet(rules.element_permissions) ||
  isSet(rules.defaultElementPermissions) ||
  isSet(rules.template_export_settings)

type Given = {
  rules: DesignRules
  projectType: ProjectType
  viewOnly: boolean
  openPage: () => DesignPage | undefined
}

export const backgroundKey = 'background_editContent'

const needsApproval = (value: unknown) => value === 'restricted' || value === 'restrict'

export function resolveDesignPermissions({ rules, projectType, viewOnly, openPage }: Given): DesignPermissions {
  const { template_permission: template = {}, element_permissions: elementPermissions } = rules
  const common = { templatePermissions: template, elementPermissions, projectType, viewOnly }
  const hasRules = elementPermissions !== undefined || Object.keys(template).length > 0
  const canOnDesign = (atomicKey: string) => resolveAtomicPermission({ ...common, atomicKey })
  /** Older templates name these three without what they belong to. */
  const canHandOut = (operation: 'download' | 'print' | 'share') => {
    const atomicKey = `design_${operation}`
    const value = template[atomicKey] ?? template[operation]
    const templatePermissions = { ...template, [atomicKey]: needsApproval(value) ? 'allow' : value }
    return resolveAtomicPermission({ ...common, templatePermissions, atomicKey })
  }
  return {
    canOnDesign,
    canOnElement(element, operation, page = openPage()) {
      // Most designs have no rules, and thousands of elements.
      if (!hasRules && !element.metadata && !page?.permissions) return !viewOnly
      const atomicKey = elementKey(element.type, operation)
      return resolveAtomicPermission({ ...common, element, atomicKey, pagePermissions: page?.permissions })
    },
    canOnBackground: (page) =>
      resolveAtomicPermission({
        ...common,
        element: { id: page?.background?.id ?? '' },
        atomicKey: backgroundKey,
        pagePermissions: page?.permissions,
      }),
    canExport: canHandOut('download'),
    canShare: canHandOut('share'),
    canPrint: canHandOut('print'),
    canChangeCanvasSize: canOnDesign('design_resize'),
    canAnimate: canOnDesign('design_animate'),
    canAddPage: canOnDesign('design_addPage'),
    canDeletePage: canOnDesign('design_deletePage'),
    canReorderPages: canOnDesign('design_reorderPages'),
  }
}
