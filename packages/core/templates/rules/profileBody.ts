import { kindOf } from './elementKinds'
import { describeSelector } from './describeSelector'

/** "allow", "deny" and so on, by key. */
export type RuleMap = { [key: string]: unknown }

/** Which elements a rule is for: all that is said has to hold. */
export type RuleSelector = {
  /** The kind of element. */
  byTag?: string
  byRole?: string
  /** Part of its name among the layers. */
  byName?: string
  /** A regular expression that its words match. */
  byContentMatch?: string
}

export type ElementRule = { id: string; selector: RuleSelector; permissions: RuleMap; description?: string }

/** Rules of a template that others can take over. */
export type ProfileBody = {
  projectPerms: RuleMap
  defaultElementPerms: RuleMap
  pagePerms: RuleMap
  elementRules: ElementRule[]
}

/** An element as profiles see it. */
export type ElementView = {
  id: string
  type: string
  name?: string
  text?: string
  role?: string
  permissions: RuleMap
}

/** What profiles read and write beside the pages of a template. */
export type RuledMetadata = {
  template_permission?: RuleMap
  defaultElementPermissions?: RuleMap
  permissions?: unknown
  [member: string]: unknown
}

const decisions = new Set<unknown>(['allow', 'deny', 'inherit', 'restricted', 'restrict'])

/** A yes or no, in contrast to listed texts, sources and the like, which fit one element alone. */
export const isDecision = (value: unknown): boolean => decisions.has(value)

export const decisionsIn = (rules: RuleMap): RuleMap =>
  Object.fromEntries(Object.entries(rules).filter(([, value]) => isDecision(value)))

const isMap = (value: unknown): value is RuleMap => typeof value === 'object' && value !== null && !Array.isArray(value)

/** The kinds of which all elements have the same rules: those are for every one. */
function evenKinds(elements: ElementView[]): Set<string> {
  const known = new Map<string, { rules: string; isEven: boolean; count: number }>()
  for (const { type, permissions } of elements) {
    const tag = kindOf(type)
    const rules = JSON.stringify(Object.entries(decisionsIn(permissions)).toSorted())
    const { isEven = true, count = 0, rules: first = rules } = known.get(tag) ?? {}
    known.set(tag, { rules: first, isEven: isEven && first === rules, count: count + 1 })
  }
  return new Set([...known].flatMap(([tag, { isEven, count }]) => (isEven && count > 1 ? tag : [])))
}

/**
 * The rules that a template has, in a form that fits others: for a kind of element, or for those that are called the same
 * there. Where two of these differ, a no wins.
 */
export function profileBodyFromTemplate(metadata: RuledMetadata, elements: ElementView[]): ProfileBody {
  const even = evenKinds(elements)
  const groups = new Map<string, { selector: RuleSelector; permissions: RuleMap }>()
  for (const { type, role: own, permissions } of elements) {
    const decided = Object.entries(decisionsIn(permissions))
    if (decided.length === 0) continue
    const tag = kindOf(type)
    const role = even.has(tag) ? undefined : own
    const key = `${tag}::${role ?? ''}`
    const group = groups.get(key) ?? { selector: { byTag: tag, ...(role && { byRole: role }) }, permissions: {} }
    groups.set(key, group)
    for (const [name, value] of decided) if (group.permissions[name] !== 'deny') group.permissions[name] = value
  }
  return {
    projectPerms: { ...metadata.template_permission, ...(isMap(metadata.permissions) && metadata.permissions) },
    defaultElementPerms: { ...metadata.defaultElementPermissions },
    pagePerms: {},
    elementRules: [...groups].map(([key, { selector, permissions }]) => ({
      id: `auto-${key}`,
      selector,
      permissions,
      description: describeSelector(selector),
    })),
  }
}

const hasAny = (rules: RuleMap) => Object.keys(rules).length > 0

export const isEmptyBody = (body: ProfileBody): boolean =>
  !hasAny(body.projectPerms) &&
  !hasAny(body.defaultElementPerms) &&
  !hasAny(body.pagePerms) &&
  body.elementRules.length === 0
