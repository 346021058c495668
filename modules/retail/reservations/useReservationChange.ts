import { useMutation } from '@tanstack/react-query'
import type { Reservation } from '~/modules/retail/services/reservationsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'

type Change = {
  id: string
  values: Partial<Pick<Reservation, 'status' | 'table_id' | 'reservation_time' | 'party_size'>>
}

/** Changes a booking. The database refuses a table that somebody else has by then. */
export function useReservationChange() {
  const { t } = useTranslation('reservations')
  const refresh = useTableRefresh()
  return useMutation({
    mutationFn: ({ id, values }: Change) => changeRow('epos_reservations', id, values),
    onSettled: () => refresh('epos_reservations', 'epos_tables'),
    meta: { failureTitle: t('notSaved', 'The booking could not be saved') },
  })
}
