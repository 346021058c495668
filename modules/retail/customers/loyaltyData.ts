import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

export const loyaltyCustomersQuery = (workspaceId: string, venueId: string) =>
  queryOptions({
    queryKey: ['epos-customers', workspaceId, venueId],
    queryFn: () =>
      fetchAllRows(() =>
        backendClient
          .from('epos_customers')
          .select('id, name, email, loyalty_points, total_spend, visit_count, last_visit_at, contact_id')
          .eq('venue_id', venueId)
          .order('last_visit_at', { ascending: false, nullsFirst: false })
          .order('id'),
      ),
    enabled: venueId !== '',
  })
export type LoyaltyCustomer = AnswerOf<typeof loyaltyCustomersQuery>[number]

/** The newest fifty orders of a customer, with what was in them. */
export async function fetchCustomerOrders(venueId: string, customerId: string) {
  if (!customerId || !venueId) return []
  const { data } = await backendClient
    .from('epos_orders')
    .select(
      'id, order_number, total, currency, status, created_at, order_items:epos_order_items(id, name, quantity, unit_price)',
    )
    .eq('venue_id', venueId)
    .eq('customer_id', customerId)
    .order('created_at', { ascending: false })
    .limit(50)
    .throwOnError()
  return data
}

export const customerOrdersQuery = (venueId: string, customerId: string) =>
  queryOptions({
    queryKey: ['epos-customer-orders', venueId, customerId],
    queryFn: () => fetchCustomerOrders(venueId, customerId),
  })

export const pointMovementsQuery = (customerId: string) =>
  backendQuery(['epos-points', customerId], () =>
    backendClient
      .from('epos_loyalty_transactions')
      .select('id, points, type, description, created_at')
      .eq('customer_id', customerId)
      .order('created_at', { ascending: false })
      .limit(100),
  )
export type PointMovement = AnswerOf<typeof pointMovementsQuery>[number]

/** Gives points, and answers the new balance. The same id gives them once. */
export async function giftLoyaltyPoints(
  id: string,
  customerId: string,
  points: number,
  message: string,
): Promise<number> {
  const gift = { p_id: id, p_customer_id: customerId, p_points: points, p_message: message }
  return (await backendClient.rpc('gift_points', gift).throwOnError()).data
}

export const earningRulesQuery = (workspaceId: string, venueId: string) =>
  backendQuery(['epos-earning-rules', workspaceId, venueId], () =>
    backendClient
      .from('epos_earning_rules')
      .select('id, trigger, name, points, is_active')
      .eq('venue_id', venueId)
      .order('created_at')
      .order('id'),
  )
export type EarningRule = AnswerOf<typeof earningRulesQuery>[number]
