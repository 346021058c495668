import type { CanvasElement, ElementType } from '~/modules/create/services/page/element'

/** What is done to an element, in the words of its rules. */
export type Operation =
  | 'add'
  | 'editContent'
  | 'resize'
  | 'crop'
  | 'move'
  | 'rotate'
  | 'duplicate'
  | 'delete'
  | 'styleFill'
  | 'styleStroke'
  | 'styleOpacity'
  | 'styleEffects'
  | 'styleCornerRadius'
  | 'styleHighlight'
  | 'styleAlignment'
  | 'styleSpacing'
  | 'styleFontFamily'
  | 'styleFontSize'
  | 'styleTextStyle'

/** "allow" or "deny" by key, such as `text_move` or `design_share`. What a map does not decide, the next one does. */
export type PermissionMap = { locked?: boolean; [key: string]: unknown }

/** What the editor behaves as: a template is free for its author and restricted for all who use it. */
export type ProjectType = 'design' | 'template' | 'restricted_design'

const kinds: Partial<Record<ElementType, string>> = {
  'clip-frame': 'image',
  rectangle: 'shape',
  circle: 'shape',
  'svg-path': 'shape',
  qrcode: 'qrCode',
}

export const elementKey = (type: ElementType, operation: Operation): string => `${kinds[type] ?? type}_${operation}`

type Request = {
  /** An element, or the background of a page, which has rules under its own id. */
  element?: Pick<CanvasElement, 'id' | 'metadata'>
  atomicKey: string
  templatePermissions?: PermissionMap
  elementPermissions?: Record<string, PermissionMap | undefined>
  pagePermissions?: PermissionMap
  projectType: ProjectType
  viewOnly?: boolean
}

/** Looking includes taking a copy along. */
const forViewers = new Set(['design_download', 'design_print'])

const decisions: Record<string, boolean | undefined> = { allow: true, deny: false }
const decided = (value: unknown) => (typeof value === 'string' ? decisions[value] : undefined)

const isMap = (value: unknown): value is PermissionMap => typeof value === 'object' && value !== null

/** The nearest rule decides: that of the element, of its page, of the template. Without any, only a lock refuses. */
export function resolveAtomicPermission(request: Request): boolean {
  const { element, atomicKey, templatePermissions, elementPermissions, pagePermissions, projectType } = request
  if (request.viewOnly) return forViewers.has(atomicKey)
  if (projectType === 'template') return true
  const own = element && (elementPermissions?.[element.id] ?? element.metadata?.permissions)
  const operation = atomicKey.slice(atomicKey.indexOf('_') + 1)
  const values = [
    ...(isMap(own) ? [own[atomicKey], own[operation]] : []),
    pagePermissions?.[atomicKey],
    templatePermissions?.[atomicKey],
  ]
  const first = values.map(decided).find((value) => value !== undefined)
  return first ?? !(templatePermissions?.locked || pagePermissions?.locked)
}
