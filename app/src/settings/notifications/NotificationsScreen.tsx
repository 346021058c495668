/*
 * Loads the saved notification wishes and lets the person edit them above a save bar, below a
 * section for the phone or the browser itself. The form never copies the wishes into state: it
 * remembers only which pairs were switched and lays these over the saved values. Saving sends the
 * result, fetches the wishes again and then forgets the switches.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  notificationPreferencesQuery,
  saveNotificationPreferences,
  type Channel,
  type Wishes,
} from '~/packages/core/push/newsWishes'
import { useUserId } from '~/packages/core/identity/useUserId'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { BrowserNotifications } from './BrowserNotifications'
import { NewsTable } from './NewsTable'
import { PhoneNotifications } from './PhoneNotifications'

/** Which news reach the person, and where. */
export function NotificationsScreen() {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const wishes = useQuery(notificationPreferencesQuery(userId))
  // The key on WishesForm gives another user a fresh form, so switches of the previous one are not
  // laid over their wishes.
  return (
    <Page title={t('notifications.title', 'Notifications')} width="form">
      {isNativeShell() ? <PhoneNotifications /> : <BrowserNotifications />}
      <FormSection
        columns={1}
        title={t('notifications.news', 'What you hear about')}
        text={t('notifications.newsText', 'Email comes only for what you have not seen within five minutes')}
      >
        <QueryView query={wishes}>{(saved) => <WishesForm key={userId} saved={saved} />}</QueryView>
      </FormSection>
    </Page>
  )
}

function WishesForm({ saved }: { saved: Wishes[] }) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  // The same key the screen reads with, so invalidating it after a save refreshes the saved prop.
  const { queryKey } = notificationPreferencesQuery(useUserId())
  /** Pairs that were switched, as "mention email". */
  const [switched, setSwitched] = useState<string[]>([])
  const wishes = saved.map((wish) => {
    // A switched pair turns the saved value round. With email saved as true, a listed "mention
    // email" gives true !== true, so false; unlisted it gives true !== false, so true.
    const pick = (channel: Channel) => wish[channel] !== switched.includes(`${wish.category} ${channel}`)
    return { category: wish.category, in_app: pick('in_app'), push: pick('push'), email: pick('email') }
  })
  const save = useMutation({
    mutationFn: () => saveNotificationPreferences(wishes),
    meta: { failureTitle: t('common:app.notificationPrefs.saveFailed', 'Failed to save preferences') },
    // The refetch is awaited before the switches go. Dropped earlier, the table would fall back to
    // the old saved values until the new ones arrive. After a failed save the switches stay, ready
    // for another try.
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey })
      setSwitched([])
      showToast({ title: t('common:app.notificationPrefs.saved', 'Notification preferences saved') })
    },
  })
  return (
    <form action={() => save.mutate()}>
      <NewsTable
        wishes={wishes}
        onSwitch={(category, channel) => {
          const pair = `${category} ${channel}`
          // Switching a pair twice takes it out again, so the save bar sees no change once
          // everything is back as saved.
          setSwitched((now) => (now.includes(pair) ? now.filter((one) => one !== pair) : [...now, pair]))
        }}
      />
      <SaveBar isChanged={switched.length > 0} loading={save.isPending} onDiscard={() => setSwitched([])} />
    </form>
  )
}
