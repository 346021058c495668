/*
 * Lays a permission profile over a template and reports the difference, without saving anything.
 * Template, defaults, pages and elements are handled in turn, each behind its own switch, and all
 * pass through `mergeRules`, which makes the new map. `changesBetween` then fills the diff: for
 * template and defaults it compares old with new, for pages and element rules it lists what the
 * profile itself says. Callers get pages as patches by id, but metadata and elements whole.
 */
import { describeSelector } from './describeSelector'
import { type MatchText, selectorTest } from './matchesSelector'
import {
  type ElementView,
  isDecision,
  type ProfileBody,
  type RuledMetadata,
  type RuleMap,
  type RuleSelector,
} from './profileBody'

/** "merge" keeps what the profile does not name, "replace" leaves only what it says. */
export type MergeMode = 'merge' | 'replace'

export type RuleChange = { keyName: string; before?: unknown; after?: unknown }

export type RuleDiff = {
  ruleId: string
  selector: RuleSelector
  selectorLabel: string
  matchedElementIds: string[]
  permissionChanges: RuleChange[]
  unmatched: boolean
}

export type ProfileDiff = {
  project: RuleChange[]
  defaultElements: RuleChange[]
  pages: RuleChange[]
  elementRules: RuleDiff[]
  unmatchedRules: RuleDiff[]
}

export type ProfileApplyOptions = {
  applyProject: boolean
  applyDefaultElements: boolean
  applyPages: boolean
  applyElementRules: boolean
  mode: MergeMode
  match?: MatchText
}

export type ProfileApplyResult = {
  metadata: RuledMetadata
  elements: ElementView[]
  pagePatches: Record<string, { permissions: RuleMap }>
  diff: ProfileDiff
}

const defaults: ProfileApplyOptions = {
  applyProject: true,
  applyDefaultElements: true,
  applyPages: true,
  applyElementRules: true,
  mode: 'merge',
}

/** The rules of a profile in a map; "inherit" takes a rule away. What is no yes or no belongs to the map alone, and stays. */
export function mergeRules(known: RuleMap = {}, added: RuleMap, mode: MergeMode): RuleMap {
  // Replacing drops the lock along with the decisions; a lock that the profile sets itself comes
  // back when the two maps are joined below.
  const kept =
    mode === 'merge'
      ? known
      : Object.fromEntries(Object.entries(known).filter(([key, value]) => key !== 'locked' && !isDecision(value)))
  // The profile wins where both name a key, and "inherit" is filtered out only after joining: {a:
  // "allow", b: "deny"} with {b: "inherit"} leaves {a: "allow"}.
  return Object.fromEntries(Object.entries({ ...kept, ...added }).filter(([, value]) => value !== 'inherit'))
}

export function changesBetween(before: RuleMap = {}, after: RuleMap = {}): RuleChange[] {
  const keys = new Set([...Object.keys(before), ...Object.keys(after)])
  // Comparing as JSON lets lists and nested maps count as equal by content, though the order of
  // keys inside them still matters.
  return [...keys]
    .filter((key) => JSON.stringify(before[key]) !== JSON.stringify(after[key]))
    .map((keyName) => ({ keyName, before: before[keyName], after: after[keyName] }))
}

type RuledPage = { id: string; permissions?: RuleMap }

function applyElementRules({ elementRules }: ProfileBody, views: ElementView[], { mode, match }: ProfileApplyOptions) {
  const elements = views.map((element) => ({ ...element, permissions: { ...element.permissions } }))
  const [matched, unmatched]: [RuleDiff[], RuleDiff[]] = [[], []]
  /** A second rule for an element adds to the first, or only the last would remain. */
  const replaced = new Set<string>()
  for (const { id: ruleId, selector, permissions } of elementRules) {
    const fits = selectorTest(selector, match)
    const found = elements.filter(fits)
    for (const element of found) {
      // When replacing, {a: "allow"} under the rules {b: "deny"} and then {c: "deny"} becomes {b:
      // "deny"} and then holds both; replacing twice would lose b.
      element.permissions = mergeRules(element.permissions, permissions, replaced.has(element.id) ? 'merge' : mode)
      replaced.add(element.id)
    }
    const list = found.length > 0 ? matched : unmatched
    // The changes are counted from an empty map: they tell what the rule says, "inherit" included,
    // and not what differed at the matched elements.
    list.push({
      ruleId,
      selector,
      selectorLabel: describeSelector(selector),
      matchedElementIds: found.map(({ id }) => id),
      permissionChanges: changesBetween({}, permissions),
      unmatched: found.length === 0,
    })
  }
  return { elements, matched, unmatched }
}

/** What a profile makes of a template, and what it changes there. Nothing that is given is written into. */
export function applyPermissionProfile(
  body: ProfileBody,
  metadata: RuledMetadata,
  elements: ElementView[],
  pages: RuledPage[],
  given: Partial<ProfileApplyOptions> = {},
): ProfileApplyResult {
  const options = { ...defaults, ...given }
  const { mode } = options
  const result: ProfileApplyResult = {
    metadata: { ...metadata },
    elements,
    pagePatches: {},
    diff: { project: [], defaultElements: [], pages: [], elementRules: [], unmatchedRules: [] },
  }
  if (options.applyProject) {
    const { template_permission: known } = metadata
    const next = mergeRules(known, body.projectPerms, mode)
    result.diff.project = changesBetween(known, next)
    // An equal outcome leaves the metadata as it was, so a missing map doesn't turn into an empty
    // one.
    if (result.diff.project.length > 0) result.metadata.template_permission = next
  }
  if (options.applyDefaultElements) {
    const { defaultElementPermissions: known } = metadata
    const next = mergeRules(known, body.defaultElementPerms, mode)
    result.diff.defaultElements = changesBetween(known, next)
    if (result.diff.defaultElements.length > 0) result.metadata.defaultElementPermissions = next
  }
  // A profile without page rules leaves the pages alone even when replacing, whereas empty
  // template rules would then still clear decisions. Otherwise every page gets a patch, changed or
  // not.
  if (options.applyPages && Object.keys(body.pagePerms).length > 0) {
    result.diff.pages = changesBetween({}, body.pagePerms)
    for (const { id, permissions } of pages) {
      result.pagePatches[id] = { permissions: mergeRules(permissions, body.pagePerms, mode) }
    }
  }
  // Without element rules the result carries the very array that was given, not a copy.
  if (options.applyElementRules && body.elementRules.length > 0) {
    const { elements: ruled, matched, unmatched } = applyElementRules(body, elements, options)
    result.elements = ruled
    result.diff.elementRules = matched
    result.diff.unmatchedRules = unmatched
  }
  return result
}
