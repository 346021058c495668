import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { DeviceList } from './DeviceList'
import { endMemberDevice, memberDevicesQuery } from './teamSessions'

/** Where the members of the workspace are signed in, or one of them. For administrators. */
export function MemberDevices({ userId }: { userId?: string }) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const devices = useQuery(memberDevicesQuery(workspaceId, userId))
  const end = useMutation({
    mutationFn: (id: string) => endMemberDevice(workspaceId, id),
    meta: { failureTitle: t('team.sessions.toastKillFailed', 'Failed to revoke session') },
    onSuccess: () => showToast({ title: t('team.sessions.ended', 'Signed out on that device') }),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['team-sessions', workspaceId] }),
  })
  return (
    <QueryView
      query={devices}
      size="inline"
      errorTitle={t('team.sessions.unread', 'The devices could not be loaded')}
      empty={<p className="text-sm text-muted-foreground">{t('team.sessions.none', 'Not signed in anywhere')}</p>}
    >
      {(rows) => (
        <DeviceList
          devices={rows}
          owner={userId ? undefined : ({ display_name, email }) => display_name || email}
          endingId={end.isPending ? end.variables : undefined}
          onEnd={({ id }) => end.mutate(id)}
        />
      )}
    </QueryView>
  )
}
