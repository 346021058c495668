import { usePlatformCounts } from '~/modules/operators/services/usePlatformCounts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { useRecordList } from '~/shared/records/useRecordList'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { accountList } from './accounts/accounts'
import { AccountsTab } from './accounts/AccountsTab'
import { ActivityTab } from './ActivityTab'
import { OperatorsTab } from './operators/OperatorsTab'
import { RolesTab } from './roles/RolesTab'

/** All accounts of the platform, and the people who run it. */
export function UsersScreen() {
  const { t } = useTranslation('admin')
  const control = useRecordList(accountList)
  const operatorAreas = useOperatorAreas()
  const mayManage = opensArea(operatorAreas, 'operators')
  const counts = usePlatformCounts()
  const tabs = [
    ...(opensArea(operatorAreas, 'people')
      ? [{ value: 'accounts', label: t('userManagement.accounts', 'Accounts'), count: counts.accounts }]
      : []),
    ...(mayManage
      ? [
          { value: 'operators', label: t('userManagement.operators', 'Operators'), count: counts.operators },
          { value: 'roles', label: t('userManagement.roles', 'Roles') },
        ]
      : []),
    { value: 'activity', label: t('userManagement.activity', 'Activity') },
  ]
  const tab = tabs.find(({ value }) => value === control.state.filters.tab?.[0])?.value ?? tabs[0]?.value
  const title = t('nav:platformUsers', 'Users')
  return (
    <Page title={title} ground="sheet" scrolls={false}>
      <Tabs
        isPageWide
        label={title}
        tabs={tabs}
        value={tab ?? 'activity'}
        onChange={(next) => control.change({ search: '', filters: next === 'accounts' ? {} : { tab: [next] } })}
      />
      {tab === 'accounts' && <AccountsTab control={control} />}
      {tab === 'operators' && <OperatorsTab />}
      {tab === 'roles' && <RolesTab />}
      {tab === 'activity' && <ActivityTab />}
    </Page>
  )
}
