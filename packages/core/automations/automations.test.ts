import { expect, it } from 'vitest'
import { conditionOperatorsFor, isMet } from './conditions'
import { fillIn, unknownPlaceholders } from './placeholders'
import { assignmentPool, countsAsActionStep, type NodeConfig, type NodeType } from './workflowNode'

it.each<[NodeType, NodeConfig, boolean]>([
  ['action', {}, true],
  ['trigger', {}, false],
  ['condition', { true_lanes: [[]] }, false],
  ['condition', { branch_mode: true, false_lanes: [[]] }, true],
  ['switch', { cases: [{ id: 'a', value: 'won', lanes: [] }], default_lanes: [[]] }, true],
  ['ai_decision', { cases: [{ id: 'a', value: 'won', lanes: [] }] }, false],
  ['ai_agent', { goal: '  ', allowed_actions: ['notify'] }, false],
  ['ai_agent', { goal: 'Answer', allowed_actions: [''] }, false],
  ['ai_agent', { goal: 'Answer', allowed_actions: ['notify'] }, true],
])('knows whether a step "%s" with %o does something: %s', (type, config, expected) => {
  expect(countsAsActionStep({ type, config })).toBe(expected)
})

it('reads whom an action is for in either form, the settings of the action first', () => {
  const rules = [{ type: 'group', group_id: 'sales' }]
  expect(assignmentPool({ config: { assign_to: rules } })).toEqual(rules)
  const flat = { assign_to_type: 'user', params: { assign_to_type: 'role', assign_to_role: 'editor' } }
  expect(assignmentPool({ config: flat })).toMatchObject([{ type: 'role', role: 'editor' }])
  expect(assignmentPool({ config: {} })).toEqual([])
})

it.each<[string, string, unknown, boolean]>([
  ['equals', 'Won', 'won ', true],
  ['equals', '12.50', 12.5, true],
  ['not_equals', 'won', null, true],
  ['gt', '100', 20, false],
  ['lt', '100', null, false],
  ['contains', 'oak', [{ name: 'Oak' }], true],
  ['contains', 'oak', ['oak shelf'], false],
  ['before', '2026-05-04', '2026-05-03T23:00:00Z', true],
  ['is_empty', '', [], true],
  ['is_false', '', undefined, true],
])('compares: %s "%s" with %o is %s', (operator, value, found, expected) => {
  expect(isMet({ operator, value }, found)).toBe(expected)
})

it('offers to compare each kind of field in its own way, and any other like a text', () => {
  const values = (type: string) => conditionOperatorsFor(type).map(({ value }) => value)
  expect(values('boolean')).toEqual(['is_true', 'is_false'])
  expect(values('date')).toEqual(['before', 'after', 'is_empty', 'is_not_empty'])
  expect(values('phone')).toEqual(values('text'))
})

it('fills names in once, and knows those that mean nothing', () => {
  expect(fillIn('{{ deal.name }} for {{x}}', (name) => (name === 'x' ? '' : '{{deal.value}}'))).toBe(
    '{{deal.value}} for ',
  )
  const known = new Set(['deal.name'])
  expect(unknownPlaceholders('{{deal.name}} {{deal.nmae}} {{deal.nmae}}', known)).toEqual(['deal.nmae'])
  expect(unknownPlaceholders('{{deal.nmae}}', new Set())).toEqual([])
})
