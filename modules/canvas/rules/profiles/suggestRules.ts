/*
 * Asks an AI to turn a sentence into rules, and lets through only what the catalogue of rules
 * knows. suggestRules gathers facts about the open design, builds the messages, sends them and
 * parses the answer, mending it if need be. The validators then filter the answer and push a line
 * for what they refuse into one shared warnings array, which is returned with the rules for a
 * person to look through. Nothing here changes the design.
 */
import { callAI } from '~/packages/core/ai/callAI'
import { kindOf } from '~/packages/core/templates/rules/elementKinds'
import type { ElementRule, ProfileBody, RuleMap, RuleSelector } from '~/packages/core/templates/rules/profileBody'
import type { RuledDesign } from '~/packages/core/templates/rules/ruledDesign'
import { elementViews } from '~/packages/core/templates/rules/ruledDesign'
import { isObject } from '~/packages/db/isObject'
import { isKnownKey } from '~/shared/drawing/permissions/describeProfile'
import { designRules, elementKinds, operationRules } from '~/packages/core/templates/rules/permissionCatalogue'

type Context = {
  templateName?: string
  templateKind?: string
  elementTypeCounts?: Record<string, number>
  knownRoles?: string[]
  currentProjectPerms?: RuleMap
}

/**
 * The shape and the words asked for here are what suggestRules and validRules read, so a key or
 * value renamed on one side must be renamed on the other. What the AI returns is checked again all
 * the same.
 */
const system = `You turn a sentence about what people may do with a design template into rules.
Answer only with JSON: {"projectPerms": {key: value}, "defaultElementPerms": {key: value}, "elementRules": [{"selector": {"byTag": tag, "byRole": role}, "permissions": {key: value}, "description": text}], "warnings": [text]}.
Values are "allow" or "deny"; design_download, design_print and design_share also take "restricted", which asks for an approval.
"locked": true in projectPerms forbids all that no rule allows. Use only the keys, tags and roles that you get. Say in "warnings" what you could not understand or express.`

const tags = Object.keys(elementKinds)
const designKeys = Object.keys(designRules)

const catalogueLines = () => {
  // Crosses every tag with every operation, so the tag "text" and the operation "move" give the
  // key "text_move".
  const elementKeys = tags.flatMap((tag) =>
    Object.entries(operationRules).map(([operation, { explanation }]) => [`${tag}_${operation}`, explanation.english]),
  )
  const ofDesign = Object.entries(designRules).map(([key, { explanation }]) => [key, explanation.english])
  return [...ofDesign, ...elementKeys].map(([key, words]) => `  ${key}  // ${words}`).join('\n')
}

/** What the AI is told of the open template, and of the words that rules have. */
export function buildPermissionSuggestionMessages(request: string, context: Context = {}) {
  // All of the context is optional. The defaults let the lengths below be taken without further
  // checks.
  const { templateName, templateKind, elementTypeCounts = {}, knownRoles = [], currentProjectPerms = {} } = context
  // Kinds with a count of 0 are dropped, since flatMap flattens the empty array away: text 3 and
  // image 0 leave "text=3".
  const counts = Object.entries(elementTypeCounts).flatMap(([type, count]) => (count > 0 ? `${type}=${count}` : []))
  // Parts without content are false or empty here and are filtered out, so the heading for the
  // current state appears only if there is something under it.
  const state = [
    templateName && `Template name: ${templateName}`,
    templateKind && `Template kind: ${templateKind}`,
    counts.length > 0 && `Elements present: ${counts.join(', ')}`,
    knownRoles.length > 0 && `Known element roles: ${knownRoles.join(', ')}`,
    Object.keys(currentProjectPerms).length > 0 &&
      `Current project-level permissions: ${JSON.stringify(currentProjectPerms)}`,
  ].filter(Boolean)
  const content = [
    `Permission catalog (only these keys are valid):\n${catalogueLines()}\n`,
    `Valid element tags: ${tags.join(', ')}`,
    `Valid design operations (project-level): ${designKeys.join(', ')}${
      state.length > 0 ? `\n\nCurrent template state:\n${state.join('\n')}` : ''
    }\n`,
    `Request: ${request}`,
  ].join('\n')
  return [
    { role: 'system' as const, content: system },
    { role: 'user' as const, content },
  ]
}

/**
 * Splitting at the sign gives one piece more than there are signs: "{a{" splits into three, so the
 * count is 2.
 */
const countOf = (text: string, sign: string) => text.split(sign).length - 1

/** Mends what models get wrong: commas too many, curly quotes, an end that is missing. */
function repaired(text: string): string {
  // Doubled commas go first, so that "1,,}" becomes "1,}" and then "1}". The other way round, one
  // comma would be left before the brace.
  const mended = text
    .replaceAll(/,\s*,/g, ',')
    .replaceAll(/,(\s*[}\]])/g, '$1')
    .replaceAll(/[“”]/g, '"')
    .replaceAll(/[‘’]/g, "'")
  // Held at 0 or above because repeat throws on a negative number, as it would get from a text
  // with more closing signs than opening ones.
  const braces = Math.max(0, countOf(mended, '{') - countOf(mended, '}'))
  const brackets = Math.max(0, countOf(mended, '[') - countOf(mended, ']'))
  return mended + '}'.repeat(braces) + ']'.repeat(brackets)
}

/** The object in an answer, whatever stands around it. */
export function parseAiJsonObject(answer: string): Record<string, unknown> {
  // Takes what is inside the first code fence, with or without the word json. If there is no
  // closed fence, the whole answer is searched.
  const text = /```(?:json)?([^]*?)```/i.exec(answer)?.[1] ?? answer
  const start = text.indexOf('{')
  if (start < 0) throw new Error('AI response did not contain a JSON object')
  const end = text.lastIndexOf('}')
  // Cuts from the first opening to the last closing brace, which drops any talk around the object.
  // If no closing brace follows, the text is kept to its end, so that repaired can add what is
  // missing.
  const found = text.slice(start, end > start ? end + 1 : undefined)
  try {
    // The text is tried unchanged first. Repairing at once would also alter valid answers, such as
    // one with curly quotes inside a description.
    const parsed: unknown = JSON.parse(found)
    if (isObject(parsed)) return parsed
  } catch {
    // Read once more below.
  }
  let parsed: unknown
  try {
    // A second failure is thrown with the parser's message and the error as its cause.
    // DescribeRulesDialog shows that message under the text field.
    parsed = JSON.parse(repaired(found))
  } catch (error) {
    throw new Error(`AI response was not valid JSON: ${error instanceof Error ? error.message : ''}`, { cause: error })
  }
  if (!isObject(parsed)) throw new Error('AI response did not parse to an object')
  return parsed
}

/**
 * Typed as a set of unknown, so that has can be asked about any value from the answer without a
 * cast.
 */
const values = new Set<unknown>(['allow', 'deny', 'inherit'])
/**
 * The keys that may also be "restricted". They are the same three that the system message names.
 */
const approvable = new Set(['design_download', 'design_print', 'design_share'])

function validRules(rules: unknown, warnings: string[]): RuleMap {
  // A part that is absent or not an object counts as no rules, without a warning.
  if (!isObject(rules)) return {}
  // "locked" is taken with true alone, so "locked": false is refused with a warning. Other keys
  // must be known and have a value from the set; "restricted" passes for design_share, but not for
  // text_move.
  const isValid = ([key, value]: [string, unknown]) =>
    key === 'locked'
      ? value === true
      : isKnownKey(key) && (values.has(value) || (value === 'restricted' && approvable.has(key)))
  const entries = Object.entries(rules)
  for (const entry of entries) if (!isValid(entry)) warnings.push(`unknown rule: ${entry[0]} = ${String(entry[1])}`)
  return Object.fromEntries(entries.filter(isValid))
}

/**
 * Builds a new selector from the two fields that are understood, so others such as byName don't
 * get through. A tag must be in the catalogue, while a role can be any text that isn't blank. The
 * result is undefined if neither is left.
 */
export function validateSuggestedSelector(selector: unknown, warnings: string[]): RuleSelector | undefined {
  if (!isObject(selector)) return undefined
  const { byTag, byRole } = selector
  const valid: RuleSelector = {}
  if (typeof byTag === 'string') {
    if (tags.includes(byTag)) valid.byTag = byTag
    else warnings.push(`unknown tag in selector: ${byTag}`)
  }
  if (typeof byRole === 'string' && byRole.trim()) valid.byRole = byRole.trim()
  if (valid.byTag || valid.byRole) return valid
  warnings.push('selector had no usable byTag or byRole')
  return undefined
}

export function validateSuggestedRules(list: unknown, warnings: string[]): ElementRule[] {
  const rules: ElementRule[] = []
  for (const item of Array.isArray(list) ? list : []) {
    if (!isObject(item)) continue
    const selector = validateSuggestedSelector(item.selector, warnings)
    // Permissions are checked only under a usable selector, so a dropped rule doesn't add warnings
    // about its keys as well.
    const permissions = selector ? validRules(item.permissions, warnings) : {}
    if (!selector || Object.keys(permissions).length === 0) continue
    const { description } = item
    // Spread in below, so a rule without a description has no such key at all, rather than one
    // that is undefined.
    const words = typeof description === 'string' && description ? { description } : {}
    // Numbered by the rules kept so far, which makes the ids unique within one answer and free of
    // gaps. They start again at "ai-0" in the next answer, so they can't tell rules of different
    // answers apart.
    rules.push({ id: `ai-${rules.length}`, selector, permissions, ...words })
  }
  return rules
}

export type Suggestion = { body: ProfileBody; warnings: string[] }

/** Rules that a sentence asks for, and what of it could not be understood. */
export async function suggestRules(request: string, templateName: string, design: RuledDesign): Promise<Suggestion> {
  const views = elementViews(design)
  const elementTypeCounts: Record<string, number> = {}
  // Counts elements by kind, not by type, so types that kindOf puts together share one number.
  for (const { type } of views) elementTypeCounts[kindOf(type)] = (elementTypeCounts[kindOf(type)] ?? 0) + 1
  // Roles are told once each; an element without a role adds nothing, since the empty array is
  // flattened away.
  const context = {
    templateName,
    templateKind: 'design',
    elementTypeCounts,
    knownRoles: [...new Set(views.flatMap(({ role }) => role ?? []))],
    currentProjectPerms: design.metadata.template_permission,
  }
  // A failed call or an unreadable answer rejects the promise, and the dialog gets it as the error
  // of its mutation.
  const answer = parseAiJsonObject(await callAI({ messages: buildPermissionSuggestionMessages(request, context) }))
  // The AI may leave warnings out or mix in other values, so only strings from an array are kept.
  const told = Array.isArray(answer.warnings) ? answer.warnings.filter((one) => typeof one === 'string') : []
  // The validators below append to this array, so the AI's own warnings come first, followed by
  // those on design rules, defaults and element rules, in that order.
  const warnings: string[] = [...told]
  // Page rules stay empty: the answer format has no place for them.
  const body = {
    projectPerms: validRules(answer.projectPerms, warnings),
    defaultElementPerms: validRules(answer.defaultElementPerms, warnings),
    pagePerms: {},
    elementRules: validateSuggestedRules(answer.elementRules, warnings),
  }
  return { body, warnings }
}
