/*
 * Sets the MailDomains part from the mail services under a translated line of introduction, inside
 * the console's page frame at form width; the component keeps no state and loads nothing itself.
 */
import { MailDomains } from '~/modules/mail/services/MailDomains'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AdminPage } from './AdminPage'

/** The domains from which the company sends mail. */
export function DomainsPage() {
  const { t } = useTranslation('mailAdmin')
  return (
    <AdminPage id="domains" width="form">
      <p className="mb-6 text-sm text-muted-foreground">
        {t('domains.subtitle', 'Manage custom email domains for your workspace')}
      </p>
      <MailDomains />
    </AdminPage>
  )
}
