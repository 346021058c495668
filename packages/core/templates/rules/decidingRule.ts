/** "allow" or "deny" by key, such as `text_move` or `design_share`. What a map does not decide, the next one does. */
export type DecidedRules = { locked?: boolean; [key: string]: unknown }

export type RuleRequest = {
  /** An element, or the background of a page, which has rules under its own id. */
  element?: { id: string; metadata?: { [member: string]: unknown } }
  atomicKey: string
  templatePermissions?: DecidedRules
  elementPermissions?: { [id: string]: DecidedRules | undefined }
  /** For all elements that have no rules of their own. */
  defaultPermissions?: DecidedRules
  pagePermissions?: DecidedRules
}

/** Where a rule stands: at the element, its page, for all elements, in the template; or there is none. */
export type RuleLevel = 'element' | 'page' | 'default' | 'template' | 'system'

const decided = (value: unknown): boolean | undefined =>
  value === 'allow' ? true : value === 'deny' ? false : undefined

const isMap = (value: unknown): value is DecidedRules => typeof value === 'object' && value !== null

/** By which id rules name an element: a copy bears those of what it was made of. */
export const ruledId = ({ id, metadata }: NonNullable<RuleRequest['element']>): string =>
  typeof metadata?.ruledAs === 'string' ? metadata.ruledAs : id

/** The rules of an element itself, wherever they stand. */
export function ownRules(
  element: RuleRequest['element'],
  elementPermissions: RuleRequest['elementPermissions'],
): DecidedRules | undefined {
  const own =
    element &&
    (elementPermissions?.[element.id] ?? elementPermissions?.[ruledId(element)] ?? element.metadata?.permissions)
  return isMap(own) ? own : undefined
}

/** The nearest rule decides: that of the element, of its page, of the template. Without any, only a lock refuses. */
export function decidingRule(request: RuleRequest): { isAllowed: boolean; level: RuleLevel } {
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
