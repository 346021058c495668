import { queryOptions, useQuery } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { backendQuery } from '~/packages/db/backendQuery'
import { countStates } from '~/shared/records/states'
import { riskBounds, riskLevels, signalsOf, type RiskLevel } from './health'

type Wanted = { riskLevel?: 'all' | RiskLevel; limit?: number }

const columns = `id, contact_id, company_id, churn_risk, key_signals, updated_at,
  contact:hub_contacts(id, first_name, last_name, email), company:hub_companies(id, name)`

function inLevel(workspaceId: string, level: 'all' | RiskLevel) {
  const states = backendClient.from('hub_customer_states').select(columns)
  const found = rememberShown(['customer-states'], states).eq('workspace_id', workspaceId)
  if (level === 'all') return found
  const { from, below } = riskBounds[level]
  const above = from > 0 ? found.gte('churn_risk', from) : found
  return below < Infinity ? above.lt('churn_risk', below) : above
}

/** Customers with their risk, the highest first. */
export const customerStatesQuery = (workspaceId: string, { riskLevel = 'all', limit = 50 }: Wanted = {}) =>
  queryOptions({
    queryKey: ['customer-states', workspaceId, riskLevel, limit],
    queryFn: async ({ signal }) => {
      const found = inLevel(workspaceId, riskLevel).order('churn_risk', { ascending: false, nullsFirst: false })
      const { data } = await found.order('id').limit(limit).abortSignal(signal).throwOnError()
      return data.map((state) => ({ ...state, key_signals: signalsOf(state.key_signals) }))
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

export type CustomerState = AnswerOf<typeof customerStatesQuery>[number]

/** How many there are in each group. */
export const riskCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['customer-states', workspaceId, 'counts'],
    queryFn: () =>
      countStates(riskLevels, async (level) => {
        const states = backendClient.from('hub_customer_states').select('id', { count: 'exact', head: true })
        const { from, below } = level ? riskBounds[level] : { from: -Infinity, below: Infinity }
        const above = from > 0 ? states.gte('churn_risk', from) : states
        const found = below < Infinity ? above.lt('churn_risk', below) : above
        return (await found.eq('workspace_id', workspaceId).throwOnError()).count ?? 0
      }),
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** What was found out about one contact; null before anybody has asked. */
export const contactStateQuery = (workspaceId: string, id: string) =>
  queryOptions({
    queryKey: ['customer-states', workspaceId, 'contact', id],
    queryFn: async ({ signal }) => {
      const found = inLevel(workspaceId, 'all').eq('contact_id', id).abortSignal(signal)
      const [state] = (await found.throwOnError()).data
      return state ? { ...state, key_signals: signalsOf(state.key_signals) } : null
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** The figures of the support tickets, counted from the tickets themselves. */
export const ticketFiguresQuery = (workspaceId: string) =>
  backendQuery(
    ['support-status-counts', workspaceId, 'health'],
    () => backendClient.rpc('ticket_counts', { p_workspace_id: workspaceId }),
    { staleTime: 60_000 },
  )

const whose = `customer:hub_customer_states(id, company_id, contact_id,
  contact:hub_contacts(id, first_name, last_name, email), company:hub_companies(id, name))` as const

/** What is recommended and waits for somebody to decide, the newest first. */
export const pendingActionsQuery = (workspaceId: string) =>
  backendQuery(['pending-actions', workspaceId], () =>
    backendClient
      .from('hub_intelligence_actions')
      .select(`id, action, content_summary, signal, created_at, ${whose}`)
      .eq('workspace_id', workspaceId)
      .eq('status', 'pending')
      .order('created_at', { ascending: false })
      .order('id')
      .limit(100),
  )
export type PendingAction = AnswerOf<typeof pendingActionsQuery>[number]

/** What was recommended for one customer, and what became of it. */
export const useCustomerActions = (customerStateId: string) =>
  useQuery({
    queryKey: ['customer-actions', customerStateId],
    queryFn: async ({ signal }) => {
      const actions = backendClient.from('hub_intelligence_actions').select().eq('customer_state_id', customerStateId)
      const newest = actions.order('created_at', { ascending: false }).limit(20)
      return (await newest.abortSignal(signal).throwOnError()).data
    },
    enabled: customerStateId !== '',
    staleTime: 30_000,
  })
