/*
 * Gathers four lists under one page: companion apps, integrations, phone apps and agents. The
 * chosen tab lives in the address rather than in component state, so a reload or a copied address
 * opens the same one. Only the chosen tab is mounted, and the operations panel stays above them
 * all.
 */
import { useSearchParams } from 'react-router'
import { OperationsStatusPanel } from '~/modules/operators/services/operations/OperationsStatusPanel'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { AgentsTab } from './agents/AgentsTab'
import { CompanionsTab } from './CompanionsTab'
import { IntegrationsTab } from './integrations/IntegrationsTab'
import { PhoneAppsTab } from './phoneApps/PhoneAppsTab'

/** What belongs to the platform beside the application itself. */
export function AppsScreen() {
  const { t } = useTranslation('rollout')
  const [params, setParams] = useSearchParams()
  const tabs = [
    { value: 'companions', label: t('apps.companions', 'Companion apps') },
    { value: 'integrations', label: t('apps.integrations', 'Integrations') },
    { value: 'phones', label: t('apps.phones', 'Phone apps') },
    { value: 'agents', label: t('apps.agents', 'Agents') },
  ]
  // An unknown or absent value falls back to the first tab: ?tab=agents opens the agents,
  // ?tab=other the companion apps. Choosing companions clears the parameters, so the default has
  // one plain address.
  const tab = tabs.find(({ value }) => value === params.get('tab'))?.value ?? 'companions'
  const title = t('nav:platformApps', 'Apps')
  return (
    <Page title={title} ground="sheet" scrolls={false}>
      <OperationsStatusPanel />
      <Tabs
        isPageWide
        label={title}
        tabs={tabs}
        value={tab}
        onChange={(next) => setParams(next === 'companions' ? {} : { tab: next }, { replace: true })}
      />
      {tab === 'companions' && <CompanionsTab />}
      {tab === 'integrations' && <IntegrationsTab />}
      {tab === 'phones' && <PhoneAppsTab />}
      {tab === 'agents' && <AgentsTab />}
    </Page>
  )
}
