import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { BellRing } from 'lucide-react'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askForPermission, getNotificationPermissionStatus } from '~/packages/core/push/noticePermission'
import { subscribeBrowser } from '~/packages/core/push/subscribeBrowser'
import { Button } from '~/shared/ui/Button'
import { hasNativePushToken } from './noticesData'

const permissionQuery = (userId: string) =>
  queryOptions({
    queryKey: ['notification-permission', userId],
    queryFn: async () => ({
      permission: await getNotificationPermissionStatus(),
      hasPhone: await hasNativePushToken(userId),
    }),
    networkMode: 'always',
    staleTime: 0,
  })

/** Offers to show news while nobody looks at the page, or says how to allow it again. */
export function NotificationPrompt() {
  const { t } = useTranslation('glinto')
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { queryKey, ...query } = permissionQuery(userId)
  const { data } = useQuery({ queryKey, ...query })
  // Whoever hears of it on their phone is not asked in each browser.
  if (!data || data.permission === 'granted' || data.permission === 'unknown') return null
  if (data.permission === 'prompt' && data.hasPhone) return null
  const allow = async () => {
    if ((await askForPermission()) === 'granted') {
      if (isNativeShell())
        await import('~/packages/core/push/phonePush').then((file) => file.ensureRegistered({ force: true }))
      else await subscribeBrowser(userId).catch(() => false)
    }
    await queryClient.invalidateQueries({ queryKey })
  }
  return (
    <div className="grid gap-2 border-b bg-muted p-4 text-sm">
      {data.permission === 'prompt' ? (
        <>
          <p>{t('notifications.ask', 'Get reminders while this page is closed')}</p>
          <div>
            <Button size="sm" icon={BellRing} loading={false} onClick={allow}>
              {t('notifications.allow', 'Allow notifications')}
            </Button>
          </div>
        </>
      ) : (
        <p>
          {isNativeShell()
            ? t(
                'notifications.deniedApp',
                'Notifications are switched off for this app. Allow them in the settings of your phone.',
              )
            : t(
                'notifications.denied',
                'This browser blocks notifications. Open the site settings from the icon beside the address, allow them, and reload the page.',
              )}
        </p>
      )}
    </div>
  )
}
