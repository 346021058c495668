/*
 * Shows whether this phone can receive news and offers a button while the permission is undecided.
 * One query combines two questions, whether a push service exists for this platform and what the
 * phone allows, into a single state that picks the text. Allowing registers the phone and then
 * invalidates that query, so the section redraws from a fresh reading.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { BellRing } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askForPermission, getNotificationPermissionStatus } from '~/packages/core/push/noticePermission'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { phonePlatform } from '~/packages/core/boot/phonePlatform'

const queryKey = ['phone-notifications']

async function readState() {
  const { phones } = await callFunction('push-key', {})
  // The service is checked first: without one for this platform the permission makes no difference
  // and is not read. Anything but 'android' is looked up as ios.
  if (!(phonePlatform() === 'android' ? phones.android : phones.ios)) return 'unconnected'
  return getNotificationPermissionStatus()
}

/** Whether this phone shows news by itself. */
export function PhoneNotifications() {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const { data: state } = useQuery({ queryKey, queryFn: readState, staleTime: 0 })
  // Nothing shows while the first reading is under way, after it has failed, or when the status is
  // 'unknown', for which words has no entry.
  if (!state || state === 'unknown') return null
  const words = {
    prompt: t('notifications.browserAsk', 'See news even while Zorvex is in the background'),
    granted: t('notifications.phoneOn', 'This phone shows you what is new'),
    denied: t(
      'notifications.phoneBlocked',
      'Notifications are switched off for this app. Allow them in the settings of your phone.',
    ),
    unconnected: t(
      'notifications.phoneUnconnected',
      'No push service is connected for this kind of phone, so news shows here only while the app is open.',
    ),
  }
  const allow = async () => {
    if ((await askForPermission()) === 'granted') {
      // The push module is loaded only once permission is granted.
      const { ensureRegistered } = await import('~/packages/core/push/phonePush')
      await ensureRegistered({ force: true })
    }
    // Runs after a refusal too, so the text changes and the button goes.
    await queryClient.invalidateQueries({ queryKey })
  }
  return (
    <FormSection columns={1} title={t('notifications.phone', 'On this phone')} text={words[state]}>
      {state === 'prompt' && (
        <div>
          <Button icon={BellRing} onClick={allow}>
            {t('notifications.allow', 'Allow notifications')}
          </Button>
        </div>
      )}
    </FormSection>
  )
}
