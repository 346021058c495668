import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'

const columns =
  'id, order_number, status, source, priority, total, discount_amount, order_type, customer_phone, delivery_address, delivery_postcode, currency, kitchen_state, kitchen_at, created_at, table_id, customer_name, table:epos_tables(name, table_number), customer:epos_customers(id, name, email, loyalty_points), items:epos_order_items(id, menu_item_id, name, quantity, unit_price, total, tax_rate, prep_time_minutes, sort_order, dish:epos_menu_items(course_number, category:epos_menu_categories(course_number)))'

/**
 * Orders that are still to be paid, or that the kitchen still works on. The oldest comes first. Where nobody tells that the paid
 * ones are served, they must not take the place of those that are still to be paid, or of new ones.
 */
export const openOrdersQuery = (workspaceId: string, venueId: string) =>
  queryOptions({
    queryKey: ['epos-orders', workspaceId, venueId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('epos_orders')
        .select(columns)
        .eq('venue_id', venueId)
        .not('status', 'in', '(refunded,cancelled)')
        .or('status.neq.completed,kitchen_state.in.(new,preparing,ready)')
        .order('completed_at', { ascending: false, nullsFirst: true })
        .order('created_at', { ascending: false })
        .order('sort_order', { referencedTable: 'items' })
        .limit(300)
        .abortSignal(signal)
        .throwOnError()
      return data.toSorted((one, other) => Date.parse(one.created_at) - Date.parse(other.created_at))
    },
    enabled: workspaceId !== '' && venueId !== '',
  })
export type OpenOrder = AnswerOf<typeof openOrdersQuery>[number]

/** What somebody still has to pay. */
export const isUnpaid = ({ status }: Pick<OpenOrder, 'status'>): boolean => !['completed', 'paid'].includes(status)
