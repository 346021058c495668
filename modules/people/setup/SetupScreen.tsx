/*
 * Shows one part of the HR setup at a time, chosen by the tab parameter of the address. Picking a
 * tab only rewrites that parameter; the next render reads it and mounts the matching component.
 * The address is thus the only place where the choice is kept, and a link can open a certain tab.
 */
import { useSearchParams } from 'react-router'
import { hrAddress } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { Documents } from './documents/Documents'
import { PublicHolidays } from './holidays/PublicHolidays'
import { LeavePolicies } from './leave/LeavePolicies'
import { OvertimeRules } from './hours/OvertimeRules'
import { PayBands } from './PayBands'
import { PortalItems } from './PortalItems'

/**
 * The keys are the values of the tab parameter. They must match the values given to Tabs below, or
 * a tab would open the leave policies instead.
 */
const tabs = {
  leave: LeavePolicies,
  holidays: PublicHolidays,
  documents: Documents,
  hours: OvertimeRules,
  pay: PayBands,
  portal: PortalItems,
}
type TabName = keyof typeof tabs

/** By which rules and from which texts HR works. */
export function SetupScreen() {
  const { t } = useTranslation('hrSetup')
  const [params, setParams] = useSearchParams()
  const name = params.get('tab') ?? ''
  // An absent or unknown name falls back to 'leave'. Object.hasOwn looks at own keys only, so
  // "toString", which each object inherits, is not taken for a tab.
  const tab = Object.hasOwn(tabs, name) ? (name as TabName) : 'leave'
  const Shown = tabs[tab]
  return (
    <Page
      title={t('title', 'HR Setup')}
      width="form"
      path={<BackToList href={hrAddress} label={t('toHr', 'Go to HR')} />}
    >
      <Tabs
        label={t('title', 'HR Setup')}
        value={tab}
        onChange={(next) => setParams(next === 'leave' ? {} : { tab: next }, { replace: true })}
        tabs={[
          { value: 'leave', label: t('tab.leave', 'Leave') },
          { value: 'holidays', label: t('tab.holidays', 'Public holidays') },
          { value: 'documents', label: t('tab.documents', 'Documents') },
          { value: 'hours', label: t('tab.hours', 'Working time') },
          { value: 'pay', label: t('tab.pay', 'Pay bands') },
          { value: 'portal', label: t('nav:myHr', 'My HR') },
        ]}
      />
      <div className="py-6">
        <Shown />
      </div>
    </Page>
  )
}
