import type { Member } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import type { PickedPerson } from '~/shared/ui/PersonPicker'

/** A member as somebody to be picked by name, job title or address. */
export const personOf = ({ user_id, display_name, avatar_url, email, profile }: Member): PickedPerson => ({
  id: user_id,
  name: display_name,
  url: avatar_url,
  keywords: `${profile?.job_title ?? ''} ${email}`,
})

export function useWorkspacePeople(): PickedPerson[] {
  const { members } = useWorkspaceMembers()
  return members.map(personOf)
}
