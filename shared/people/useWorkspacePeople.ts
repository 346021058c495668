import { useTranslation } from '~/packages/core/languages/useTranslation'
import { hasEnded, type Member } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import type { PickedPerson } from '~/shared/ui/PersonPicker'
import { useNow } from '~/shared/ui/useNow'

/** A member as somebody to be picked by name, job title or address. */
export const personOf = ({ user_id, display_name, avatar_url, email, profile }: Member): PickedPerson => ({
  id: user_id,
  name: display_name,
  url: avatar_url,
  keywords: `${profile?.job_title ?? ''} ${email}`,
})

/** Those whose access has ended come last, and say so: they see nothing that somebody gives them. */
export function useWorkspacePeople(): PickedPerson[] {
  const { t } = useTranslation('common')
  const { members } = useWorkspaceMembers()
  const now = useNow()
  const note = t('people.hasLeft', 'Has left the workspace')
  return [
    ...members.filter((member) => !hasEnded(member, now)).map(personOf),
    ...members.filter((member) => hasEnded(member, now)).map((member) => ({ ...personOf(member), note })),
  ]
}
