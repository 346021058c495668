import { expect, it } from 'vitest'
import { describeRuleConditions, emptyRuleForm, ruleOf } from './mailRules'

const words = (_key: string, english: unknown, values: Record<string, unknown> = {}) =>
  String(english).replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(values[name]))

it('keeps of a form what its action needs, and reads a rule in one line', () => {
  const form = { ...emptyRuleForm, match_from_domain: '  ', action_folder_id: 'f', action_label: ' Money ' }
  expect(ruleOf({ ...form, action: 'label' })).toMatchObject({
    match_from_domain: null,
    action_folder_id: null,
    action_label: 'Money',
  })
  expect(ruleOf(form)).toMatchObject({ action_folder_id: 'f', action_label: null, match_is_read: null })

  const none = { ...ruleOf(form), match_similar_min_ratio: null, match_similar_subject: null }
  expect(describeRuleConditions(none, words as never)).toBe('—')
  const some = { ...none, match_from_domain: 'havn.example', match_similar_min_ratio: 0.874, match_is_read: false }
  expect(describeRuleConditions(some, words as never)).toBe('from @havn.example · ≈87% similar to "…" · unread')
})
