import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SpamSettings } from '~/modules/mail/services/SpamSettings'
import { useSearchParams } from 'react-router'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { DepartmentMailboxes } from './DepartmentMailboxes'
import { EmailIntakeSettings } from './EmailIntakeSettings'
import { MailDomains } from '~/modules/mail/services/MailDomains'

const tabs = ['mailboxes', 'intake', 'domains', 'spam'] as const

/** From where the workspace sends mail, and what it keeps out. */
export function DepartmentsScreen() {
  const { t } = useTranslation('ui-settings')
  const [params, setParams] = useSearchParams()
  const tab = tabs.find((one) => one === params.get('tab')) ?? 'mailboxes'
  const title = t('departments.title', 'Department emails')
  return (
    <Page title={title} width="form">
      <div className="mb-6">
        <Tabs
          label={title}
          value={tab}
          onChange={(value) => setParams(value === 'mailboxes' ? {} : { tab: value }, { replace: true })}
          tabs={[
            { value: 'mailboxes', label: t('departments.mailboxes', 'Mailboxes') },
            { value: 'intake', label: t('crm:intake.hub.title', 'Email Intake') },
            { value: 'domains', label: t('departments.domains', 'Domains') },
            { value: 'spam', label: t('departments.spam', 'Spam') },
          ]}
        />
      </div>
      {tab === 'mailboxes' && <DepartmentMailboxes />}
      {tab === 'intake' && <EmailIntakeSettings embedded />}
      {tab === 'domains' && <MailDomains />}
      {tab === 'spam' && <SpamSettings />}
    </Page>
  )
}
