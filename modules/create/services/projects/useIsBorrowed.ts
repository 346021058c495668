import { useUserId } from '~/packages/core/identity/useUserId'
import { useFolderRights } from '~/packages/core/people/useFolderRights'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { MovedProject } from './listedProject'

/**
 * Tells what a colleague has to themselves and shared with the person, or what lies in a folder of a group that others run: where it lies, and when
 * it goes, is for them to decide. Administrators do that for whoever has left.
 */
export function useIsBorrowed(): (project: MovedProject) => boolean {
  const userId = useUserId()
  const people = useWorkspacePeople()
  const rightsIn = useFolderRights()
  const { isAdmin } = useUserRole()
  return ({ folder_id, is_for_team, created_by }) => {
    if (created_by === userId) return false
    if (folder_id) return rightsIn(folder_id)?.canMove === false
    return folder_id === null && is_for_team === false && (!isAdmin || people.some(({ id }) => id === created_by))
  }
}
