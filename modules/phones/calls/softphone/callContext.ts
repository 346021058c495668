/*
 * Builds the query for a contact with their company and open deals, ordered by value. TalkView
 * reads the name, picture and deals from it. An answer counts as fresh for a minute, so switching
 * between views does not ask again at once.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'

/** What is good to know of a contact while one talks with them. */
export const callContextQuery = (contactId: string | null | undefined) =>
  queryOptions({
    queryKey: ['call-context', contactId ?? ''],
    queryFn: async ({ signal }) => {
      // The conditions on deals narrow the embedded list, not the contact: somebody whose deals
      // are all closed still comes back, with an empty list. The id is there whenever this runs by
      // itself, since enabled demands it.
      const found = backendClient
        .from('hub_contacts')
        .select(
          'id, first_name, last_name, email, phone, avatar_url, company:hub_companies(id, name), deals:hub_deals(id, name, value, currency, stage)',
        )
        .eq('id', contactId!)
        .eq('deals.is_closed', false)
        .is('deals.deleted_at', null)
        .order('value', { referencedTable: 'deals', ascending: false, nullsFirst: false })
      return (await rememberShown(['call-context'], found).abortSignal(signal).maybeSingle().throwOnError()).data
    },
    enabled: Boolean(contactId),
    staleTime: 60_000,
  })
