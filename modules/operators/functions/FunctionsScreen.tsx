/*
 * Puts functions, regions, schema, risks and approvals on one page with tabs. The open tab is kept
 * among the filters of the functions list, so one control carries both the tab and the state of
 * the table. Risks are loaded here because the tab's count and the warning above the functions
 * both need them.
 */
import { useQuery } from '@tanstack/react-query'
import { OperationsStatusPanel } from '~/modules/operators/services/operations/OperationsStatusPanel'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRecordList } from '~/shared/records/useRecordList'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { ApprovalsTab } from './ApprovalsTab'
import { FunctionActions } from './FunctionActions'
import { functionList } from './functions'
import { approvalsQuery, risksQuery } from './functionsData'
import { FunctionsTab } from './FunctionsTab'
import { RegionsTab } from './regions/RegionsTab'
import { SchemaTab } from './regions/SchemaTab'
import { RisksTab } from './RisksTab'

/**
 * Keeps settled requests out of the count on the approvals tab.
 */
const pending = ['pending']

/** The functions of the backend: what answers, where, and what is wrong with it. */
export function FunctionsScreen() {
  const { t } = useTranslation('rollout')
  const control = useRecordList(functionList)
  const { data: risks } = useQuery(risksQuery())
  const { data: approvals } = useQuery(approvalsQuery(pending))
  // A count of 0 becomes undefined, as does one not loaded yet, so a tab shows a number from 1 up.
  const tabs = [
    { value: 'functions', label: t('nav:functions', 'Functions') },
    { value: 'regions', label: t('functions.regions', 'Regions') },
    { value: 'schema', label: t('functions.schema', 'Schema') },
    { value: 'risks', label: t('functions.risks', 'Risks'), count: risks?.length || undefined },
    { value: 'approvals', label: t('functions.approvals', 'Approvals'), count: approvals?.length || undefined },
  ]
  // A missing or unknown tab value falls back to the functions.
  const tab = tabs.find(({ value }) => value === control.state.filters.tab?.[0])?.value ?? 'functions'
  // Switching clears the search and the other filters. The first tab is stored as no filter at
  // all, and risks as { tab: ['risks'] }.
  const open = (next: string) => control.change({ search: '', filters: next === 'functions' ? {} : { tab: [next] } })
  const title = t('nav:functions', 'Functions')
  return (
    <Page title={title} ground="sheet" scrolls={false} actions={tab === 'functions' && <FunctionActions />}>
      <OperationsStatusPanel />
      <Tabs isPageWide label={title} tabs={tabs} value={tab} onChange={open} />
      {tab === 'functions' && <FunctionsTab control={control} risks={risks ?? []} onRisks={() => open('risks')} />}
      {tab === 'regions' && <RegionsTab onSchema={() => open('schema')} />}
      {tab === 'schema' && <SchemaTab />}
      {tab === 'risks' && <RisksTab />}
      {tab === 'approvals' && <ApprovalsTab />}
    </Page>
  )
}
