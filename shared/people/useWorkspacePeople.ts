import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import type { PickedPerson } from '~/shared/ui/PersonPicker'

/** The members of the workspace, to be picked by name, job title or address. */
export function useWorkspacePeople(): PickedPerson[] {
  const { members } = useWorkspaceMembers()
  return members.map(({ user_id, display_name, avatar_url, email, profile }) => ({
    id: user_id,
    name: display_name,
    url: avatar_url,
    keywords: `${profile?.job_title ?? ''} ${email}`,
  }))
}
