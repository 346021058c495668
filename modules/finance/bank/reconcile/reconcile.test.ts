import { expect, it } from 'vitest'
import { foldStats, totalBalances } from '~/modules/finance/bank/bankStats'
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

it('adds up accounts by currency, and lines without an account by themselves', () => {
  const held = (id: string, currency: string, current_balance: number) => ({ id, currency, current_balance })
  const accounts = [held('a', 'AUD', 100), held('b', 'USD', 200), held('c', 'USD', 7)]
  expect(totalBalances(accounts, { c: 50 })).toEqual([
    ['USD', 250],
    ['AUD', 100],
  ])
  const row = (bank_account_id: string | null, currency: string, open_count: number) => ({
    bank_account_id,
    currency,
    open_count,
    balance: 10,
    matched_balance: 4,
  })
  const stats = foldStats([row('a', 'USD', 2), row('a', 'AUD', 1), row(null, 'USD', 3)])
  expect(stats).toMatchObject({ counts: { a: 3 }, balances: { a: 20 }, unassigned: 3 })
  expect(stats.currenciesByAccount).toEqual({ a: ['AUD', 'USD'] })
})
