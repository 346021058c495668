import { quoted } from '~/packages/core/languages/quoted'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StoredRule } from './reconcileData'
import { conditionsOf, type RuleOperator } from './rules'

/** What rules look at, and how, in words. */
export function useRuleWords() {
  const { t, i18n } = useTranslation('bank')
  const fields: Record<string, string> = {
    description: t('column.text', 'Text'),
    merchant_name: t('rule.merchant', 'Name of the other side'),
    amount: t('column.amount', 'Amount'),
  }
  const operators: Record<RuleOperator, string> = {
    contains: t('rule.contains', 'contains'),
    equals: t('rule.equals', 'is'),
    greater_than: t('rule.above', 'is above'),
    less_than: t('rule.below', 'is below'),
  }
  const writeConditions = (rule: Pick<StoredRule, 'conditions'>) => {
    const conditions = conditionsOf(rule).map(({ field, operator, value }) => {
      const written = typeof value === 'number' ? value.toLocaleString(i18n.language) : quoted(String(value))
      return `${fields[field] ?? field} ${operators[operator] ?? operator} ${written}`
    })
    if (conditions.length === 0) return t('rule.all', 'All lines')
    return new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format(conditions)
  }
  return { fields, operators, writeConditions }
}
