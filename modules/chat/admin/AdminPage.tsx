import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { ChannelsTab } from './ChannelsTab'
import { LogTab } from './LogTab'
import { RightsTab } from './RightsTab'

const tabs = ['channels', 'rights', 'log'] as const

/** Where administrators run the chat of the workspace. */
export function AdminPage() {
  const { t } = useTranslation('chat')
  const [params, setParams] = useSearchParams()
  const tab = tabs.find((one) => one === params.get('tab')) ?? 'channels'
  const title = t('nav:manageChat', 'Manage chat')
  return (
    <Page title={title} ground="sheet" scrolls={false}>
      <Tabs
        label={title}
        isPageWide
        value={tab}
        onChange={(value) => setParams(value === 'channels' ? {} : { tab: value }, { replace: true })}
        tabs={[
          { value: 'channels', label: t('channels', 'Channels') },
          { value: 'rights', label: t('admin.rights', 'Rights') },
          { value: 'log', label: t('admin.log', 'Log') },
        ]}
      />
      {tab === 'channels' && <ChannelsTab />}
      {tab === 'rights' && <RightsTab />}
      {tab === 'log' && <LogTab />}
    </Page>
  )
}
