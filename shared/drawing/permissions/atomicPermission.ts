import type { CanvasElement, ElementType } from '~/shared/drawing/page/element'
import type { ElementKind, Operation } from './permissionCatalogue'

/** "allow" or "deny" by key, such as `text_move` or `design_share`. What a map does not decide, the next one does. */
export type PermissionMap = { locked?: boolean; [key: string]: unknown }

/** What the editor behaves as: a template is free for its author and restricted for all who use it. */
export type ProjectType = 'design' | 'template' | 'restricted_design'

const kinds: Partial<Record<ElementType, ElementKind>> = {
  text: 'text',
  image: 'image',
  'clip-frame': 'image',
  logo: 'logo',
  icon: 'icon',
  video: 'video',
  rectangle: 'shape',
  circle: 'shape',
  shape: 'shape',
  'svg-path': 'shape',
  qrcode: 'qrCode',
  table: 'table',
  chart: 'chart',
  group: 'group',
  frame: 'group',
}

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

/** The nearest rule decides: that of the element, of its page, of the template. Without any, only a lock refuses. */
export function resolveAtomicPermission(request: PermissionRequest): boolean {
  const { element, atomicKey: key, templatePermissions: template, pagePermissions: page, projectType } = request
  if (request.viewOnly && !forViewers.has(key)) return false
  if (projectType === 'template') return true
  const own = ownRules(element, request.elementPermissions)
  const operation = key.slice(key.indexOf('_') + 1)
  const { defaultPermissions: usual } = request
  return (
    decided(own?.[key]) ??
    decided(own?.[operation]) ??
    decided(page?.[key]) ??
    (element && (decided(usual?.[key]) ?? decided(usual?.[operation]))) ??
    decided(template?.[key]) ??
    (element && operation === 'editContent' ? decided(template?.element_edit) : undefined) ??
    !(template?.locked || page?.locked)
  )
}
