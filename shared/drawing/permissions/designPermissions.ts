import type { DesignPage } from '~/shared/drawing/page/designPage'
import { ownRules } from '~/packages/core/templates/rules/decidingRule'
import {
  type DesignAnswers,
  fileSources,
  groundKey,
  groundOf,
  type RuledElement,
} from '~/packages/core/templates/rules/designParts'
import { elementKey, type PermissionMap, type ProjectType, resolveAtomicPermission } from './atomicPermission'
import type { ElementKind } from '~/packages/core/templates/rules/permissionCatalogue'
import { textsIn } from '~/packages/core/templates/rules/replacementSource'
import { evaluateTemplateGate, type HandingOut } from './templateGate'

/** Where pictures and films come from: the device, one's own library, that of the workspace, a provider of photos. */
export type AssetSource = 'upload' | 'personal' | 'workspace' | 'stock_image'

/** What this person may do with this design. `canOnElement` asks for the open page, unless another one is named. */
export type DesignPermissions = DesignAnswers & {
  /** A template holds this person in any way. */
  hasRules: boolean
  canOnBackground: (page: DesignPage | undefined) => boolean
  /** The only colours that a text may take; nothing where it takes any. */
  colorsFor: (element: RuledElement) => string[] | undefined
  canOnDesign: (key: string) => boolean
  /** Whether pictures and films may come from there. */
  canUse: (source: AssetSource) => boolean
  /** Perhaps only after somebody has agreed: see the three below. */
  canExport: boolean
  canShare: boolean
  canPrint: boolean
  exportRequiresApproval: boolean
  shareRequiresApproval: boolean
  printRequiresApproval: boolean
  canChangeCanvasSize: boolean
  canAnimate: boolean
  canAddPage: boolean
  canDeletePage: boolean
  canReorderPages: boolean
  canAddText: boolean
  canAddImage: boolean
  canAddLogo: boolean
  canAddVideo: boolean
  canAddShape: boolean
  canAddQrCode: boolean
  canAddTable: boolean
  canAddChart: boolean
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

export function resolveDesignPermissions({ rules, projectType, viewOnly, openPage }: Given): DesignPermissions {
  const { template_permission: template = {}, element_permissions: elementPermissions } = rules
  const { defaultElementPermissions: defaultPermissions } = rules
  const common = { templatePermissions: template, elementPermissions, defaultPermissions, projectType, viewOnly }
  const restricts = hasRules(rules)
  const canOnDesign = (atomicKey: string) => resolveAtomicPermission({ ...common, atomicKey })
  const canOnPage: DesignAnswers['canOnPage'] = (atomicKey, page) =>
    resolveAtomicPermission({
      ...common,
      atomicKey,
      pagePermissions: page?.permissions,
      ...(page && atomicKey === groundKey && { element: groundOf(page) }),
    })
  const rulesOf = (element: RuledElement) =>
    projectType === 'template' || !restricts ? undefined : (ownRules(element, elementPermissions) ?? defaultPermissions)
  const canAdd = (kind: ElementKind) =>
    resolveAtomicPermission({ ...common, atomicKey: `${kind}_add`, pagePermissions: openPage()?.permissions })
  const handOut = (action: HandingOut) => {
    if (viewOnly && action === 'share') return { gate: false, requiresApproval: false }
    if (projectType === 'template') return { gate: true, requiresApproval: false }
    return evaluateTemplateGate(template, action)
  }
  const [download, share, print] = [handOut('download'), handOut('share'), handOut('print')]
  return {
    canOnDesign,
    // A lock leaves this to the elements that it leaves open.
    canUse: (source) => projectType === 'template' || template[`asset_${source}`] !== 'deny',
    hasRules: restricts && projectType !== 'template',
    canOnPage,
    rulesOf,
    takesFiles: projectType === 'template' || fileSources.some((source) => template[source] !== 'deny'),
    canOnElement(element, operation, page = openPage()) {
      // Most designs have no rules, and thousands of elements.
      if (!restricts && !element.metadata && !page?.permissions) return !viewOnly
      const atomicKey = elementKey(element.type, operation)
      return resolveAtomicPermission({ ...common, element, atomicKey, pagePermissions: page?.permissions })
    },
    colorsFor(element) {
      const own = rulesOf(element)
      const colors = textsIn(own?.colors ?? own?.['colors-library'])
      return colors.length > 0 ? colors : undefined
    },
    canOnBackground: (page) => canOnPage(groundKey, page),
    canExport: download.gate,
    canShare: share.gate,
    canPrint: print.gate,
    exportRequiresApproval: download.requiresApproval,
    shareRequiresApproval: share.requiresApproval,
    printRequiresApproval: print.requiresApproval,
    canChangeCanvasSize: canOnDesign('design_resize'),
    canAnimate: canOnDesign('design_animate'),
    canAddPage: canOnDesign('design_addPage'),
    canDeletePage: canOnDesign('design_deletePage'),
    canReorderPages: canOnDesign('design_reorderPages'),
    canAddText: canAdd('text'),
    canAddImage: canAdd('image'),
    canAddLogo: canAdd('logo'),
    canAddVideo: canAdd('video'),
    canAddShape: canAdd('shape'),
    canAddQrCode: canAdd('qrCode'),
    canAddTable: canAdd('table'),
    canAddChart: canAdd('chart'),
  }
}
