import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StoreSettings } from '~/packages/core/ordering/guestVenue'
import type { Promotion } from '~/packages/core/ordering/promotions'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'

/** What guests see and may do, as the venue has set it. */
export type Store = { is_open: boolean; settings: StoreSettings; promotions: Promotion[]; opening_hours: unknown }

const nothing: Store = { is_open: false, settings: {}, promotions: [], opening_hours: {} }

export const storeQuery = ({ workspace_id, id }: Venue) =>
  queryOptions({
    queryKey: ['epos-store-settings', workspace_id, id, 'store'],
    queryFn: async (): Promise<Store> => {
      const rows = backendClient
        .from('epos_store_settings')
        .select('is_open, settings, promotions, opening_hours')
        .eq('venue_id', id)
      const { data } = await rows.maybeSingle().throwOnError()
      // Functions of the database alone write them, in this form.
      return data ? (data as unknown as Store) : nothing
    },
  })

export type StorePatch = StoreSettings & { is_open?: boolean }

/** Changes what is named, at once on the screen, and leaves the rest to whoever changes it at the same time. */
export function useStoreChange(venue: Venue) {
  const { t } = useTranslation('ordering')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const { queryKey } = storeQuery(venue)
  return useMutation({
    mutationFn: async (patch: StorePatch) => {
      await backendClient.rpc('change_store', { p_venue_id: venue.id, p_patch: patch }).throwOnError()
    },
    // One after the other, so that the last one stays.
    scope: { id: `store ${venue.id}` },
    onMutate: ({ is_open, ...settings }) => {
      const before = queryClient.getQueryData(queryKey)
      const now = before ?? nothing
      queryClient.setQueryData(queryKey, {
        ...now,
        is_open: is_open ?? now.is_open,
        settings: { ...now.settings, ...settings },
      })
      return before
    },
    onError: (_error, _patch, before) => queryClient.setQueryData(queryKey, before),
    onSettled: () => refresh('epos_store_settings'),
    meta: { failureTitle: t('store.failed', 'The store could not be changed') },
  })
}

export const useStore = (venue: Venue) => useQuery(storeQuery(venue))

/** Whether guests can pay by card before they come. */
export const cardsQuery = ({ id, slug }: Venue) =>
  queryOptions({
    queryKey: ['store-cards', id],
    queryFn: async () => (await callFunction('public-venue', { slug })).stripe_connected,
    staleTime: 60_000,
  })
