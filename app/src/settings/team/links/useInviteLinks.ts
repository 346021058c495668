import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import {
  changeInviteLink,
  createInviteLink,
  inviteLinksQuery,
  type LinkSettings,
  type NewLink,
} from './inviteLinksData'

export function useInviteLinks() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = inviteLinksQuery(workspaceId)
  const onSettled = () => queryClient.invalidateQueries({ queryKey: query.queryKey })
  const failureTitle = t('team.inviteLinks.updateFailed', 'Failed to update link')
  return {
    links: useQuery(query),
    create: useMutation({
      mutationFn: (link: NewLink) => createInviteLink(workspaceId, userId, link),
      meta: { failureTitle: t('team.inviteLinks.createFailed', 'Failed to create link') },
      onSuccess: (link) => {
        queryClient.setQueryData(query.queryKey, (links = []) => [link, ...links])
        showToast({
          title: t('team.inviteLinks.created', 'Invite link created — configure domains, groups and approval below.'),
        })
      },
      onSettled,
    }),
    save: useMutation({
      mutationFn: ({ id, changes }: { id: string; changes: Partial<LinkSettings> }) => changeInviteLink(id, changes),
      meta: { failureTitle },
      onSuccess: (_, { id, changes }) => {
        queryClient.setQueryData(query.queryKey, (links) =>
          links?.map((link) => (link.id === id ? { ...link, ...changes } : link)),
        )
        showToast({ title: t('team.inviteLinks.settingsSaved', 'Link settings saved') })
      },
      onSettled,
    }),
    switchOn: useMutation({
      mutationFn: ({ id, is_active }: { id: string; is_active: boolean }) => changeInviteLink(id, { is_active }),
      meta: { failureTitle },
      onSettled,
    }),
  }
}
