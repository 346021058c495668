import type { Translate } from '~/packages/core/translations'
import { writeMoney } from '~/shared/ui/money'
import { figuresOf, type Insights } from './insights'

/** What the page says first: "What you made here in the last 30 days is worth about €6,300". It counts all projects and files. */
export function savedSentence(insights: Insights, t: Translate, language: string): string {
  const { saved } = figuresOf(insights).now
  const values = {
    amount: writeMoney(Math.abs(saved), insights.currency, language),
    count: insights.saved_by_day.length,
  }
  if (saved < 0)
    return t(
      'insights:sentence.dear',
      'In the last {{count}} days, costs were {{amount}} higher than the worth of what you made',
      values,
    )
  return saved > 0
    ? t('insights:sentence.worth', 'What you made here in the last {{count}} days is worth about {{amount}}', values)
    : t('insights:sentence.none', 'Nothing was made here in the last {{count}} days', values)
}
