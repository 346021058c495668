import { expect, it } from 'vitest'
import { parseCategorizeAnswer } from './categorize'
import { fileLines, ruleFor, type ReconciliationRule, type RuleCondition } from './rules'

const line = { id: 'a', amount: 100, description: 'COFFEE SHOP', merchant_name: null }
const rule = (name: string, conditions: RuleCondition[], target_account_id: string | null = 'fees') =>
  ({ id: name, name, conditions, target_account_id }) satisfies ReconciliationRule

it.each<[RuleCondition, boolean]>([
  [{ field: 'amount', operator: 'equals', value: 100 }, true],
  [{ field: 'amount', operator: 'equals', value: '100' }, false],
  [{ field: 'amount', operator: 'greater_than', value: '99.5' }, true],
  [{ field: 'amount', operator: 'less_than', value: 'many' }, false],
  [{ field: 'merchant_name', operator: 'less_than', value: 5 }, false],
  [{ field: 'description', operator: 'contains', value: 'coffee' }, true],
])('meets %j: %s', (condition, isMet) => {
  expect(ruleFor(line, [rule('Coffee', [condition])]) !== undefined).toBe(isMet)
})

it('files each line by the first rule that says where it belongs', () => {
  const rules = [
    rule('Nowhere', [], null),
    rule('Coffee', [{ field: 'description', operator: 'contains', value: 'coffee' }]),
  ]
  const others = [...rules, rule('All others', []), rule('Late', [])]
  const rent = { id: 'b', amount: -5, description: 'Rent' }
  expect(fileLines([line, rent], rules)).toEqual([{ id: 'a', category: 'Coffee' }])
  expect(fileLines([line, rent], others).map(({ category }) => category)).toEqual(['Coffee', 'All others'])
})

it('takes from an answer of AI what was asked for, once for each line', () => {
  const content = `Here you are: ${JSON.stringify([
    { id: 'a', category: 'bank FEES', confidence: 1.7 },
    { id: 'a', category: 'Travel', confidence: 1 },
    { id: 'b', category: 'Travel', confidence: 0.456 },
    { id: 'c', category: 'Travel' },
    { id: 'd', category: 'Yachts', confidence: 1 },
    { id: 'elsewhere', category: 'Travel', confidence: 1 },
    null,
  ])}`
  expect(parseCategorizeAnswer(content, ['a', 'b', 'c', 'd'], ['Bank fees', 'Travel'])).toEqual([
    { id: 'a', ai_category: 'Bank fees', ai_confidence: 1 },
    { id: 'b', ai_category: 'Travel', ai_confidence: 0.46 },
    { id: 'c', ai_category: 'Travel', ai_confidence: 0.5 },
  ])
  expect(parseCategorizeAnswer('I am sorry', ['a'], ['Travel'])).toEqual([])
})
