import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askZorvex } from '~/modules/finance/services/askZorvex'
import { EmptyLine } from '~/modules/finance/services/PageSection'
import type { MonthOfSeries } from '~/modules/finance/services/trend'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { Problem } from '~/shared/ui/Problem'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { parseAiInsights, type AiInsight } from '~/modules/finance/services/insights'

const tones: Record<AiInsight['priority'], Tone> = { high: 'red', medium: 'amber', low: 'neutral' }

const promptFor = (months: MonthOfSeries[], currency: string, language: string) =>
  `These are the results of a company by month, in ${currency}. Say what matters most about how it does, and what to do.
Answer in the language "${language}" with a JSON list of at most 8 objects and nothing else: [{"title":"","detail":"","priority":"high|medium|low","category":""}]
${months.map(({ label, revenue, expenses, profit }) => `${label}: revenue ${revenue}, expenses ${expenses}, profit ${profit}`).join('\n')}`

/** What an AI makes of the last twelve months. */
export function Insights({ months }: { months: MonthOfSeries[] | undefined }) {
  const { t, i18n } = useTranslation('reports')
  const { currency } = useLedgerAmounts()
  const ask = useMutation({
    mutationFn: async () => {
      const found = parseAiInsights(await askZorvex(promptFor(months ?? [], currency, i18n.language), 1500))
      if (found.length === 0) throw new Error('The answer held no insights')
      return found
    },
    meta: { tellsFailure: true },
  })
  const priorities: Record<AiInsight['priority'], string> = {
    high: t('insights.high', 'High'),
    medium: t('insights.medium', 'Medium'),
    low: t('insights.low', 'Low'),
  }
  return (
    <Card
      title={t('insights.title', 'How are we doing?')}
      actions={
        <Button size="sm" icon={Sparkles} disabled={!months} loading={ask.isPending} onClick={() => ask.mutate()}>
          {t('ai.ask', 'Ask AI')}
        </Button>
      }
    >
      <div className="px-4 pb-4">
        {ask.isError && (
          <Problem>
            {t('ai.unavailable', "We couldn't generate an analysis right now. Please try again later.")}
          </Problem>
        )}
        {!ask.data && !ask.isError && (
          <EmptyLine>
            {t('insights.text', 'AI reads the last twelve months and names up to eight things that matter')}
          </EmptyLine>
        )}
        <ul className="grid gap-3 text-sm">
          {ask.data?.map(({ title, detail, priority }) => (
            <li key={title}>
              <span className="flex items-center gap-2">
                <span className="font-medium">{title}</span>
                <StatusBadge status={priority} label={priorities[priority]} variant={tones[priority]} />
              </span>
              {detail && <p className="text-muted-foreground">{detail}</p>}
            </li>
          ))}
        </ul>
      </div>
    </Card>
  )
}
