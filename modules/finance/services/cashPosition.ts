import { useQuery } from '@tanstack/react-query'
import { addTo, type Sums } from '~/modules/growth/services/sums'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { dateOf, dayOf } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'

export type CashPosition = {
  /** What all bank accounts hold, each currency by itself. */
  cash: Sums
  /** What small costs came to in a month, of the last three. */
  monthlyExpenses: Sums
}

export function cashPositionOf(
  accounts: { current_balance: number; currency: string }[],
  expenses: { amount: number; currency: string }[],
): CashPosition {
  const cash: Sums = {}
  for (const { current_balance, currency } of accounts) addTo(cash, currency, current_balance)
  const spent: Sums = {}
  for (const { amount, currency } of expenses) addTo(spent, currency, amount)
  const monthlyExpenses = Object.fromEntries(
    Object.entries(spent).map(([currency, amount]) => [currency, Math.round(amount / 3)]),
  )
  return { cash, monthlyExpenses }
}

async function readCashPosition(workspaceId: string, entityId: string | null, since: string, signal: AbortSignal) {
  const accounts = backendClient
    .from('bank_accounts')
    .select('current_balance, currency')
    .eq('workspace_id', workspaceId)
  const [held, spent] = await Promise.all([
    (entityId ? accounts.eq('entity_id', entityId) : accounts).abortSignal(signal).throwOnError(),
    fetchAllRows(() => {
      const expenses = backendClient
        .from('expenses')
        .select('amount, currency')
        .eq('workspace_id', workspaceId)
        .gte('expense_date', since)
      return (entityId ? expenses.eq('entity_id', entityId) : expenses).order('id').abortSignal(signal)
    }),
  ])
  return cashPositionOf(held.data, spent)
}

/** What the chosen company has at its banks. */
export function useCashPosition() {
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const today = dateOf(useToday())
  const since = dayOf(new Date(today.getFullYear(), today.getMonth() - 3, today.getDate()))
  return useQuery({
    queryKey: ['bank-accounts', workspaceId, 'cash', selectedEntityId, since],
    queryFn: ({ signal }) => readCashPosition(workspaceId, selectedEntityId, since, signal),
    enabled: workspaceId !== '',
  })
}
