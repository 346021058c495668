import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type RuleOperator = 'equals' | 'contains' | 'greater_than' | 'less_than'
export type RuleCondition = { field: string; operator: RuleOperator; value: string | number }

export type ReconciliationRule = {
  id: string
  name: string
  conditions: Json
  target_account_id: string | null
}
/** A line of the bank with the fields that rules name. */
export type RuledLine = { id: string } & Record<string, string | number | boolean | null>

const isMet = ({ field, operator, value }: RuleCondition, line: RuledLine): boolean => {
  const held = line[field]
  if (operator === 'equals') return held === value
  if (operator === 'contains')
    return String(held ?? '')
      .toLowerCase()
      .includes(String(value).toLowerCase())
  const [one, other] = [held === null ? Number.NaN : Number(held), Number(value)]
  if (operator === 'greater_than') return one > other
  if (operator === 'less_than') return one < other
  return true
}

/** The conditions of a stored rule. */
export const conditionsOf = ({ conditions }: Pick<ReconciliationRule, 'conditions'>): RuleCondition[] =>
  (Array.isArray(conditions) ? conditions : []).map((one) => {
    const { field, operator, value } = jsonObject(one ?? null)
    return {
      field: typeof field === 'string' ? field : '',
      operator: operator as RuleOperator,
      value: typeof value === 'number' ? value : typeof value === 'string' ? value : '',
    }
  })

/** The first rule that a line meets and that says where it belongs. Rules come in their order. */
export const ruleFor = (line: RuledLine, rules: ReconciliationRule[]): ReconciliationRule | undefined =>
  rules.find((rule) => rule.target_account_id && conditionsOf(rule).every((condition) => isMet(condition, line)))

/** What the rules make of some lines: each is filed under the name of its rule. */
export const fileLines = (lines: RuledLine[], rules: ReconciliationRule[]): { id: string; category: string }[] =>
  lines.flatMap((line) => {
    const rule = ruleFor(line, rules)
    return rule ? [{ id: line.id, category: rule.name }] : []
  })
