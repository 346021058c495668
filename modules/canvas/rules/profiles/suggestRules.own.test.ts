/*
 * Tests how an AI answer is read and checked, and how a profile is summed up in one line. No AI is
 * called: the answers are written out here.
 */
import { expect, it } from 'vitest'
import { summarizeProfile } from '~/shared/drawing/permissions/describeProfile'
import { parseAiJsonObject, validateSuggestedRules } from './suggestRules'

it('reads what an AI answers, however it wraps it', () => {
  // The fence is stripped and the text cut at its last closing brace, which is the inner one. The
  // strict parse fails; the repair then drops the comma before that brace and adds the one that is
  // missing.
  expect(parseAiJsonObject('Here:\n```json\n{"projectPerms": {"design_share": "deny",},\n```')).toEqual({
    projectPerms: { design_share: 'deny' },
  })
  // Curly quotes fail the strict parse and are straightened for the second one.
  expect(parseAiJsonObject('{“a”: 1}')).toEqual({ a: 1 })
  // Without any opening brace there is nothing to repair, so this error differs from the next,
  // where both parses fail.
  expect(() => parseAiJsonObject('I cannot')).toThrow('AI response did not contain a JSON object')
  expect(() => parseAiJsonObject('{nothing}')).toThrow('AI response was not valid JSON')
})

it('takes only rules that mean something, and says which do not', () => {
  const warnings: string[] = []
  const permissions = { text_move: 'deny', text_fly: 'deny' }
  // The first item fails on its selector, so its permissions are not looked at. The second loses
  // byName, the spaces around the role, and text_fly. The third has no permissions and drops out
  // without a warning.
  const list = [
    { selector: { byTag: 'robot' }, permissions },
    { selector: { byTag: 'text', byRole: ' name ', byName: 'x' }, permissions, description: 'Names stay' },
    { selector: { byTag: 'text' }, permissions: {} },
  ]
  // The id is "ai-0" although the rule stood second, because ids count the rules that are kept.
  expect(validateSuggestedRules(list, warnings)).toEqual([
    {
      id: 'ai-0',
      selector: { byTag: 'text', byRole: 'name' },
      permissions: { text_move: 'deny' },
      description: 'Names stay',
    },
  ])
  // text_fly is listed once, although two items have it: the rule with the unknown tag was dropped
  // before its permissions were checked.
  expect(warnings).toEqual([
    'unknown tag in selector: robot',
    'selector had no usable byTag or byRole',
    'unknown rule: text_fly = deny',
  ])
})

it('sums a profile up in one line', () => {
  const none = { projectPerms: {}, defaultElementPerms: {}, pagePerms: {}, elementRules: [] }
  const denied = { design_share: 'deny', design_print: 'deny', design_animate: 'deny', design_download: 'allow' }
  const rule = (byTag: string, value: string) => ({ id: byTag, selector: { byTag }, permissions: { move: value } })
  expect(summarizeProfile(none)).toBe('No effect')
  // Three operations are denied: two are named, the third becomes the ellipsis, and the allowed
  // one isn't mentioned.
  expect(summarizeProfile({ ...none, projectPerms: denied })).toBe('Prevents Share, Print, …')
  expect(
    summarizeProfile({ ...none, projectPerms: { design_share: 'deny' }, elementRules: [rule('text', 'deny')] }),
  ).toBe('Prevents Share · Locks Texts')
})
