import type { Translate } from '~/packages/core/translations'
import { writeMoney } from '~/shared/ui/money'
import { figuresOf, type Insights } from './insights'

/** What the page says first: "Templates saved about €6,300 in the last 30 days". */
export function savedSentence(insights: Insights, t: Translate, language: string): string {
  const { saved } = figuresOf(insights).now
  const values = {
    amount: writeMoney(Math.abs(saved), insights.currency, language),
    count: insights.saved_by_day.length,
  }
  if (saved < 0)
    return t(
      'insights:sentence.cost',
      'Templates cost {{amount}} more than they saved in the last {{count}} days',
      values,
    )
  return saved > 0
    ? t('insights:sentence.saved', 'Templates saved about {{amount}} in the last {{count}} days', values)
    : t('insights:sentence.nothing', 'Templates saved nothing in the last {{count}} days', values)
}
