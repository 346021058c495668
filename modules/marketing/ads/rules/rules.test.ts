import { expect, it } from 'vitest'
import { toRuleTrigger } from '~/packages/core/marketing/adRules'
import { emptyRuleForm, ruleChanges, toRuleForm, toRuleRow, validateRuleForm, type RuleForm } from './rules'

const filled: RuleForm = {
  ...emptyRuleForm,
  name: 'Dear clicks',
  trigger_type: 'spend_above',
  trigger_threshold: '50',
  action_type: 'pause',
}
const condition = { id: 'one', trigger_type: 'ctr_below', threshold: 2, comparison: 'below' as const }
const several = { use_advanced_mode: true, trigger_type: '', trigger_threshold: '' }

it.each<[Partial<RuleForm>, object]>([
  [{}, {}],
  [
    { name: ' ', action_type: '' },
    { name: 'Rule name is required', action_type: 'Select an action' },
  ],
  [{ trigger_type: '', trigger_threshold: '' }, { trigger_type: 'Select a trigger condition' }],
  [{ trigger_threshold: '' }, { trigger_threshold: 'Threshold value is required' }],
  [{ trigger_type: 'ctr_above', trigger_threshold: '120' }, { trigger_threshold: 'Must be at most 100' }],
  [{ trigger_threshold: '-5' }, { trigger_threshold: 'Must be at least 0' }],
  [{ action_type: 'increase_budget', action_value: '40' }, { action_value: 'Limited to 25% by safety settings' }],
  [{ action_type: 'increase_budget', action_value: '' }, {}],
  [{ action_type: 'decrease_budget', action_value: '' }, { action_value: 'Limited to 10% by safety settings' }],
  [{ action_type: 'decrease_budget', action_value: '0' }, { action_value: 'Must be a positive percentage' }],
  [several, { trigger_conditions: 'Add at least one condition' }],
  [
    { ...several, trigger_conditions: [{ ...condition, threshold: 120 }] },
    { trigger_conditions: 'Must be at most 100' },
  ],
])('finds what is wrong with %j', (changes, problems) => {
  expect(validateRuleForm({ ...filled, ...changes }, 25, 10)).toEqual(problems)
})

it('leaves fields alone that nobody has touched', () => {
  expect(validateRuleForm(emptyRuleForm, 25, 10, new Set(['name']))).toEqual({ name: 'Rule name is required' })
})

it('stores what was filled in, and nothing that was switched off', () => {
  const typed = { ...filled, cooldown_hours: '0', trigger_lookback_days: '', is_simulation: true }
  const row = toRuleRow({ ...typed, action_type: 'add_label', trigger_conditions: [condition] })
  expect(row).toMatchObject({
    platform: null,
    account_id: null,
    cooldown_hours: 24,
    trigger_lookback_days: 7,
    trigger_conditions: null,
    action_config: {},
    is_simulation: true,
  })
  const advanced = toRuleRow({ ...filled, ...several, trigger_conditions: [condition] })
  expect(toRuleTrigger(advanced)).toEqual([condition])
  expect(toRuleRow(toRuleForm(advanced))).toEqual(advanced)
})

it('leaves to a colleague what somebody has not changed, and never halves of an act', () => {
  const cut: RuleForm = { ...filled, action_type: 'decrease_budget', action_value: '10' }
  expect(ruleChanges({ ...cut, action_value: '20' }, cut)).toEqual({
    action_type: 'decrease_budget',
    action_value: 20,
    action_config: {},
  })
})

it('reads one trigger as a condition', () => {
  const trigger = { trigger_type: 'clicks_below', trigger_threshold: 30, trigger_conditions: null }
  expect(toRuleTrigger(trigger)).toMatchObject([{ comparison: 'below', threshold: 30 }])
  expect(toRuleTrigger({ ...trigger, trigger_type: null })).toEqual([])
})
