import { useMutation } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'

export type RentalItemForm = {
  name: string
  category: string
  description: string
  rate: number | null
  quantity: number | null
  deposit: number | null
}
export type RentalBookingForm = { itemId: string | null; start: Date; end: Date; deposit: number | null; notes: string }

type Step = {
  id: string
  status?: 'active' | 'completed' | 'cancelled'
  deposit_paid?: boolean
  notes?: string | null
}

const itemColumns = ({ name, category, description, rate, quantity, deposit }: RentalItemForm) => ({
  name: name.trim(),
  category: category.trim() || null,
  description: description.trim() || null,
  price_per_day: rate,
  quantity_available: quantity ?? 1,
  deposit_amount: deposit,
  requires_deposit: deposit !== null,
})

/** Everything that changes what the venue hires out. */
export function useRentalActs(venue: Venue) {
  const { t } = useTranslation('shop')
  const refresh = useTableRefresh()

  const saveItem = useMutation({
    mutationFn: async ({ id, form, before }: { id: string; form: RentalItemForm; before?: RentalItemForm }) => {
      const fields = itemColumns(form)
      if (before) return changeRow('epos_rental_items', id, changesOf(fields, itemColumns(before)))
      const place = { id, venue_id: venue.id, workspace_id: venue.workspace_id, is_active: true }
      const { error } = await backendClient
        .from('epos_rental_items')
        .upsert({ ...fields, ...place }, { ignoreDuplicates: true })
      if (error) throw error
    },
    onSuccess: () => refresh('epos_rental_items', 'epos_rental_bookings'),
    meta: { failureTitle: t('rentals.itemFailed', 'The item could not be saved') },
  })

  const removeItem = useMutation({
    mutationFn: (id: string) => changeRow('epos_rental_items', id, { is_active: false }),
    onSuccess: () => refresh('epos_rental_items'),
  })

  const book = useMutation({
    mutationFn: async ({ id, form }: { id: string; form: RentalBookingForm }) => {
      await backendClient
        .rpc('book_rental', {
          p_id: id,
          p_venue_id: venue.id,
          p_item_id: form.itemId ?? undefined,
          p_start: form.start.toISOString(),
          p_end: form.end.toISOString(),
          p_deposit: form.deposit ?? 0,
          p_notes: form.notes,
        })
        .throwOnError()
    },
    onSettled: () => refresh('epos_rental_bookings'),
    meta: { tellsFailure: true },
  })

  const step = useMutation({
    mutationFn: ({ id, ...changes }: Step) => changeRow('epos_rental_bookings', id, changes),
    onSettled: () => refresh('epos_rental_bookings'),
    meta: { failureTitle: t('rentals.stepFailed', 'The booking could not be changed') },
  })

  return { saveItem, removeItem, book, step }
}
