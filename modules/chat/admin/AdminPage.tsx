/*
 * Shows one admin tab at a time and keeps the choice in the address, so that a reload or a shared
 * link opens the same one. Choosing a tab rewrites the search parameters, which renders the page
 * again with the new tab; there is no state besides the address.
 */
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { ChannelsTab } from './ChannelsTab'
import { LogTab } from './LogTab'
import { RightsTab } from './RightsTab'
import { ServicesTab } from './ServicesTab'
import { SlackImportNotEnabledNotice } from './SlackImportNotEnabledNotice'

/**
 * The const assertion keeps the exact words as types. A new tab needs an entry here, one in the
 * tab bar and a block that renders it.
 */
const tabs = ['channels', 'services', 'import', 'rights', 'log'] as const

/** Where administrators run the chat of the workspace. */
export function AdminPage() {
  const { t } = useTranslation('chat')
  const [params, setParams] = useSearchParams()
  // A missing or unknown name, such as ?tab=other, falls back to the channels. That is why
  // choosing the channels leaves the parameter out.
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
          { value: 'services', label: t('admin.services', 'Services') },
          { value: 'import', label: t('admin.import', 'Import') },
          { value: 'rights', label: t('admin.rights', 'Rights') },
          { value: 'log', label: t('admin.log', 'Log') },
        ]}
      />
      {tab === 'channels' && <ChannelsTab />}
      {tab === 'services' && (
        <Narrow>
          <ServicesTab />
        </Narrow>
      )}
      {tab === 'import' && (
        <Narrow>
          <SlackImportNotEnabledNotice />
        </Narrow>
      )}
      {tab === 'rights' && <RightsTab />}
      {tab === 'log' && <LogTab />}
    </Page>
  )
}

/** As narrow as other settings, and scrolling below the tabs. */
const Narrow = ({ children }: { children: ReactNode }) => (
  <div className="min-h-0 flex-1 overflow-y-auto">
    <div className="mx-auto max-w-form px-4 py-6 md:px-6">{children}</div>
  </div>
)
