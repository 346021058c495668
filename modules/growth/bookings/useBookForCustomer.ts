import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshFreeTimes } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useQuickCreateContact } from '~/modules/growth/services/useQuickCreateContact'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { splitName } from '~/packages/core/people/wholeName'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'

type NewPerson = { name: string; email: string; phone: string }
type Wanted = {
  id: string
  bookingTypeId: string
  /** A contact by their id, or somebody new. */
  person: string | NewPerson
  start: string
  notes: string
}

/** Books for a customer. Somebody new becomes a contact first. */
export function useBookForCustomer() {
  const { t } = useTranslation('bookings')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const { mutateAsync: addContact } = useQuickCreateContact()
  const addPerson = async (id: string, { name, email, phone }: NewPerson) =>
    (await addContact({ id, ...splitName(name), email: email.trim() || null, phone: phone.trim() || null })).id
  return useMutation({
    mutationFn: async ({ id, person, ...asked }: Wanted) => {
      const contactId = typeof person === 'string' ? person : await addPerson(id, person)
      await callFunction('book-for-customer', { ...asked, id, contactId, timezone: browserZone() })
    },
    onSettled: () => Promise.all([refreshFreeTimes(queryClient), refresh('hub_bookings', 'calendar_events')]),
    meta: { failureTitle: t('notBooked', 'The time could not be booked') },
  })
}
