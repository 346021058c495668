/*
 * Shows the state of the browser's own notification permission and, while it is still undecided, a
 * button to ask for it. The answer goes into local state, which picks the text and removes the
 * button, and a grant also subscribes this browser for the user.
 */
import { BellRing } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { subscribeBrowser } from '~/packages/core/push/subscribeBrowser'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { showToast } from '~/shared/ui/showToast'

/** Whether this browser may show news by itself. */
export function BrowserNotifications() {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const isKnown = 'Notification' in window
  // Copied into state because a change of Notification.permission does not render anything by
  // itself. It stays undefined where the API is missing, and the section then disappears.
  const [permission, setPermission] = useState(isKnown ? Notification.permission : undefined)
  if (!permission) return null

  const requestBrowserNotifications = async () => {
    const answer = await Notification.requestPermission().catch(() => undefined)
    if (!answer) return
    setPermission(answer)
    // Closing the prompt without choosing answers 'default', which matches neither branch: no
    // toast appears and the button stays.
    if (answer === 'granted') {
      showToast({ title: t('i18n.browserNotificationsEnabled', 'Browser notifications enabled') })
      await subscribeBrowser(userId).catch(() => undefined)
    }
    if (answer === 'denied') {
      const title = t(
        'i18n.browserNotificationsBlockedUpdateSitePermissions',
        'Browser notifications blocked. Update site permissions to re-enable.',
      )
      showToast({ kind: 'error', title })
    }
  }
  // The keys are the three values a permission can have, so words[permission] below needs no
  // fallback.
  const words = {
    default: t('notifications.browserAsk', 'See news even while Zorvex is in the background'),
    granted: t('notifications.browserOn', 'This browser shows you what is new'),
    denied: t(
      'notifications.browserBlocked',
      'This browser blocks them. Open the site settings from the icon beside the address, allow notifications, and reload the page.',
    ),
  }
  return (
    <FormSection columns={1} title={t('notifications.browser', 'In this browser')} text={words[permission]}>
      {permission === 'default' && (
        <div>
          <Button icon={BellRing} onClick={() => void requestBrowserNotifications()}>
            {t('notifications.allow', 'Allow notifications')}
          </Button>
        </div>
      )}
    </FormSection>
  )
}
