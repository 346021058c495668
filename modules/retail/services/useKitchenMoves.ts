import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'
import { openOrdersQuery, type OpenOrder } from './ordersData'
import type { Venue } from './venue'

/** Moves an order on in the kitchen. It shows at once, and can be taken back. */
export function useKitchenMoves({ workspace_id, id: venueId }: Venue) {
  const { t } = useTranslation('retail')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const { mutate } = useMutation({
    mutationFn: async ({ id, state }: { id: string; state: string }) => {
      await backendClient.rpc('set_kitchen_state', { p_order_id: id, p_state: state }).throwOnError()
    },
    onMutate: ({ id, state }) => {
      const { queryKey } = openOrdersQuery(workspace_id, venueId)
      queryClient.setQueryData<OpenOrder[]>(queryKey, (orders) =>
        orders?.map((order) => (order.id === id ? { ...order, kitchen_state: state } : order)),
      )
    },
    onSettled: () => refresh('epos_orders', 'epos_floor_alerts'),
    meta: { failureTitle: t('kitchen.failed', 'The order could not be moved on') },
  })
  return useCallback(
    ({ id, order_number: number, kitchen_state }: OpenOrder, state: string) => {
      mutate({ id, state })
      const done =
        state === 'served'
          ? t('kitchen.toldServed', 'No. {{number}} is served', { number })
          : state === 'ready'
            ? t('kitchen.toldReady', 'No. {{number}} is ready', { number })
            : t('kitchen.toldStarted', 'No. {{number}} is being prepared', { number })
      const undo = { label: t('undo', 'Undo'), onClick: () => kitchen_state && mutate({ id, state: kitchen_state }) }
      showToast({ title: done, action: undo, duration: 8000 })
    },
    [mutate, t],
  )
}
