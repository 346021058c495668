import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import type { WorkRequest } from './useRequestChanges'

type Involved = Pick<WorkRequest, 'status' | 'requested_by' | 'assigned_to' | 'manager_id' | 'assigned_reviewer_id'>

/** What the person may do with a request, as the database sees it. Anybody may take a new one. */
export function useRequestRights() {
  const userId = useUserId()
  const { isAdmin } = useUserRole()
  const hasTasks = useModuleAccess().canAccess('projects', 'contribute')
  const canEdit = ({ requested_by, assigned_to, manager_id, assigned_reviewer_id }: Involved) =>
    isAdmin || [requested_by, assigned_to, manager_id, assigned_reviewer_id].includes(userId)
  return {
    canEdit,
    canDecide: ({ manager_id }: Involved) => isAdmin || manager_id === userId,
    canMakeTask: (request: Involved) => hasTasks && (request.status === 'new' || canEdit(request)),
  }
}
