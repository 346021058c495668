import { useQuery } from '@tanstack/react-query'
import { HeartPulse, Lightbulb, RefreshCw, Users } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Screen } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { riskLevels, type RiskLevel } from './health'
import { HealthAside } from './HealthAside'
import { customerStatesQuery, pendingActionsQuery, riskCountsQuery } from './healthData'
import { HealthTable } from './HealthTable'
import { IntelligenceStatCard } from './IntelligenceStatCard'
import { useBatchAnalysis } from './useBatchAnalysis'
import { useCustomerHealth } from './useCustomerHealth'

const atOnce = 50
const colors = { high: 'red', watching: 'yellow', healthy: 'green' } as const

/** Customers by how likely they are to leave, with the reasons, and what to do next beside them. */
export function HealthScreen() {
  const { t } = useTranslation('health')
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const asked = params.get('risk')
  const level = asked && asked in riskLevels ? (asked as RiskLevel) : 'all'
  const [limit, setLimit] = useState(atOnce)
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const [isAsideOpen, setAsideOpen] = useState(false)
  const states = useQuery(customerStatesQuery(workspaceId, { riskLevel: level, limit }))
  const { data: counts } = useQuery(riskCountsQuery(workspaceId))
  const { data: steps } = useQuery(pendingActionsQuery(workspaceId))
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const { canEdit } = useCrmRights()
  const { analyse } = useCustomerHealth()
  const batch = useBatchAnalysis(() => setChosen(new Set()))
  const analyseAll = canEdit && (
    <Button icon={RefreshCw} onClick={() => analyse({ everyone: true })} loading={false}>
      {t('analyseAll', 'Analyze all')}
    </Button>
  )
  const show = (next: 'all' | RiskLevel) => {
    setChosen(new Set())
    setLimit(atOnce)
    setParams(next === 'all' || next === level ? {} : { risk: next }, { replace: true })
  }
  return (
    <Page
      title={t('nav:health', 'Customer Health')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {!hasSide && (
            <Button icon={Lightbulb} onClick={() => setAsideOpen(true)}>
              {t('nextStepsCount', 'Next steps ({{count}})', { count: steps?.length ?? 0 })}
            </Button>
          )}
          <span className="max-md:hidden">{analyseAll}</span>
          {canEdit && (
            <span className="md:hidden">
              <IconButton
                icon={RefreshCw}
                label={t('analyseAll', 'Analyze all')}
                loading={false}
                onClick={() => analyse({ everyone: true })}
              />
            </span>
          )}
        </>
      }
    >
      <div className="flex min-h-0 flex-1 border-t max-md:flex-none">
        <div className="relative flex min-h-0 min-w-0 flex-1 flex-col">
          <div className="flex shrink-0 gap-3 overflow-x-auto px-4 py-3 md:px-6">
            <IntelligenceStatCard
              title={t('all', 'All')}
              value={counts?.all}
              icon={Users}
              color="blue"
              onClick={() => show('all')}
              isActive={level === 'all'}
            />
            {(['high', 'watching', 'healthy'] as const).map((one) => (
              <IntelligenceStatCard
                key={one}
                title={t(riskLevels[one].label.key, riskLevels[one].label.english)}
                value={counts?.[one]}
                icon={riskLevels[one].icon}
                color={colors[one]}
                onClick={() => show(one)}
                isActive={level === one}
              />
            ))}
          </div>
          <QueryView query={states} errorTitle={t('failed', 'The customers could not be loaded')}>
            {(rows) =>
              rows.length === 0 ? (
                <EmptyState
                  icon={HeartPulse}
                  title={
                    level === 'all' ? t('none', 'Nobody has been analyzed yet') : t('noneHere', 'Nobody in this group')
                  }
                  text={t('use', 'See who is drifting away, by their tickets, invoices, deals and the last contact')}
                  actions={level === 'all' && analyseAll}
                />
              ) : (
                <>
                  <HealthTable rows={rows} selection={canEdit ? { ids: chosen, onChange: setChosen } : undefined} />
                  {rows.length === limit && (
                    <div className="border-t px-4 py-2 md:px-6">
                      <Button variant="ghost" onClick={() => setLimit(limit + atOnce)}>
                        {t('showMore', 'Show more')}
                      </Button>
                    </div>
                  )}
                </>
              )
            }
          </QueryView>
          {chosen.size > 0 && (
            <SelectionBar
              count={chosen.size}
              onClear={() => setChosen(new Set())}
              actions={[
                {
                  label: t('analyse', 'Analyze'),
                  icon: RefreshCw,
                  loading: batch.isPending,
                  onSelect: () => !batch.isPending && batch.mutate([...chosen]),
                },
              ]}
            />
          )}
        </div>
        {hasSide && (
          <aside
            aria-label={t('nextSteps', 'Next steps')}
            className="w-panel shrink-0 overflow-y-auto border-s bg-background"
          >
            <HealthAside />
          </aside>
        )}
      </div>
      {!hasSide && isAsideOpen && (
        <Sheet title={t('nextSteps', 'Next steps')} onClose={() => setAsideOpen(false)}>
          <HealthAside isInSheet />
        </Sheet>
      )}
    </Page>
  )
}

HealthScreen.readFirst = ((queryClient, workspaceId) => {
  void queryClient.prefetchQuery(customerStatesQuery(workspaceId))
}) satisfies Screen['readFirst']
