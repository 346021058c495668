import { queryOptions, useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { StaffPermission } from './staffPermissions'
import type { Venue } from './venue'

const staffRightsQuery = ({ workspace_id, id }: Venue) =>
  queryOptions({
    queryKey: ['epos-staff-roles', 'own', workspace_id, id],
    queryFn: async () => (await backendClient.rpc('list_my_staff_rights', { p_venue_id: id }).throwOnError()).data,
  })

/** What the signed-in person may do on the pages of a venue; nothing until that is known. */
export function useStaffRights(venue: Venue) {
  const query = useQuery(staffRightsQuery(venue))
  return { query, may: (right: StaffPermission) => query.data?.includes(right) ?? false }
}
