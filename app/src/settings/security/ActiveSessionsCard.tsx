import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { DeviceList } from '~/shared/devices/DeviceList'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { ownDevicesQuery, revokeSession } from './ownDevices'

export function ActiveSessionsCard() {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const devices = useQuery(ownDevicesQuery(useUserId()))
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['own-devices'] })
  const failureTitle = t('team.sessions.toastKillFailed', 'Failed to revoke session')
  const end = useMutation({
    mutationFn: revokeSession,
    meta: { failureTitle },
    onSuccess: () => showToast({ title: t('security.sessionRevoked', 'Signed out on that device') }),
    onSettled: refresh,
  })
  const endOthers = useMutation({
    mutationFn: async () => {
      const { error } = await backendClient.auth.signOut({ scope: 'others' })
      if (error) throw error
    },
    meta: { failureTitle },
    onSuccess: () => showToast({ title: t('security.othersRevoked', 'You are now signed in only here') }),
    onSettled: refresh,
  })
  return (
    <FormSection
      columns={1}
      title={t('security.devices', 'Where you are signed in')}
      text={t('security.devicesText', 'Sign out devices that you don’t recognize or no longer use')}
    >
      <QueryView query={devices} size="inline">
        {(all) => (
          <>
            <DeviceList
              devices={all}
              endingId={end.isPending ? end.variables : undefined}
              onEnd={({ id }) => end.mutate(id)}
            />
            {all.length > 1 && (
              <div>
                <Button loading={endOthers.isPending} onClick={() => endOthers.mutate()}>
                  {t('security.signOutOthers', 'Sign out everywhere else')}
                </Button>
              </div>
            )}
          </>
        )}
      </QueryView>
    </FormSection>
  )
}
