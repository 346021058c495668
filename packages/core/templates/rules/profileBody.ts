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

/** The rules that a template has, in a form that fits others. Where two elements of a group differ, a no wins. */
export function profileBodyFromTemplate(metadata: RuledMetadata, elements: ElementView[]): ProfileBody {
  const groups = new Map<string, { selector: RuleSelector; permissions: RuleMap }>()
  for (const { type, role, permissions } of elements) {
    const decided = Object.entries(decisionsIn(permissions))
    if (decided.length === 0) continue
    const tag = kindOf(type)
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
