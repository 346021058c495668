import type { PermissionMap } from './atomicPermission'

export type HandingOut = 'download' | 'print' | 'share' | 'export' | 'distribute' | 'duplicate'

const needsApproval = (value: unknown) => value === 'restricted' || value === 'restrict'

/** What a template says of an act with the whole design. Older ones name it without what it belongs to. */
const saidOf = (rules: PermissionMap, action: HandingOut): unknown => {
  const said = rules[`design_${action}`] ?? rules[action]
  return said === undefined && action === 'export' ? saidOf(rules, 'download') : said
}

/** What stays within reach of a design that its template locks, unless it says otherwise. */
const staysOpen = new Set<HandingOut>(['distribute', 'duplicate'])

/**
 * Whether a design may leave its workspace in this way, and whether somebody has to agree first. The workflows of the workspace
 * can ask for that, too.
 */
export function evaluateTemplateGate(
  rules: PermissionMap | undefined,
  action: HandingOut,
  isGuardedByWorkflow = false,
): { gate: boolean; requiresApproval: boolean } {
  const said = rules && saidOf(rules, action)
  const gate = said === 'allow' || needsApproval(said) || (said !== 'deny' && (!rules?.locked || staysOpen.has(action)))
  return { gate, requiresApproval: gate && (needsApproval(said) || isGuardedByWorkflow) }
}
