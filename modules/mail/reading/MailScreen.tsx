import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { BackToList } from '~/shared/ui/BackToList'
import { Page } from '~/shared/ui/Page'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { MailClient } from './MailClient'

const MailSettings = promptPart(() => import('./MailSettings').then((file) => file.MailSettings))

/** Mail, with its folders in the panel of the frame. */
export function MailScreen() {
  const { t } = useTranslation('comms')
  const [address] = useSearchParams()
  const focus = useFocusOnArrival()
  if (address.get('tab') === 'settings') {
    return (
      <Page
        title={t('mailSettings', 'Mail settings')}
        path={<BackToList href="/intelligence/mail" />}
        ground="sheet"
        scrolls={false}
      >
        <MailSettings />
      </Page>
    )
  }
  return (
    <main {...focus} className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none [--ground:hsl(var(--card))]">
      <MailClient />
    </main>
  )
}
