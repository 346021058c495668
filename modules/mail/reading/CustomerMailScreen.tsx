/*
 * Puts the mail client and its settings on one page under two tabs. The tab is read from the
 * address and written back to it, so a link or a reload leads to the same one and no separate
 * state has to be kept in step.
 */
import { Pencil } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { writeMail } from '~/modules/mail/services/writeMail'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { MailClient } from './MailClient'
import { MailSettings } from './MailSettings'
import { useMailPlace } from './useMailPlace'

/** The same mail among the customers, with the mailboxes and what each of them stores. */
export function CustomerMailScreen() {
  const { t } = useTranslation('comms')
  const [address, setAddress] = useSearchParams()
  // Whatever else `tab` holds, or if it is absent, the inbox opens. Switching tabs replaces the
  // whole query part of the address, so other parameters in it are dropped; the inbox is the
  // address without `tab`.
  const tab = address.get('tab') === 'settings' ? 'settings' : 'inbox'
  const isMobile = useIsMobile()
  // The current mailbox is passed on to a new mail; while there is none, its id is undefined.
  const { mailbox } = useMailPlace()
  // On phones it stands beside the name of the list.
  const newMessage = tab === 'inbox' && !isMobile && (
    <Button variant="primary" icon={Pencil} onClick={() => writeMail({ mailboxId: mailbox?.id })}>
      {t('newMessage', 'New message')}
    </Button>
  )
  return (
    <Page title={t('mailTitle', 'Mail')} ground="sheet" scrolls={false} actions={newMessage}>
      <Tabs
        label={t('mailTitle', 'Mail')}
        isPageWide
        value={tab}
        onChange={(next) => setAddress(next === 'settings' ? { tab: next } : {})}
        tabs={[
          { value: 'inbox', label: t('mail.inbox', 'Inbox') },
          { value: 'settings', label: t('settings', 'Settings') },
        ]}
      />
      {tab === 'inbox' ? <MailClient /> : <MailSettings />}
    </Page>
  )
}
