import { useQuery } from '@tanstack/react-query'
import { formerMembersQuery } from '~/packages/core/people/membersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PickedPerson } from '~/shared/ui/PersonPicker'

/** People who have left, whose work is still here. Asked for only where they are wanted. */
export function useFormerPeople(isWanted: boolean): PickedPerson[] {
  const workspaceId = useWorkspaceId()
  const { data = [] } = useQuery({ ...formerMembersQuery(workspaceId), enabled: isWanted && workspaceId !== '' })
  return data.map(({ user_id, display_name, avatar_url }) => ({ id: user_id, name: display_name, url: avatar_url }))
}
