import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import type { CashflowPeriod } from './cashflow'

type Tables = Database['public']['Tables']
export type CashflowModel = Tables['finance_model_cashflow']['Row']
export type PlanTable = 'budgets' | 'budget_scenarios' | 'headcount_plans' | 'finance_model_cashflow'

const newest = { ascending: false }

export const cashflowModelsQuery = (workspaceId: string, entityId: string | null) =>
  backendQuery(
    ['finance-planning', workspaceId, 'finance_model_cashflow', entityId],
    () => {
      const models = backendClient.from('finance_model_cashflow').select().eq('workspace_id', workspaceId)
      const ours = entityId ? models.eq('entity_id', entityId) : models
      return ours.order('created_at', newest).limit(100)
    },
    { staleTime: 60_000 },
  )

export const latestForecastQuery = (workspaceId: string, entityId: string | null) =>
  queryOptions({
    queryKey: ['finance-planning', workspaceId, 'rolling_forecasts', entityId],
    queryFn: async ({ signal }) => {
      const forecasts = backendClient
        .from('rolling_forecasts')
        .select('revenue_forecast, expense_forecast, forecast_date')
        .eq('workspace_id', workspaceId)
      const ours = entityId ? forecasts.eq('entity_id', entityId) : forecasts
      const { data } = await ours.order('forecast_date', newest).limit(1).abortSignal(signal).throwOnError()
      return data[0] ?? null
    },
    enabled: workspaceId !== '',
  })

export const budgetsQuery = (workspaceId: string, entityId: string | null) =>
  backendQuery(['finance-planning', workspaceId, 'budgets', entityId], () => {
    const budgets = backendClient.from('budgets').select().eq('workspace_id', workspaceId)
    const ours = entityId ? budgets.eq('entity_id', entityId) : budgets
    return ours.order('fiscal_year', newest).order('name').limit(200)
  })

export const scenariosQuery = (workspaceId: string, entityId: string | null) =>
  backendQuery(['finance-planning', workspaceId, 'budget_scenarios', entityId], () => {
    const scenarios = backendClient.from('budget_scenarios').select().eq('workspace_id', workspaceId)
    const ours = entityId ? scenarios.eq('entity_id', entityId) : scenarios
    return ours.order('created_at', newest).limit(200)
  })

export const headcountQuery = (workspaceId: string) =>
  backendQuery(['finance-planning', workspaceId, 'headcount_plans'], () =>
    backendClient
      .from('headcount_plans')
      .select()
      .eq('workspace_id', workspaceId)
      .order('start_quarter')
      .order('created_at')
      .limit(200),
  )

type New<Name extends PlanTable> = Tables[Name]['Insert'] & { id: string }

/** With the ids that their forms keep, repeated requests are the same records. */
export async function createBudget(budget: New<'budgets'>): Promise<void> {
  await backendClient.from('budgets').upsert(budget).throwOnError()
}
export async function createBudgetScenario(scenario: New<'budget_scenarios'>): Promise<void> {
  await backendClient.from('budget_scenarios').upsert(scenario).throwOnError()
}
export async function createHeadcountPlan(plan: New<'headcount_plans'>): Promise<void> {
  await backendClient.from('headcount_plans').upsert(plan).throwOnError()
}

type NewModel = Pick<
  New<'finance_model_cashflow'>,
  'id' | 'workspace_id' | 'entity_id' | 'name' | 'currency' | 'status'
>

export async function createCashflowModel(model: NewModel, periods: CashflowPeriod[]): Promise<void> {
  const row = {
    ...model,
    start_period: periods[0]?.period,
    end_period: periods.at(-1)?.period,
    periods: periods as Json,
  }
  await backendClient.from('finance_model_cashflow').upsert(row).throwOnError()
}

/** A model that was read from a file counts once somebody has looked at it. */
export const commitModel = (id: string): Promise<void> =>
  changeRow('finance_model_cashflow', id, { status: 'committed' })

export const deletePlan = ({ table, id }: { table: PlanTable; id: string }): Promise<void> => deleteRow(table, id)
