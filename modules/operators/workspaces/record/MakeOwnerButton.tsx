/*
 * Makes one member the owner of a workspace through a database procedure, then has the member list
 * loaded again. The list is what shows the result, since the button keeps no outcome of its own.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { membersQuery, nameOfMember, type Member } from './membersData'

/** Gives a workspace without an owner to one of its members. */
export function MakeOwnerButton({ workspaceId, member }: { workspaceId: string; member: Member }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const name = useMutation({
    mutationFn: async () => {
      const wish = { p_workspace_id: workspaceId, p_user_id: member.user_id }
      await backendClient.rpc('name_workspace_owner', wish).throwOnError()
    },
    meta: { failureTitle: t('members.roleNotChanged', 'The role could not be changed') },
    // Runs after a failure too, so the list shows the roles as they stand. The returned promise
    // keeps the button loading until the reload ends.
    onSettled: () => queryClient.invalidateQueries({ queryKey: membersQuery(workspaceId).queryKey }),
  })
  // The label is used twice: alone as the visible text, and with the member's name for screen
  // readers, which could not otherwise tell the buttons of several members apart.
  const label = t('members.makeOwner', 'Make owner')
  return (
    <Button
      size="sm"
      aria-label={`${label}: ${nameOfMember(member)}`}
      loading={name.isPending}
      onClick={() => name.mutate()}
    >
      {label}
    </Button>
  )
}
