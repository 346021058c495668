import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCashPosition } from '~/modules/finance/services/cashPosition'
import { FinanceTabs } from '~/modules/finance/services/FinanceTabs'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSumFigure } from '~/shared/records/MoneySums'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { IconButton } from '~/shared/ui/IconButton'
import { writeMoney } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { CashForecast } from './CashForecast'
import { NewBudget, NewHeadcount } from './NewPlans'
import { budgetsQuery, headcountQuery, latestForecastQuery, scenariosQuery, type PlanTable } from './planningData'
import { useBudgetKinds } from './useBudgetKinds'
import { usePlans } from './usePlans'

/** What the company expects: money, budgets, scenarios and people. */
export function PlanningScreen() {
  const { t, i18n } = useTranslation('reports')
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const currency = useBooksCurrency()
  const position = useCashPosition()
  const forecast = useQuery(latestForecastQuery(workspaceId, selectedEntityId))
  const sumFigure = useSumFigure(useBooksCurrency())
  const kinds = useBudgetKinds()
  const [opened, setOpened] = useState<'budget' | 'people'>()
  const close = () => setOpened(undefined)
  const base = useBaseCurrency()
  const write = (amount: number, own: string | null = currency) => writeMoney(amount, own ?? base, i18n.language)
  const writeWhole = (amount: number | null) => (amount === null ? '—' : write(Math.round(amount)))
  const unknown = (query: UseQueryResult) => (query.isError ? t('notLoaded', 'Not loaded') : undefined)
  return (
    <FinanceTabs>
      <div className="pt-4">
        <FigureStrip
          figures={[
            position.isError
              ? { label: t('cashPosition', 'Cash Position'), value: unknown(position) }
              : sumFigure(t('cashPosition', 'Cash Position'), position.data?.cash),
            {
              label: t('plan.expenses', 'Expenses a month'),
              // A company in its first month has no whole one yet.
              value: position.data
                ? position.data.monthlyExpenses
                  ? write(position.data.monthlyExpenses)
                  : '—'
                : unknown(position),
            },
            {
              label: t('plan.revenueForecast', 'Revenue expected this month'),
              value: forecast.isSuccess
                ? forecast.data
                  ? writeWhole(forecast.data.revenue_forecast)
                  : '—'
                : unknown(forecast),
            },
            {
              label: t('plan.expenseForecast', 'Expenses expected this month'),
              value: forecast.isSuccess
                ? forecast.data
                  ? writeWhole(forecast.data.expense_forecast)
                  : '—'
                : unknown(forecast),
            },
          ]}
        />
      </div>
      <div className="grid gap-8 px-4 pt-4 pb-8 md:px-6">
        <CashForecast canEdit={canEdit} />
        <div className="grid items-start gap-8 lg:grid-cols-2">
          <Plans
            table="budgets"
            title={t('budget.title', 'Budgets')}
            none={t('budget.none', 'No budget is set')}
            add={canEdit ? { label: t('budget.new', 'New Budget'), onClick: () => setOpened('budget') } : undefined}
            query={useQuery(budgetsQuery(workspaceId, selectedEntityId))}
            show={({ name, fiscal_year, total_amount, currency: own }) => [
              name,
              String(fiscal_year),
              write(total_amount, own),
            ]}
            note={({ budget_type, description }) => [
              kinds.find(({ value }) => value === budget_type)?.label,
              description,
            ]}
          />
          <Plans
            table="headcount_plans"
            title={t('headcountPlan.title', 'People')}
            none={t('headcountPlan.none', 'Nobody is planned')}
            add={
              canEdit ? { label: t('headcountPlan.new', 'Plan People'), onClick: () => setOpened('people') } : undefined
            }
            query={useQuery(headcountQuery(workspaceId))}
            show={({ headcount_change, role_title, start_quarter, annual_cost_per_head }) => [
              `${headcount_change.toLocaleString(i18n.language, { signDisplay: 'exceptZero' })} ${role_title}`,
              start_quarter?.replace('-', ' '),
              write(headcount_change * annual_cost_per_head, base),
            ]}
            note={({ department, justification }) => [department, justification]}
          />
          <Plans
            table="budget_scenarios"
            title={t('scenario.title', 'Scenarios')}
            none={t('scenario.none', 'Let sales or costs grow in the cash forecast, then save what you see')}
            query={useQuery(scenariosQuery(workspaceId, selectedEntityId))}
            show={({ name, revenue_adjustment, expense_adjustment, headcount_change }) => [
              name,
              headcount_change === 0
                ? undefined
                : t('scenario.headcount', '{{count}} people', {
                    count: headcount_change,
                    defaultValue_one: '{{count}} person',
                    defaultValue_other: '{{count}} people',
                  }),
              t('scenario.changes', 'In {{inflow}}%, out {{outflow}}%', {
                inflow: revenue_adjustment.toLocaleString(i18n.language),
                outflow: expense_adjustment.toLocaleString(i18n.language),
              }),
            ]}
            note={({ notes }) => [notes]}
          />
        </div>
      </div>
      {opened === 'budget' && <NewBudget onClose={close} />}
      {opened === 'people' && <NewHeadcount onClose={close} />}
    </FinanceTabs>
  )
}

type PlansProps<Row> = {
  table: PlanTable
  title: string
  none: string
  add?: { label: string; onClick: () => void }
  query: UseQueryResult<Row[]>
  show: (row: Row) => [name: string, fact: string | undefined, amount: ReactNode]
  /** What else was written down about it. */
  note: (row: Row) => (string | null | undefined)[]
}

function Plans<Row extends { id: string }>({ table, title, none, add, query, show, note }: PlansProps<Row>) {
  const { t } = useTranslation('reports')
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const { remove } = usePlans()
  return (
    <PageSection title={title} add={add}>
      <QueryView query={query} size="panel" empty={<EmptyLine>{none}</EmptyLine>}>
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map((row) => {
              const [name, fact, amount] = show(row)
              const notes = note(row).filter(Boolean).join(' · ')
              return (
                <li key={row.id} className="flex min-h-10 items-center gap-3">
                  <span className="min-w-0 flex-1 py-2">
                    <span className="block truncate font-medium">{name}</span>
                    {notes && <span className="line-clamp-2 text-xs text-muted-foreground">{notes}</span>}
                  </span>
                  <span className="text-muted-foreground">{fact}</span>
                  <span className="tnum">{amount}</span>
                  {canEdit && (
                    <IconButton
                      size="sm"
                      icon={Trash2}
                      label={t('common:delete', 'Delete')}
                      onClick={() => remove.mutate({ table, id: row.id })}
                    />
                  )}
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </PageSection>
  )
}
