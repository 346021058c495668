import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formerMembersQuery, hasEnded } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'

/** Knows by an address whether its owner worked here and has left, or whose access has ended. */
export function useHasLeft(): (email: string | null | undefined) => boolean {
  const workspaceId = useWorkspaceId()
  const { members } = useWorkspaceMembers()
  const now = useNow()
  const { data: former = [] } = useQuery({ ...formerMembersQuery(workspaceId), enabled: workspaceId !== '' })
  return (email) => {
    const isTheirs = (person: { email: string }) => !!email && person.email.toLowerCase() === email.toLowerCase()
    const member = members.find(isTheirs)
    return member ? hasEnded(member, now) : former.some(isTheirs)
  }
}

/** Stands beside the address of somebody who has left, as where they are asked to sign. */
export function HasLeft({ email }: { email: string | null | undefined }) {
  const { t } = useTranslation('common')
  return useHasLeft()(email) && <Tag color="amber">{t('people.hasLeft', 'Has left the workspace')}</Tag>
}
