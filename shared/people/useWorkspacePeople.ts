import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import type { PickedPerson } from '~/shared/ui/PersonPicker'

/** The members of the workspace, to be picked. */
export function useWorkspacePeople(): PickedPerson[] {
  const { members } = useWorkspaceMembers()
  return members.map(({ user_id, display_name, avatar_url }) => ({ id: user_id, name: display_name, url: avatar_url }))
}
