/*
 * Frames the payroll screens with one title, a row of tabs and the content below. The value of
 * each tab is its address, so the path decides which one is chosen, and choosing another navigates
 * there. Page is told not to scroll: the content gets a scroll region instead, unless the caller
 * turns that off.
 */
import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { isAustralian } from './isAustralian'
import { payrollAddress } from './payroll'

type Props = {
  actions?: ReactNode
  /** Off for lists, which scroll by themselves. */
  scrolls?: boolean
  children: ReactNode
}

/** The pages of payroll beside each other. */
export function PayrollPage({ actions, scrolls = true, children }: Props) {
  const { t } = useTranslation('payroll')
  const navigate = useNavigate()
  // Handed to the tabs as their value, so a path deeper than the address of a tab equals none of
  // them.
  const { pathname } = useLocation()
  // One Australian company is enough to bring in the superannuation tab; while the list has no
  // companies, the tab is absent.
  const { entities } = useWorkspaceEntities()
  const title = t('nav:payroll', 'Payroll')
  return (
    <Page title={title} ground="sheet" scrolls={false} actions={actions}>
      <Tabs
        isPageWide
        hasMore
        label={title}
        value={pathname}
        onChange={(href) => void navigate(href)}
        tabs={[
          { value: payrollAddress, label: t('tabs.runs', 'Pay runs') },
          { value: `${payrollAddress}/deductions`, label: t('tabs.deductions', 'Deductions') },
          ...(entities.some(isAustralian)
            ? [{ value: `${payrollAddress}/super`, label: t('tabs.super', 'Superannuation') }]
            : []),
          { value: `${payrollAddress}/contractors`, label: t('tabs.contractors', 'Contractors') },
          { value: `${payrollAddress}/tax`, label: t('tabs.tax', 'Tax tables') },
          { value: `${payrollAddress}/compliance`, label: t('tabs.compliance', 'Compliance') },
        ]}
      />
      {scrolls ? <div className="scroll-region">{children}</div> : children}
    </Page>
  )
}
