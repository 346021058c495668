import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { MailDomains } from './MailDomains'
import { SpamSettings } from './SpamSettings'

/** From where the workspace sends mail, and what it keeps out. */
export function DepartmentsScreen() {
  const { t } = useTranslation('ui-settings')
  const [params, setParams] = useSearchParams()
  const tab = params.get('tab') === 'spam' ? 'spam' : 'domains'
  const title = t('departments.title', 'Department emails')
  return (
    <Page title={title} width="form">
      <div className="mb-6">
        <Tabs
          label={title}
          value={tab}
          onChange={(value) => setParams(value === 'spam' ? { tab: value } : {}, { replace: true })}
          tabs={[
            { value: 'domains', label: t('departments.domains', 'Domains') },
            { value: 'spam', label: t('departments.spam', 'Spam') },
          ]}
        />
      </div>
      {tab === 'spam' ? <SpamSettings /> : <MailDomains />}
    </Page>
  )
}
