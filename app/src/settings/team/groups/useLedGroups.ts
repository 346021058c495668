import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { TeamGroup } from './groupsData'

/** Who decides who belongs to a group: administrators of the workspace, and those of the group itself. */
export function useLedGroups() {
  const userId = useUserId()
  const isAdministrator = useModuleAccess().canAccess('members', 'contribute')
  return {
    /** Makes groups, names and deletes them. */
    isAdministrator,
    leads: ({ people }: TeamGroup) =>
      isAdministrator || people.some(({ user_id, role }) => user_id === userId && role === 'admin'),
  }
}
