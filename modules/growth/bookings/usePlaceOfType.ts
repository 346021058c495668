import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BookingType } from './bookingsData'

/** Where people meet for a booking type. */
export function usePlaceOfType() {
  const { t } = useTranslation('bookings')
  return (type: Pick<BookingType, 'place' | 'address'> | null) => {
    if (type?.place === 'video') return t('types.byVideo', 'Video meeting')
    if (type?.place === 'phone') return t('types.byPhone', 'By phone')
    return type?.address
  }
}
