import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FinancePage } from './FinancePage'

/** How the company stands, and what it expects. */
export function FinanceTabs({ actions, children }: { actions?: ReactNode; children: ReactNode }) {
  const { t } = useTranslation('reports')
  return (
    <FinancePage
      title={t('nav:finance', 'Finance')}
      tabs={[
        { value: '/ops/finance', label: t('tabs.overview', 'Overview') },
        { value: '/finance/planning', label: t('tabs.planning', 'Planning') },
      ]}
      actions={actions}
    >
      {children}
    </FinancePage>
  )
}
