import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { MovedProject } from './listedProject'

/**
 * Tells what a colleague has to themselves and shared with the person: where it lies, and when it goes, is for the colleague to decide. What
 * belonged to somebody who has left is no longer theirs.
 */
export function useIsBorrowed(): (project: MovedProject) => boolean {
  const userId = useUserId()
  const people = useWorkspacePeople()
  return ({ folder_id, is_for_team, created_by }) =>
    folder_id === null && is_for_team === false && created_by !== userId && people.some(({ id }) => id === created_by)
}
