import type { ElementType } from '~/shared/drawing/page/element'
import { type DecidedRules, decidingRule, type RuleRequest } from '~/packages/core/templates/rules/decidingRule'
import { kindOf, kindOfType } from '~/packages/core/templates/rules/elementKinds'
import type { ElementKind, Operation } from '~/packages/core/templates/rules/permissionCatalogue'

export type PermissionMap = DecidedRules

/** What the editor behaves as: a template is free for its author and restricted for all who use it. */
export type ProjectType = 'design' | 'template' | 'restricted_design'

const kinds: Partial<Record<ElementType, ElementKind>> = kindOfType

export const elementKind = (type: ElementType): ElementKind | undefined => kinds[type]

export const elementKey = (type: string, operation: Operation): string => `${kindOf(type)}_${operation}`

export type PermissionRequest = RuleRequest & { projectType: ProjectType; viewOnly?: boolean }

/** Looking includes taking a copy along, as far as the template lets anybody do that. */
const forViewers = new Set(['design_download', 'design_print'])

export function resolveAtomicPermission(request: PermissionRequest): boolean {
  if (request.viewOnly && !forViewers.has(request.atomicKey)) return false
  return request.projectType === 'template' || decidingRule(request).isAllowed
}
