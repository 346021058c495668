import { useQuery } from '@tanstack/react-query'
import { Download, PiggyBank } from 'lucide-react'
import { useState } from 'react'
import { categorizeAIOperation } from '~/packages/core/ai/aiOperations'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useFeatureName } from '~/packages/core/ai/useFeatureName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeMoney } from '~/shared/ui/money'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { WaitingFigure } from '~/shared/ui/WaitingFigure'
import { exportSavingsCsv } from './exportSavingsCsv'
import { featureCategoryIcons } from './featureIcons'
import { computeAiSavings, costOfHour, type AiSavings, type HumanCost } from './savings'
import { featureUsesQuery, humanCostQuery } from './savingsData'
import { UsageBar } from './UsageBar'
import { UsageLedger } from './UsageLedger'

const HumanCostDialog = promptPart(() => import('./HumanCostDialog').then((file) => file.HumanCostDialog))

/** What the work of AI would have cost people: in all, this month and by feature. */
export function AiSavingsScreen() {
  const { t } = useTranslation('aiSavings')
  const workspaceId = useWorkspaceId()
  const uses = useQuery(featureUsesQuery(workspaceId))
  const { data: cost } = useQuery(humanCostQuery(workspaceId, useWorkspaceCurrency()))
  const nameOf = useFeatureName()
  const savings = uses.data && cost && computeAiSavings(uses.data, cost, nameOf)
  const download = async () => {
    if (!savings) return
    await exportSavingsCsv(cost, savings)
    showToast({ title: t('i18n.reportDownloaded', 'Report downloaded') })
  }
  return (
    <Page
      title={t('nav:aiSavings', 'AI savings')}
      width="page"
      actions={
        <Button icon={Download} disabled={!savings || savings.totalActions === 0} onClick={download}>
          {t('download', 'Download report')}
        </Button>
      }
    >
      <Figures savings={savings} currency={cost?.currency} />
      {cost ? (
        <HourlyCost cost={cost} features={savings?.byFeature.map(({ feature }) => feature) ?? []} />
      ) : (
        <div className="h-13" />
      )}
      <Card title={t('byFeature', 'By feature')}>
        <QueryView
          query={uses}
          size="panel"
          skeleton={<Skeleton size="panel" rows={10} />}
          errorTitle={t('failed', 'The savings could not be calculated')}
          empty={
            <EmptyState
              size="panel"
              icon={PiggyBank}
              title={t('empty', 'AI has done nothing here yet')}
              text={t('emptyText', 'Each answer, text and image that it makes for your team counts from now on.')}
            />
          }
        >
          {() => savings && <Features savings={savings} currency={cost?.currency} />}
        </QueryView>
      </Card>
      {/* What stands above it is not moved by what comes later. */}
      {!uses.isPending && <UsageLedger />}
    </Page>
  )
}

function Figures({ savings, currency }: { savings: AiSavings | undefined; currency: string | undefined }) {
  const { t, i18n } = useTranslation('aiSavings')
  const writeHours = useHours()
  const figures = [
    [t('hoursSaved', 'Saved in total'), savings && writeHours(savings.minutesSaved), savings?.moneySavedCents],
    [
      t('hoursThisMonth', 'Saved this month'),
      savings && writeHours(savings.monthMinutesSaved),
      savings?.monthMoneySavedCents,
    ],
  ] as const
  return (
    <dl className="flex flex-wrap gap-x-12 gap-y-4 pb-4">
      {figures.map(([label, hours, cents]) => (
        <div key={label}>
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className="tnum mt-0.5 flex h-8 items-baseline gap-2">
            {hours === undefined || cents === undefined ? (
              <WaitingFigure look="my-2 h-4 w-32" />
            ) : (
              <>
                <span className="heading text-2xl">{writeMoney(cents / 100, currency, i18n.language)}</span>
                <span className="text-sm text-muted-foreground">{hours}</span>
              </>
            )}
          </dd>
        </div>
      ))}
    </dl>
  )
}

/** "4.5 hours" */
function useHours() {
  const { t, i18n } = useTranslation('aiSavings')
  return (minutes: number) => {
    const count = Math.round(minutes / 6) / 10
    const hours = count.toLocaleString(i18n.language)
    return t('hours', { defaultValue_one: '{{hours}} hour', defaultValue_other: '{{hours}} hours', count, hours })
  }
}

function HourlyCost({ cost, features }: { cost: HumanCost; features: string[] }) {
  const { t, i18n } = useTranslation('aiSavings')
  const mayChange = useModuleAccess().canAccess('members', 'contribute')
  const [isChanging, setChanging] = useState(false)
  const hour = writeMoney(costOfHour(cost) / 100, cost.currency, i18n.language)
  return (
    <p className="flex min-h-13 flex-wrap items-center gap-2 pb-6 text-sm text-muted-foreground">
      {t('reckoned', 'Based on {{hour}} for an hour of work', { hour })}
      {mayChange && (
        <Button size="sm" onClick={() => setChanging(true)}>
          {t('change', 'Change')}
        </Button>
      )}
      {isChanging && <HumanCostDialog cost={cost} features={features} onClose={() => setChanging(false)} />}
    </p>
  )
}

function Features({ savings, currency }: { savings: AiSavings; currency: string | undefined }) {
  const { t, i18n } = useTranslation('aiSavings')
  const writeHours = useHours()
  const maximum = savings.byFeature[0]?.moneySavedCents ?? 0
  return (
    <ul className="border-t py-1.5">
      {savings.byFeature.map(({ feature, label, actions, minutesSaved, moneySavedCents }) => {
        const Icon = featureCategoryIcons[categorizeAIOperation(feature)]
        const uses = t('uses', {
          defaultValue_one: '{{number}} use',
          defaultValue_other: '{{number}} uses',
          count: actions,
          number: actions.toLocaleString(i18n.language),
        })
        return (
          <UsageBar
            key={feature}
            icon={<Icon size={16} aria-hidden />}
            label={label}
            value={moneySavedCents}
            maximum={maximum}
            secondary={`${uses} · ${writeHours(minutesSaved)}`}
            badge={writeMoney(moneySavedCents / 100, currency, i18n.language)}
          />
        )
      })}
    </ul>
  )
}
