import { useQuery } from '@tanstack/react-query'
import { MessageSquareText, Phone, PhoneMissed, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { todayAiUsageQuery } from './savingsData'

/** What AI has done today, and which calls nobody answered. */
export function TodayAiWidget() {
  const { t, i18n } = useTranslation('aiSavings')
  const query = useQuery(todayAiUsageQuery(useWorkspaceId()))
  return (
    <Card title={t('today.title', 'AI today')} open={{ href: '/ai-hub', label: t('today.open', 'Open AI savings') }}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('today.failed', 'What AI did today could not be counted')}
        skeleton={<Skeleton size="panel" rows={4} />}
      >
        {([today]) => (
          <ul className="pb-2">
            {(
              [
                [Sparkles, t('today.uses', 'Uses of AI'), today?.uses, '/ai-hub'],
                [Phone, t('today.calls', 'Calls answered by AI'), today?.calls, '/customers/calls'],
                [MessageSquareText, t('today.texts', 'SMS answered by AI'), today?.texts, '/intelligence/text'],
                [PhoneMissed, t('today.missed', 'Missed calls'), today?.missed_calls, '/customers/calls?kind=missed'],
              ] as const
            ).map(([Icon, label, count = 0, href]) => (
              <CardRow key={label} href={href}>
                <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                <span className="min-w-0 flex-1 truncate">{label}</span>
                <span className="tnum font-medium">{count.toLocaleString(i18n.language)}</span>
              </CardRow>
            ))}
          </ul>
        )}
      </QueryView>
    </Card>
  )
}
