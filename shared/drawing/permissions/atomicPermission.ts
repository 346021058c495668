import type { CanvasElement, ElementType } from '~/shared/drawing/page/element'
import { kindOfType } from '~/packages/core/templates/rules/elementKinds'
import type { ElementKind, Operation } from './permissionCatalogue'

/** "allow" or "deny" by key, such as `text_move` or `design_share`. What a map does not decide, the next one does. */
export type PermissionMap = { locked?: boolean; [key: string]: unknown }

/** What the editor behaves as: a template is free for its author and restricted for all who use it. */
export type ProjectType = 'design' | 'template' | 'restricted_design'

const kinds: Partial<Record<ElementType, ElementKind>> = kindOfType

export const elementKind = (type: ElementType): ElementKind | undefined => kinds[type]

export const elementKey = (type: ElementType, operation: Operation): string => `${kinds[type] ?? type}_${operation}`

export type PermissionRequest = {
  /** An element, or the background of a page, which has rules under its own id. */
  element?: Pick<CanvasElement, 'id' | 'metadata'>
  atomicKey: string
  templatePermissions?: PermissionMap
  elementPermissions?: Record<string, PermissionMap | undefined>
  /** For all elements that have no rules of their own. */
  defaultPermissions?: PermissionMap
  pagePermissions?: PermissionMap
  projectType: ProjectType
  viewOnly?: boolean
}

/** Looking includes taking a copy along, as far as the template lets anybody do that. */
const forViewers = new Set(['design_download', 'design_print'])

const decided = (value: unknown): boolean | undefined =>
  value === 'allow' ? true : value === 'deny' ? false : undefined

const isMap = (value: unknown): value is PermissionMap => typeof value === 'object' && value !== null

/** The rules of an element itself, wherever they stand. */
export const ownRules = (
  element: PermissionRequest['element'],
  elementPermissions: PermissionRequest['elementPermissions'],
): PermissionMap | undefined => {
  const own = element && (elementPermissions?.[element.id] ?? element.metadata?.permissions)
  return isMap(own) ? own : undefined
}

/** Where a rule stands: at the element, its page, for all elements, in the template; or there is none. */
export type RuleLevel = 'element' | 'page' | 'default' | 'template' | 'system'

/** The nearest rule decides: that of the element, of its page, of the template. Without any, only a lock refuses. */
export function decidingRule(request: PermissionRequest): { isAllowed: boolean; level: RuleLevel } {
  const { element, atomicKey: key, templatePermissions: template, pagePermissions: page } = request
  const own = ownRules(element, request.elementPermissions)
  const operation = key.slice(key.indexOf('_') + 1)
  const { defaultPermissions: usual } = request
  const at = (level: RuleLevel, isAllowed: boolean) => ({ level, isAllowed })
  const atElement = decided(own?.[key]) ?? decided(own?.[operation])
  if (atElement !== undefined) return at('element', atElement)
  const atPage = decided(page?.[key])
  if (atPage !== undefined) return at('page', atPage)
  const forAll = element && (decided(usual?.[key]) ?? decided(usual?.[operation]))
  if (forAll !== undefined) return at('default', forAll)
  const inTemplate =
    decided(template?.[key]) ??
    (element && operation === 'editContent' ? decided(template?.element_edit) : undefined) ??
    (template?.locked ? false : undefined)
  if (inTemplate !== undefined) return at('template', inTemplate)
  return page?.locked ? at('page', false) : at('system', true)
}

export function resolveAtomicPermission(request: PermissionRequest): boolean {
  if (request.viewOnly && !forViewers.has(request.atomicKey)) return false
  return request.projectType === 'template' || decidingRule(request).isAllowed
}
