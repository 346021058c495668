import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** How much was written with a contact, as far as one may read it, and what became of the mails of campaigns. */
export function useContactEmailStats(contactId: string) {
  const { data } = useQuery(
    // Under the name that the history of customers has.
    backendQuery(['crm-activities', 'mails', contactId], () =>
      backendClient.rpc('contact_mail_stats', { p_contact_id: contactId }),
    ),
  )
  return data?.[0]
}
